/// <summary>The account service: it knows the passwords, and gives tokens in exchange.</summary>
public static class AuthenticatorSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    /// <param name="clientAuth">The client's own token.</param>
    public static Task<WWWResponse<AuthenticateResponse>> Authenticate(string username, string password, string? clientAuth) =>
        WebUtils.PostJsonAsync<AuthenticateResponse>($"{Host}/a/authenticate", new AuthenticateParams { username = username, password = password }, true, clientAuth);

    public static Task<WWWResponse<AuthenticateResponse>> AuthenticateWithToken(string? authToken) =>
        WebUtils.PostJsonAsync<AuthenticateResponse>($"{Host}/a/authenticate_with_token", new AuthenticateWithTokenParams { auth_token = authToken }, false);

    /// <summary>A new account token. Only status 200 brings one.</summary>
    public static Task<WWWResponse<AuthenticateResponse>> GetAuthToken(string? refreshToken) =>
        WebUtils.GetAsync<AuthenticateResponse>($"{Host}/a/auth_token/{Uri.EscapeDataString(refreshToken ?? "")}");

    /// <summary>Sends a letter to the address, if there is an account with it.</summary>
    public static Task<WWWResponse<PasswordResetResponse>> ResetPassword(string email, string? clientAuth) =>
        WebUtils.PostJsonAsync<PasswordResetResponse>($"{Host}/a/reset_password_request/{Uri.EscapeDataString(email)}", false, true, clientAuth);
}

public class AuthenticateParams
{
    public string username = "";
    public string password = "";
}

public class AuthenticateWithTokenParams
{
    public string? auth_token;
}

public class AuthenticateResponse
{
    public string? uuid;

    /// <summary>Brings a new account token when that has run out.</summary>
    public string? refresh_token;
    public string? auth_token;
    public bool rename_required;
    public string? rename_required_key;
    public string? error;
}

public class PasswordResetResponse
{
    public string? email;
    public string? error;
}
