using Tamsel.Protocol;

/// <summary>
/// Gets the client token. It proves to the web services that a request comes from a genuine client of the game. Requests that
/// are sent before a player has logged in need it.
/// </summary>
public static class SecurityController
{
    /// <summary>The error of services that don't accept a token. Tokens end after some hours.</summary>
    private const string TokenRefused = "not_authorized";

    /// <summary>How long to wait before asking a server again that stands still, or that another program is taking over. In milliseconds.</summary>
    internal const int PauseBetweenAttempts = 500;

    /// <summary>After this time without an answer, the connection counts as lost. In seconds.</summary>
    private const float LongestSilence = 25;

    /// <summary>Sends a request with the client token. If the token has ended, sends the request once more with a new one.</summary>
    /// <param name="send">Sends the request with the given token.</param>
    public static async Task<WWWResponse<T>> SendWithClientToken<T>(Func<string, Task<WWWResponse<T>>> send) where T : new()
    {
        string token = await GetClientToken();
        var answer = await send(token);
        if (token.Length == 0 || !IsTokenRefused(answer))
            return answer;
        // Another request may have got a new token meanwhile.
        if (NetworkManager.JWT == token)
            NetworkManager.JWT = null;
        return await send(await GetClientToken());
    }

    /// <summary>
    /// Sends a request with the account's token. If the token has ended, gets a new one and sends the request once more.
    /// </summary>
    public static async Task<WWWResponse<T>> SendWithAccountToken<T>(Func<Task<WWWResponse<T>>> send) where T : new()
    {
        var answer = await send();
        return IsTokenRefused(answer) && await RenewAccountToken() ? await send() : answer;
    }

    /// <summary>
    /// Sends a change with the account's token, and repeats it if it gets no answer: the server may have made it already, and making it once more
    /// does no harm. Otherwise players would read that it has failed, although it hasn't.
    /// </summary>
    public static async Task<WWWResponse<T>> ChangeWithAccountToken<T>(Func<Task<WWWResponse<T>>> send) where T : new()
    {
        double end = Clock.UnscaledTime + LongestSilence;
        while (true)
        {
            var answer = await SendWithAccountToken(send);
            if (answer.status != -1 || Clock.UnscaledTime >= end || Core.IsResetting)
                return answer;
            await Pause.Milliseconds(PauseBetweenAttempts);
        }
    }

    /// <summary>Gets a new account token for one that has ended.</summary>
    /// <returns>False if the player has to log in again, or the service can't be reached.</returns>
    public static async Task<bool> RenewAccountToken()
    {
        if (string.IsNullOrEmpty(NetworkManager.autoLoginRefreshToken))
            return false;
        var renewed = await AuthenticatorSrvHandler.GetAuthToken(NetworkManager.autoLoginRefreshToken);
        if (!renewed.IsSuccess || string.IsNullOrEmpty(renewed.value.auth_token))
            return false;
        NetworkManager.autoLoginAuthToken = renewed.value.auth_token;
        return true;
    }

    private static bool IsTokenRefused<T>(WWWResponse<T> answer) where T : new() => answer.status == 401
        && new WWWResponse<ServiceRefusal>(new WWWResponse { status = answer.status, body = answer.body }).value.error == TokenRefused;

    /// <returns>The token in use, or a new one. Empty if the service refuses to give one.</returns>
    public static async Task<string> GetClientToken()
    {
        if (NetworkManager.JWT is { Length: > 0 } held)
            return held;
        // The offline server accepts everybody.
        if (NetworkManager.IsFakeServer)
            return "";
        string token = await requestAuthTokenAndJWT();
        if (token.Length > 0)
            NetworkManager.JWT = token;
        return token;
    }

    /// <summary>Gets a new token by answering the service's challenge. If the service can't be reached, the game starts over.</summary>
    /// <returns>Empty if the service didn't accept the answer.</returns>
    public static async Task<string> requestAuthTokenAndJWT()
    {
        var asked = await ApiSrvHandler.RequestToken();
        // Another program may be taking over the server.
        double end = Clock.UnscaledTime + NetworkManager.LongestChangeOfHost;
        while (asked.status == -1 && Clock.UnscaledTime < end && !Core.IsResetting)
        {
            await Pause.Milliseconds(PauseBetweenAttempts);
            asked = await ApiSrvHandler.RequestToken();
        }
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

    /// <returns>The answer to a challenge; empty if the challenge is malformed.</returns>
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

    [NotYetUsed("Logging in calls ClientChallenge itself.")]
    public static string generateSharedSecret() => ClientChallenge.SharedSecret(Key, Now);

    private static string Key => NetworkManager.Environment.OrNull()?.clientKey ?? "";
    private static DateTimeOffset Now => TimeProvider.System.GetUtcNow();
}

/// <summary>The part of a refusal that all services share.</summary>
public class ServiceRefusal
{
    public string? error;
}

/// <summary>The web service that gives out client tokens.</summary>
public static class ApiSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    public static Task<WWWResponse<APIRequestTokenResponse>> RequestToken() =>
        WebUtils.GetAsync<APIRequestTokenResponse>($"{Host}/ca/request-token", false);

    public static Task<WWWResponse<APIClientAuthenticateResponse>> RequestAuthenticate(string clientId, string answer) =>
        WebUtils.PostJsonAsync<APIClientAuthenticateResponse>($"{Host}/ca/auth/{clientId}/{answer}", false);
}

public class APIRequestTokenResponse
{
    /// <summary>The initialisation vector for the answer: 32 characters.</summary>
    public string? iv;
    public string? challenge;
}

public class APIClientAuthenticateResponse
{
    public string? authorization_key;
}
