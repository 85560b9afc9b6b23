/// <summary>
/// One attempt to log in. It logs in to the web services, connects to the game server, and requests everything that the player owns.
/// </summary>
public partial class LoginHelper : BehaviourBase
{
    private const int CompleteTimeoutMs = 10000;
    private const int CompletePollMs = 100;

    /// <summary>The types of items that the client requests, in this order.</summary>
    private static readonly ItemType[] _startupItems =
    [
        ItemType.AvatarClass, ItemType.AvatarLook, ItemType.BodyPart, ItemType.Currency, ItemType.Clothing, ItemType.Decal, ItemType.Dye,
        ItemType.Enigma, ItemType.Inspiration, ItemType.AvatarAction, ItemType.Eye, ItemType.Gift, ItemType.Glamour, ItemType.Furniture,
        ItemType.Land, ItemType.House, ItemType.SanctuaryLook, ItemType.SanctuaryClass, ItemType.Ingredient, ItemType.Quest, ItemType.UserVar,
        ItemType.RoomScript, ItemType.Vazozor, ItemType.Unlock, ItemType.LinearQuestCompletion,
    ];

    private static LoginHelper? _instance;

    private string username = "";
    private string passwordOrToken = "";
    private LoginType loginType;
    private string? _loginAuthTokenFromServer;
    private string? _refreshToken;
    private string? _uuid;

    /// <summary>The current attempt. Null if there is none.</summary>
    public static LoginHelper? instance => _instance.OrNull();

    /// <summary>Set when the inventory has arrived. Items that arrive later are new.</summary>
    public bool loginStartupItemRequestsComplete { get; private set; }

    /// <summary>The account token. Null until the web services have sent it.</summary>
    public string? AuthToken => _loginAuthTokenFromServer;

    /// <param name="username">The e-mail address or the name of the account.</param>
    public static Task<LoginMessage> Login(string username, string password) =>
        Login(username, password, LoginType.Password, forNodeHop: false);

    /// <summary>Logs in again after a lost connection, without the password.</summary>
    public static Task<LoginMessage> LoginWithToken(string username, string longLiveToken) =>
        Login(username, longLiveToken, LoginType.Token, forNodeHop: false);

    /// <summary>Continues the current session on another node of the game server.</summary>
    public static Task<LoginMessage> LoginForNodeHop(string username, string longLiveToken) =>
        Login(username, longLiveToken, LoginType.Token, forNodeHop: true);

    private static async Task<LoginMessage> Login(string username, string passwordOrToken, LoginType loginType, bool forNodeHop)
    {
        var attempt = new SceneObject(".login").Add<LoginHelper>();
        (attempt.username, attempt.passwordOrToken, attempt.loginType) = (username, passwordOrToken, loginType);
        _instance = attempt;
        FramePace.Hurries = true;
        try
        {
            return await attempt.LogInToAnyHost(forNodeHop);
        }
        finally
        {
            FramePace.Hurries = false;
            attempt.passwordOrToken = "";
            if (ReferenceEquals(_instance, attempt))
                _instance = null;
            attempt.OrNull()?.SceneObject.Destroy();
        }
    }

    /// <summary>A login switches this off at its end, which it never reaches if the game starts over meanwhile.</summary>
    [CoreResetTarget]
    private static void StopHurrying() => FramePace.Hurries = false;

    /// <summary>Takes the player into the world after a successful login.</summary>
    public static void GoOn()
    {
        if (UserManager.Me is { HasCompletedCustomization: true })
            AnalyticsManager.Event_LoginToExistingAccount();
        OnNormalLogin();
        UI_LoginAndRegistrationStage.instance.OrNull()?.RemoveScene();
    }

    /// <summary>Loads the player's first level, if they are still in the main menu.</summary>
    public static void OnNormalLogin()
    {
        if (RoomManager.instance.OrNull() is { CurrentLevelDef.levelType: ELevelType.MAIN_MENU } rooms)
            rooms.LoadLevel(RoomManager.FirstLevel);
    }

