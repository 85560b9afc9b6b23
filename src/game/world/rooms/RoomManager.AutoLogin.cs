// Logs the player in again without the login window, after a change of server or a restart of the game.
public partial class RoomManager
{
    /// <returns>True if the player is logged in and a level is being loaded.</returns>
    private async Task<bool> LogInAgain()
    {
        var state = NetworkManager.AutoLogin;
        var (user, token) = (NetworkManager.autoLoginEmailUsername, NetworkManager.autoLoginAuthToken);
        if (state == NetworkManager.AutoLoginState.NoAutoLogin || string.IsNullOrEmpty(user) || string.IsNullOrEmpty(token))
            return false;
        IsLevelFinishedLoading = true;
        LoginMessage login;
        try
        {
            login = await (state == NetworkManager.AutoLoginState.NodeHopAutoLogin ? LoginHelper.LoginForNodeHop(user, token)
                : LoginHelper.LoginWithToken(user, token));
        }
        catch (Exception problem)
        {
            Dbg.LogException(problem, this);
            return false;
        }
        finally
        {
            NetworkManager.AutoLogin = NetworkManager.AutoLoginState.NoAutoLogin;
        }
        if (!login.Success)
            return false;
        LoadLevel(FirstLevel);
        GlobalSettingsManager.instance.OrFail().forceOfflineMode = false;
        return true;
    }
}
