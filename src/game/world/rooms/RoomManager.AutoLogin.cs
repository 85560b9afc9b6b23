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
        if (!login.Success || UserManager.Me is not { HasCompletedCustomization: true })
            return false;
        LoadLevel(LevelDefDefines.CITYULMORA);
        GlobalSettingsManager.instance.OrFail().forceOfflineMode = false;
        return true;
    }

    /// <summary>
    /// Opens the login form. Players who are logged in again, but haven't finished their first creature, go on with that instead.
    /// </summary>
    private static void OpenMainMenu()
    {
        if (NetworkManager.IsLoggedIn)
            LoginHelper.LeaveMainMenu();
        else
            CoreWindowManager.OpenWindow(nameof(UI_Window_Login));
    }
}
