using Tamsel.Protocol;

// State that the login and the services share. The static values survive a core reset: the next start logs in with them.
public partial class NetworkManager
{
    /// <summary>After this many seconds without a server, no other program is going to take it over from the one that has ended.</summary>
    public const float LongestChangeOfHost = 10;

    public enum AutoLoginState { NoAutoLogin = 0, DoAutoLogin = 1, NodeHopAutoLogin = 2 }

    /// <summary>Commands that are left out of the connection's debug log.</summary>
    [Authored] private List<string> _ignoreLoggingXtCmds = [];
    [Authored] private ServerDeployState _serverDeployState;

    private string? _jwt;
    private string? _uuid;
    private TamselServerEnvironment? _serverEnvironment;

    /// <summary>The address that the environment has now, if it uses the server on this machine.</summary>
    private ServerAddress? _localServer;

    public static AutoLoginState AutoLogin;
    public static DisconnectReason DisconnectReason;

    // Kept in memory only, to log in again without asking the player. The password is not kept at all.
    public static string? autoLoginDisplayName;
    public static string? autoLoginEmailUsername;
    public static string? autoLoginAuthToken;
    public static string? autoLoginRefreshToken;

    public static int nodeHopSessionId;
    public static string? nodeHopNewHost;
    public static string? nodeHopUUID;

    /// <summary>The token that proves to the web services that a request comes from one of our clients.</summary>
    public static string? JWT
    {
        get => instance.OrNull()?._jwt;
        set
        {
            if (instance.Exists())
                instance._jwt = value;
        }
    }

    /// <summary>The id of the account that is logged in.</summary>
    public static string? UUID
    {
        get => instance.OrNull()?._uuid;
        set
        {
            if (instance.Exists())
                instance._uuid = value;
        }
    }

    public static ServerDeployState DeployState
    {
        get => instance.OrNull()?._serverDeployState ?? ServerDeployState.LIVE;
        set
        {
            if (instance.Exists())
                instance._serverDeployState = value;
        }
    }

    public static bool ShouldIgnoreLogginForXtCommand(string xtCmd) => instance.Exists() && instance._ignoreLoggingXtCmds.Contains(xtCmd);

    /// <summary>This manager's own copy. What the login writes into it does not change the asset.</summary>
    public static TamselServerEnvironment? Environment => instance.OrNull()?._serverEnvironment;

    public static bool IsDev => Environment.OrNull()?.tier == ServerTier.DEV;
    public static bool IsStage => Environment.OrNull()?.tier == ServerTier.STAGE;
    public static bool IsProd => Environment.OrNull()?.tier == ServerTier.PROD;

    public void SetEnvironment(TamselServerEnvironment? environment)
    {
        DisconnectReason = DisconnectReason.Unknown;
        _localServer = ServerAddress.Current;
        environment.OrNull()?.FindLocalServer();
        _serverEnvironment = environment.Exists() ? environment.Copy() : null;
    }

    /// <summary>
    /// When the program that ran the server ends, another one carries it on. It needs other ports if somebody else has taken the old ones.
    /// </summary>
    private void FollowLocalServer()
    {
        if (_localServer == ServerAddress.Current)
            return;
        _localServer = ServerAddress.Current;
        GlobalSettingsManager.instance.OrNull()?.currentServerEnvironment.OrNull()?.FindLocalServer();
        _serverEnvironment.OrNull()?.FindLocalServer();
    }

    /// <summary>Sets the game server for the next connection.</summary>
    public static void SwitchServer(string? newHost)
    {
        var environment = Environment;
        if (environment.Exists())
            environment.gameServerHost = newHost ?? "";
    }
}