    /// <summary>
    /// Takes new players from the level in which they shape their first creature into the city. Without a creature, they choose once more. Does
    /// nothing in other levels.
    /// </summary>
    public static void LeaveFirstLevel()
    {
        if (RoomManager.instance.OrNull() is not { IsFirstLevel: true } rooms)
            return;
        if (UserManager.Me is { HasCompletedCustomization: true })
        {
            rooms.LoadLevel(RoomManager.FirstLevel);
            return;
        }
        CoreLoadingManager.Close();
        UI_Window_SelectStartingAvatar.OpenWindow();
    }

    /// <summary>Begins again if the program that runs the server ends meanwhile. Another one takes over in a moment.</summary>
    private async Task<LoginMessage> LogInToAnyHost(bool forNodeHop)
    {
        var login = await DoLogin(forNodeHop);
        if (login.Status != LoginStatus.Error_NotConnected)
            return login;
        double end = Clock.UnscaledTime + NetworkManager.LongestChangeOfHost;
        // After a loss that the server hasn't noticed yet, it says that the player is in the game already.
        while (login.Status is LoginStatus.Error_NotConnected or LoginStatus.Error_InUse && Clock.UnscaledTime < end
            && this.Exists() && !UI_Reset.resetPopup && !Core.IsResetting)
        {
            await Pause.Milliseconds(SecurityController.PauseBetweenAttempts);
            login = await DoLogin(forNodeHop);
        }
        return login;
    }

    private async Task<LoginMessage> DoLogin(bool forNodeHop)
    {
        loginStartupItemRequestsComplete = false;
        NetworkManager.InitializeConnections();
        var web = await LoginToWebServices();
        if (web.status != LoginStatus.Success)
            return new LoginMessage(web.status) { renameRequired = web.renameRequired, renameRequiredKey = web.renameRequiredKey ?? "" };
        if (forNodeHop)
            NetworkManager.SwitchServer(NetworkManager.nodeHopNewHost);

        var connection = NetworkManager.ServerConnection;
        string? host = NetworkManager.Environment.OrNull()?.gameServerHost;
        // With an empty host, the system would connect to this computer.
        if (connection is null || string.IsNullOrEmpty(host) && !NetworkManager.IsFakeServer || !await connection.Connect(host))
            return Fail("Server Connection failed!", "Server Connection Failed - GameServer", LoginStatus.Error_NotConnected);

        bool complete = NetworkManager.IsFakeServer;
        var onComplete = complete ? null : CoreMessageManager.OnMessage<LoginCompleteResponse>(_ => complete = true);
        try
        {
            int sessionId = forNodeHop ? NetworkManager.nodeHopSessionId : 0;
            var reply = await connection.Login(NetworkManager.UUID, NetworkManager.autoLoginAuthToken, sessionId);
            if (!reply.Success)
                return Fail("Server Login failed!", "Server Connection Failed - AuthToken", reply.Status);
            if (!NetworkManager.IsFakeServer && !await RequestItems())
                return Fail("Server Connection lost during the login!", "Server Connection Lost - GameServer", LoginStatus.Error_NotConnected);
            loginStartupItemRequestsComplete = true;
            if (!await Completion(() => complete))
            {
                connection.Disconnect();
                return Fail("Server Connection Time Out!", "Server Connection Timed Out - GameServer", LoginStatus.Error_NotConnected);
            }
            CoreMessageManager.SendMessage(new LoginCompleteMessage());
            UserManager.Me?.OnLoginComplete(reply.Data!);
            return new LoginMessage(reply);
        }
        finally
        {
            if (!complete && onComplete is not null)
                CoreMessageManager.RemoveListener(onComplete);
        }
    }

    private static LoginMessage Fail(string problem, string report, LoginStatus status)
    {
        NetworkManager.instance.OrNull()?.LogError($" - {problem}");
        Dbg.Report(report);
        return new LoginMessage(status);
    }

    /// <summary>Asks for all kinds of items, one after another. A kind that does not come does not keep the player out.</summary>
    /// <returns>False if the connection was lost.</returns>
    public static async Task<bool> RequestItems()
    {
        using var done = new CancellationTokenSource();
        var lost = Pause.Until(static () => !NetworkManager.IsLoggedIn, done.Token);
        foreach (var type in _startupItems)
        {
            await Task.WhenAny(InventoryXtHandler.RequestItemsOfCategory(type), lost);
            if (!NetworkManager.IsLoggedIn)
                return false;
        }
        done.Cancel();
        Dbg.Log("Login: Item requests finished!");
        return true;
    }

