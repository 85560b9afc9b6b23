using Tamsel.Protocol;

/// <summary>Proves to the web services that this is a genuine client of the game. Whoever is believed gets a token for all that comes before a login.</summary>
public static class SecurityController
{
    /// <summary>The token that is held, or a new one; empty if the service gives none. Only a real one is kept.</summary>
    public static async Task<string> GetClientToken()
    {
        if (NetworkManager.JWT is { Length: > 0 } held)
            return held;
        string token = await requestAuthTokenAndJWT();
        if (token.Length > 0)
            NetworkManager.JWT = token;
        return token;
    }

    /// <returns>Empty if the service did not believe the answer. If it does not even ask, the game starts over.</returns>
    public static async Task<string> requestAuthTokenAndJWT()
    {
        var asked = await ApiSrvHandler.RequestToken();
        if (!asked.IsSuccess)
        {
            Dbg.LogError("AuthToken/JWT Failed");
            CoreSharedUtils.CoreReset(SplashError.LOST_SERVER_CONNECTION, TamselErrorCode.AuthTokenJWTFailed.WithSubCode($"{asked.status}"));
            return "";
        }
        string answer = encryptChallenge(asked.value.challenge ?? "", asked.value.iv ?? "");
        var answered = await ApiSrvHandler.RequestAuthenticate(CoreGlobalSettingsManager.ClientID, answer);
        return answered.IsSuccess ? answered.value.authorization_key ?? "" : "";
    }

    /// <returns>Empty if the challenge is none.</returns>
    public static string encryptChallenge(string challenge, string iv)
    {
        try
        {
            return ClientChallenge.Answer(challenge, iv, Key, Now);
        }
        catch (Exception problem)
        {
            Dbg.LogException(problem);
            return "";
        }
    }

    public static string generateSharedSecret() => ClientChallenge.SharedSecret(Key, Now);

    private static string Key => NetworkManager.Environment.OrNull()?.clientKey ?? "";
    private static DateTimeOffset Now => TimeProvider.System.GetUtcNow();
}

/// <summary>The service that tells genuine clients from others.</summary>
public static class ApiSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    public static Task<WWWResponse<APIRequestTokenResponse>> RequestToken() => WebUtils.GetAsync<APIRequestTokenResponse>($"{Host}/ca/request-token", false);

    public static Task<WWWResponse<APIClientAuthenticateResponse>> RequestAuthenticate(string clientId, string answer) =>
        WebUtils.PostJsonAsync<APIClientAuthenticateResponse>($"{Host}/ca/auth/{clientId}/{answer}", false);
}

public class APIRequestTokenResponse
{
    /// <summary>32 characters.</summary>
    public string? iv;
    public string? challenge;
}

public class APIClientAuthenticateResponse
{
    public string? authorization_key;
}
