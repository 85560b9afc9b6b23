/// <summary>The web service that checks passwords and gives out account tokens.</summary>
public static class AuthenticatorSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    /// <param name="clientAuth">The client token.</param>
    public static Task<WWWResponse<AuthenticateResponse>> Authenticate(string username, string password, string? clientAuth) =>
        WebUtils.PostJsonAsync<AuthenticateResponse>(
            $"{Host}/a/authenticate", new AuthenticateParams { username = username, password = password }, true, clientAuth);

    public static Task<WWWResponse<AuthenticateResponse>> AuthenticateWithToken(string? authToken) =>
        WebUtils.PostJsonAsync<AuthenticateResponse>(
            $"{Host}/a/authenticate_with_token", new AuthenticateWithTokenParams { auth_token = authToken }, false);

    /// <summary>Requests a new account token. Only answers with status 200 contain one.</summary>
    public static Task<WWWResponse<AuthenticateResponse>> GetAuthToken(string? refreshToken) =>
        WebUtils.GetAsync<AuthenticateResponse>($"{Host}/a/auth_token/{Uri.EscapeDataString(refreshToken ?? "")}");

    /// <summary>Asks the service for an e-mail with a link for a new password. Without an account, no e-mail is sent.</summary>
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

    /// <summary>Exchanged for a new account token when the old one has expired.</summary>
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
