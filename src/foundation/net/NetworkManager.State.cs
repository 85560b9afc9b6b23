/// <summary>Why the connection to the game server ended.</summary>
public enum DisconnectReason { Unknown = 0, Lost = 1, Idle = 2, Removed = 3, Focus = 8, Disciplined = 9, RegisterAccount = 10, Manual = 12 }

/// <summary>Which group of game servers the director chooses from.</summary>
public enum ServerDeployState { LIVE = 0, RC = 1 }

// What login and services share. The static values outlive a reset: the next start logs in with them.
public partial class NetworkManager
{
    public enum AutoLoginState { NoAutoLogin = 0, DoAutoLogin = 1, NodeHopAutoLogin = 2 }

    /// <summary>Commands that the connection keeps out of its debug log.</summary>
    [Authored] private List<string> _ignoreLoggingXtCmds = [];
    [Authored] private ServerDeployState _serverDeployState;

    private string? _jwt;
    private string? _uuid;
    private TamselServerEnvironment? _serverEnvironment;

    public static AutoLoginState AutoLogin;
    public static DisconnectReason DisconnectReason;

    // Kept in memory only, for logging in again by itself. The password is kept nowhere.
    public static string? autoLoginDisplayName;
    public static string? autoLoginEmailUsername;
    public static string? autoLoginAuthToken;
    public static string? autoLoginRefreshToken;

    public static int nodeHopSessionId;
    public static string? nodeHopNewHost;
    public static string? nodeHopUUID;

    /// <summary>Proves to the web services that this is one of our clients.</summary>
    public static string? JWT
    {
        get => instance.OrNull()?._jwt;
        set
        {
            if (instance.Exists())
                instance._jwt = value;
        }
    }

    /// <summary>The account that is logged in.</summary>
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

    // --- Environment --------------------------------------------------------------------------------------------

    /// <summary>This manager's own copy: what the login writes into it never reaches the asset.</summary>
    public static TamselServerEnvironment? Environment => instance.OrNull()?._serverEnvironment;

    public static bool IsDev => Environment.OrNull()?.tier == ServerTier.DEV;
    public static bool IsStage => Environment.OrNull()?.tier == ServerTier.STAGE;
    public static bool IsProd => Environment.OrNull()?.tier == ServerTier.PROD;

    public void SetEnvironment(TamselServerEnvironment? environment)
    {
        DisconnectReason = DisconnectReason.Unknown;
        _serverEnvironment = environment.Exists() ? environment.Copy() : null;
    }

    /// <summary>The next connection goes there.</summary>
    public static void SwitchServer(string? newHost)
    {
        var environment = Environment;
        if (environment.Exists())
            environment.gameServerHost = newHost ?? "";
    }
}
