/// <summary>Logging in without asking: after a change of node, or when the game had to start over.</summary>
public partial class RoomManager
{
    /// <returns>Whether the player is in, and on the way to the world.</returns>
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
            login = await (state == NetworkManager.AutoLoginState.NodeHopAutoLogin ? LoginHelper.LoginForNodeHop(user, token) : LoginHelper.LoginWithToken(user, token));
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
        GlobalSettingsManager.instance.OrNull()?.forceOfflineMode = false;
        return true;
    }
}
