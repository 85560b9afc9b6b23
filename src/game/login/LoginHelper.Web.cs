// The first part of a login: the web services check the account and name a game server.
public partial class LoginHelper
{
    /// <summary>
    /// Runs in a fixed order: account, forced rename, profile, game server. Each of the first three
    /// can end the login with a refusal. The authentication methods fill _uuid and the token
    /// fields, from which the final response is built.
    /// </summary>
    private async Task<WebLoginResponse> LoginToWebServices()
    {
        if (NetworkManager.IsFakeServer)
        {
            var pretended = WebLoginResponse.Fake;
            NetworkManager.UUID = pretended.uuid;
            return pretended;
        }
        // The second value is only meaningful if the first one failed. After a success it is
        // default.
        var (answer, refusal) = loginType == LoginType.Token ? await AuthenticateWithToken() : await AuthenticateWithPassword();
        if (!answer.IsSuccess)
            return refusal;
        // The account was accepted, but the login stops here, before a local user is created. The
        // caller gets the key that belongs to the rename.
        if (answer.value.rename_required)
            return Refuse(default, "rename_required") with
            {
                uuid = _uuid,
                renameRequired = true,
                renameRequiredKey = answer.value.rename_required_key,
            };

        var profile = await GetUserProfile(loginType);
        // The request can succeed while its content reports a failure, so both are checked.
        if (!profile.IsSuccess || !profile.value.IsSuccess)
            return Refuse(StatusOf(profile.status, LoginStatus.Error_LoginWithTokenFailed), profile.value.error, "Failed to get user profile data");
        var environment = NetworkManager.Environment;
        // If the environment overrides the host, or this is a node hop, the hosts that are already
        // set stay in use.
        if (environment.Exists() && !environment.OverrideGameServerHost && NetworkManager.AutoLogin != NetworkManager.AutoLoginState.NodeHopAutoLogin)
        {
            var best = await DirectorSrvHandler.GetBestGameServer();
            environment.gameServerHost = environment.tunnelHost = best.value.issServer ?? "";
        }
        return new WebLoginResponse
        {
            status = LoginStatus.Success, uuid = _uuid, authToken = _loginAuthTokenFromServer, refreshToken = _refreshToken,
        };
    }

    /// <summary>The status of a failed request. Without a connection, nobody has refused the login.</summary>
    private static LoginStatus StatusOf(int httpStatus, LoginStatus refused) => httpStatus == -1 ? LoginStatus.Error_NotConnected : refused;

    /// <param name="status">The status for errors that don't have their own.</param>
    private static WebLoginResponse Refuse(LoginStatus status, string? error, string? otherwise = null)
    {
        // The fallback text only replaces a missing message. SetStatus still gets the service's
        // own error, so the fallback can't influence the status.
        var result = new WebLoginResponse { status = status, error = string.IsNullOrEmpty(error) ? otherwise : error };
        result.SetStatus(error);
        return result;
    }

    private async Task<(WWWResponse<AuthenticateResponse>, WebLoginResponse)> AuthenticateWithPassword()
    {
        var answer = await SecurityController.SendWithClientToken(token => AuthenticatorSrvHandler.Authenticate(username, passwordOrToken, token));
        // Only status -1, no connection, gives Error_NotConnected here. For the rest, Refuse
        // starts from the default status and hands the error to SetStatus.
        if (!answer.IsSuccess)
            return (answer, Refuse(StatusOf(answer.status, default), answer.value.error));
        _uuid = NetworkManager.UUID = answer.value.uuid;
        // With these tokens the client can log in again until it is closed. The password is not stored.
        NetworkManager.autoLoginEmailUsername = username;
        // The fields go into this login's response, the values in NetworkManager are there for a
        // later login with a token.
        _loginAuthTokenFromServer = NetworkManager.autoLoginAuthToken = answer.value.auth_token;
        _refreshToken = NetworkManager.autoLoginRefreshToken = answer.value.refresh_token;
        return (answer, default);
    }

    private async Task<(WWWResponse<AuthenticateResponse>, WebLoginResponse)> AuthenticateWithToken()
    {
        // A local copy, because a renewal below may replace it.
        string? token = passwordOrToken;
        var answer = await AuthenticatorSrvHandler.AuthenticateWithToken(token);
        // Only this error leads to a renewal, and only once. Other failures, such as a lost
        // connection, go on to the check further down.
        if (!answer.IsSuccess && answer.value.error == "invalid_auth_token")
        {
            // The token has expired. The refresh token brings a new one.
            var renewed = await AuthenticatorSrvHandler.GetAuthToken(NetworkManager.autoLoginRefreshToken);
            // On this path the first, failed answer is returned, so the caller sees a failure and
            // uses the refusal.
            if (renewed.status != 200)
            {
                var status = StatusOf(renewed.status, LoginStatus.Error_LoginWithTokenFailed);
                return (answer, Refuse(status, renewed.value.error, "refresh token not found or other service error"));
            }
            token = renewed.value.auth_token;
            // The renewal only supplies a token. The account's uuid is taken from this second
            // answer.
            answer = await AuthenticatorSrvHandler.AuthenticateWithToken(token);
            if (!answer.IsSuccess)
            {
                Dbg.LogError("Failed to authenticate with newly refreshed auth token!");
                var status = StatusOf(answer.status, LoginStatus.Error_LoginWithTokenFailed);
                return (answer, Refuse(status, answer.value.error, "failed to authenticate with newly refreshed auth token"));
            }
        }
        if (!answer.IsSuccess)
            return (answer, Refuse(StatusOf(answer.status, default), answer.value.error));
        _uuid = NetworkManager.UUID = answer.value.uuid;
        // Keeps the token that worked: if the first was refused and a renewed one accepted, the
        // renewed one is stored. The refresh token stays that of the earlier login.
        _loginAuthTokenFromServer = NetworkManager.autoLoginAuthToken = token;
        _refreshToken = NetworkManager.autoLoginRefreshToken;
        return (answer, default);
    }

    /// <summary>Creates the local user. After a login with a token, uses the profile of the last login.</summary>
    private static async Task<WWWResponse<GetUserResponse>> GetUserProfile(LoginType inLoginType)
    {
        WWWResponse<GetUserResponse> profile;
        // Only a login with a password asks the service. Otherwise the profile is put together
        // from the uuid that was just set and the stored user name, and counts as a 200 answer.
        if (inLoginType == LoginType.Password)
        {
            profile = await UserSrvHandler.GetUserProfile();
            if (!profile.IsSuccess || !profile.value.IsSuccess)
                return profile;
            // The service sends the name percent-encoded: "A%20B" becomes "A B". It must be stored
            // before the user is created below, which reads it from NetworkManager for both kinds
            // of login.
            NetworkManager.autoLoginDisplayName = Uri.UnescapeDataString(profile.value.display_name ?? "");
            GameSettingsManager.instance.OrNull()?.ParsePrivacyData(profile.value.privacy);
        }
        else
            profile = new(200, new GetUserResponse { uuid = NetworkManager.UUID, username = NetworkManager.autoLoginEmailUsername });
        // Not reached if the profile request fails, so UserManager.Me then stays as it was.
        UserManager.Me = new MyUserInfo(profile.value.uuid ?? "", profile.value.username ?? "", NetworkManager.autoLoginDisplayName ?? "");
        return profile;
    }
}