    /// <summary>
    /// Brings the player's items up to date after a lost connection. Messages about new, changed and removed items may have been lost with it.
    /// </summary>
    public static async Task RefreshItems()
    {
        if (UserManager.Me is not { } me)
            return;
        string[] known = [.. me.Inventory.All.Where(static item => _startupItems.Contains(item.ItemType)).Select(static item => item.Id)];
        var owned = new HashSet<string>();
        CoreMessageManager.AddListener<InventoryListResponse>(Note);
        try
        {
            // Item lists don't say which request they answer. But the server answers in order, so after one more answer all lists have come.
            if (!await RequestItems() || await ShopXtHandler.RequestShopList(ShopDefDefines.CLOTHIER) is null)
                return;
        }
        finally
        {
            CoreMessageManager.RemoveListener<InventoryListResponse>(Note);
        }
        if (UserManager.Me != me)
            return;
        InventoryXtHandler.HandleInventoryListRemoved(new InventoryListRemovedResponse([.. known.Where(id => !owned.Contains(id))]));
        CoreMessageManager.SendMessage(new ItemsRefreshedMessage());

        void Note(InventoryListResponse response) => owned.UnionWith(response.Items.Select(static item => item.Id));
    }

    private static async Task<bool> Completion(Func<bool> isComplete)
    {
        for (int waited = 0; !isComplete(); waited += CompletePollMs)
        {
            if (waited > CompleteTimeoutMs || !NetworkManager.IsLoggedIn)
                return false;
            await Pause.Milliseconds(CompletePollMs);
        }
        return NetworkManager.IsLoggedIn || NetworkManager.IsFakeServer;
    }

    /// <summary>The reason for a failed login in the language of the player.</summary>
    public static string GetLoginStatusErrorMessage(LoginStatus inStatus) =>
        LocalizationChartData.GetDefWithDefID(TextOf(inStatus), true) is null ? "Error Unknown" : LocalizationChartData.GetString(TextOf(inStatus));

    private static string TextOf(LoginStatus status) => status switch
    {
        LoginStatus.Error_NotConnected => LocalizationDefDefines.LOGINERROR_NOTCONNECTED,
        LoginStatus.Error_BadLanguageId => LocalizationDefDefines.LOGINERROR_BADLANGUAGEID,
        LoginStatus.Error_AccountDisabled => LocalizationDefDefines.LOGINERROR_ACCOUNTDISABLED,
        LoginStatus.Error_ClientVersionMismatch => LocalizationDefDefines.LOGINERROR_CLIENTVERSIONMISMATCH,
        LoginStatus.Error_FinishedWithNoConnection => LocalizationDefDefines.LOGINERROR_FINISHEDWITHNOCONNECTION,
        LoginStatus.Error_RequestTimeout => LocalizationDefDefines.LOGINERROR_REQUESTTIMEOUT,
        LoginStatus.Error_BadUserData => LocalizationDefDefines.LOGINERROR_BADUSERDATA,
        LoginStatus.Error_LoginWithTokenFailed => LocalizationDefDefines.LOGINERROR_LOGINWITHTOKENFAILED,
        LoginStatus.Error_ServerMaintenance => LocalizationDefDefines.LOGINERROR_SERVERMAINTENANCE,
        LoginStatus.Error_Suspended => LocalizationDefDefines.LOGINERROR_SUSPENDED,
        LoginStatus.Error_AccountMaintenance => LocalizationDefDefines.LOGINERROR_ACCOUNTMAINTENANCE,
        LoginStatus.Error_InUse => LocalizationDefDefines.LOGINERROR_INUSE,
        LoginStatus.Error_InvalidLogin => LocalizationDefDefines.LOGINERROR_INVALIDLOGIN,
        LoginStatus.Error_TooManyAttempts => LocalizationDefDefines.LOGINERROR_TOOMANYATTEMPTS,
        _ => LocalizationDefDefines.LOGINERROR_UNKNOWN,
    };
}
