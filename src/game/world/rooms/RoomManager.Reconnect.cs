/// <summary>
/// Brings the player back after the game server has gone. One player's program runs the server for all who share a world. When it ends,
/// another one continues the server a moment later, at the same address. The player stays in the level meanwhile.
/// </summary>
public partial class RoomManager
{
    private const int MillisecondsBetweenAttempts = 100;

    /// <summary>A server that closes the connection so often soon after the return does it on purpose.</summary>
    private const int MaxShortReturns = 3;

    /// <summary>On a poor line, connections last longer. In seconds.</summary>
    private const float LongestShortReturn = 2.5f;

    /// <summary>
    /// Where no program runs, attempts fail at once. After one that took longer than this, the server only stands still, and will go on. In seconds.
    /// </summary>
    private const float LongestRefusal = 4;

    /// <summary>For so many seconds, players wait for a server that stands still.</summary>
    private const float LongestStandstill = 30;

    private bool _isReconnecting;

    /// <summary>How often connections have ended, attempts included. A return that another loss has interrupted must not go on.</summary>
    private int _losses;

    private int _shortReturns;
    private double _lastReturn = double.NegativeInfinity;

    /// <summary>True if a lost connection is, or will be, restored here. Otherwise the game must start over.</summary>
    public bool HandlesLoss => _isReconnecting
        || UserManager.Me is not null && CurrentLevelDef is { levelType: not ELevelType.MAIN_MENU }
        && !UI_Reset.resetPopup && !Core.IsResetting
        && NetworkManager.DisconnectReason is DisconnectReason.Unknown or DisconnectReason.Lost or DisconnectReason.Focus
        && (_shortReturns < MaxShortReturns || !WasShortReturn);

    private bool WasShortReturn => Clock.UnscaledTime - _lastReturn < LongestShortReturn;

    private void OnConnectionLost(Server.ServerConnectionLostMessage message)
    {
        _losses++;
        // The player wanted to move to another server, and the answer can't come any more.
        if (RoomXtHandler.reconnectType == RoomXtHandler.ReconnectionType.Normal && !Core.IsResetting)
        {
            RoomXtHandler.reconnectType = RoomXtHandler.ReconnectionType.None;
            if (!HandlesLoss)
                NetworkManager.instance.OrFail().StartOver();
        }
        if (HandlesLoss && !_isReconnecting && RoomXtHandler.reconnectType == RoomXtHandler.ReconnectionType.None)
            Reconnect().FireAndForget();
    }

    private async Task Reconnect()
    {
        _isReconnecting = true;
        DelayedRequests.BeginToKeep();
        bool hasNoRoom = IsFirstLevel;
        _shortReturns = WasShortReturn ? _shortReturns + 1 : 0;
        Server.ServerLoginResponse? login = null;
        try
        {
            Dbg.Log("The game server has gone: connecting again.");
            NotificationManager.instance.OrFail().AddGameplayNotification(
                new Notification(null, null).SetMessageTextByDefId(LocalizationDefDefines.CONNECTION_WORLDMOVES));
            double begin = Clock.UnscaledTime, end = begin + NetworkManager.LongestChangeOfHost;
            bool hasRenewedToken = false;
            while (login is null && Clock.UnscaledTime < end && this.Exists() && !Core.IsResetting)
            {
                // In real time: a question in a game stops the game's own.
                await Pause.Milliseconds(MillisecondsBetweenAttempts);
                double attempt = Clock.UnscaledTime;
                login = await TryToLogIn();
                if (Clock.UnscaledTime - attempt > LongestRefusal)
                    end = begin + LongestStandstill;
                // The account's token lasts a day, and the game may run for longer.
                if (login?.Status == LoginStatus.Error_InvalidLogin && !hasRenewedToken && await SecurityController.RenewAccountToken())
                    (login, hasRenewedToken) = (null, true);
            }
        }
        finally
        {
            _isReconnecting = false;
        }
        if (!this.Exists() || Core.IsResetting)
            return;
        _lastReturn = Clock.UnscaledTime;
        if (login is { Success: true })
        {
            CoreBundleManager2.ClearFailedBundles();
            UserManager.Me?.OnLoginComplete(login.Data!);
            if (hasNoRoom)
            {
                await LoginHelper.RefreshItems();
                DelayedRequests.Send();
            }
            else
                await ReturnToRoom();
            return;
        }
        if (login?.Status == LoginStatus.Error_InvalidLogin)
        {
            // Tokens that can't be renewed have been revoked. The loss of this connection needs no message of its own.
            _isReconnecting = true;
            UI_Window_Login.HasPasswordChanged = true;
            CoreSharedUtils.CoreReset(SplashError.TOKEN_EXPIRED, TamselErrorCode.ForceRelogin);
            return;
        }
        // The end of the refused connection must not begin another round.
        _shortReturns = MaxShortReturns;
        NetworkManager.instance.OrFail().StartOver();
    }

    /// <returns>Null if another attempt may succeed.</returns>
    private static async Task<Server.ServerLoginResponse?> TryToLogIn()
    {
        if (NetworkManager.ServerConnection is not { } connection)
            return new(LoginStatus.Error_NotConnected);
        CoreMessageManager.AddListener<Server.ServerConnectResponse>(OnAnswer);
        try
        {
            if (!await connection.Connect(connection.RemoteAddress))
                return null;
        }
        finally
        {
            CoreMessageManager.RemoveListener<Server.ServerConnectResponse>(OnAnswer);
        }
        var login = await connection.Login(NetworkManager.UUID, NetworkManager.autoLoginAuthToken, NetworkManager.nodeHopSessionId);
        return login.Status is LoginStatus.Error_NotConnected or LoginStatus.Error_InUse ? null : login;

        void OnAnswer(Server.ServerConnectResponse answer)
        {
            // A refused attempt would otherwise go on for five seconds.
            if (!answer.Success)
                connection.Disconnect();
        }
    }

    private async Task ReturnToRoom()
    {
        int losses = _losses;
        if (UserManager.Me is { HasCompletedCustomization: true } me)
        {
            // Without a connection, the player may have changed to another creature and dressed it.
            foreach (var look in me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>())
                look.SaveAgain().FireAndForget();
        }
        bool isStoredGame = CoreLevelBase.instance.OrNull() is { GoesOnAfterLoss: true };
        // Homes are built after their level has loaded, and would not be complete with half of the server's description.
        bool isLoading = !IsLevelFinishedLoading || CurrentHomeOwner is not null && _loadLevelRoutine is { IsRunning: true };
        if (isLoading || !isStoredGame && (!IsWorld || Avatar_Local.instance.OrNull() is not { BuildState: ActorBuildState.Built }))
        {
            // The server knows nothing of some games or a half-loaded level: the player begins again.
            string level = IsWorld || _loadLevelRoutine is { IsRunning: true } ? CurrentLevelDefID : LevelBeforeGame;
            _loadLevelRoutine?.Stop();
            if (CurrentHomeOwner is null)
                LoadLevel(level);
            else
            {
                ShowLoadingScreen();
                _requestedRoomJoinFromServer = true;
                RequestSameRoom();
                EndWithoutAnswer().FireAndForget();
            }
            LoginHelper.RefreshItems().FireAndForget();
            return;
        }
        bool isInRoom = await JoinWithoutLoading(losses);
        if (losses != _losses)
            return;
        if (!isInRoom)
        {
            LoadLevel(FirstLevel);
            LoginHelper.RefreshItems().FireAndForget();
            return;
        }
        // The HUD may be missing, because its download failed together with the connection.
        if (!isStoredGame && CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is not { IsOpenOrOpening: true })
            UI_Window_HUD.OpenWindow();
        Avatar_Local.instance.OrNull()?.SendStand();
        WorldXtHandler.RequestReady(null, null);
        LoginHelper.RefreshItems().FireAndForget();
        await FormerRoom.End();
    }

    /// <summary>The land in which the player has begun a game.</summary>
    private string LevelBeforeGame =>
        PreviousLevelDef is { levelType: ELevelType.WORLD or ELevelType.SOCIAL_EXPANSE } last ? last.defID : LevelDefDefines.CITYULMORA;

    /// <summary>Whose home the player is in. Null elsewhere. On the way to another home, this is still the last one.</summary>
    private string? CurrentHomeOwner => CurrentLevelDef is { levelType: ELevelType.DEN } ? _homeOwner : null;

    /// <summary>All homes have the same level. Asking for the level alone would bring visitors into their own home.</summary>
    private void RequestSameRoom()
    {
        if (CurrentHomeOwner is { } owner)
            SanctuaryXtHandler.RequestReturn(owner);
        else
            RoomXtHandler.RequestJoinRoom(CurrentLevelDef!);
    }

    /// <summary>True while the player joins a room of the level that is there already. What belongs to the level goes on then.</summary>
    public bool IsReturning { get; private set; }

    /// <summary>Waits until the game is back in its room after a lost connection. A journey would take the answer to that for its own.</summary>
    internal static Task UntilReturned() => Pause.Until(static () => instance.OrNull() is not { IsReturning: true });

    /// <summary>Joins a room of the level that is there already.</summary>
    /// <param name="losses">See <see cref="_losses"/>.</param>
    private async Task<bool> JoinWithoutLoading(int losses)
    {
        bool isInRoom = false;
        IsReturning = true;
        FormerRoom.Begin();
        CoreMessageManager.AddListener<RoomJoinSuccessMessage>(OnJoined);
        _ignoreNextRJ = true;
        RequestSameRoom();
        // A success, a refusal and the next loss end the wait.
        await AsyncUtils.WaitFor(() => !_ignoreNextRJ || losses != _losses, LongestWaitForRoom);
        (_ignoreNextRJ, IsReturning) = (false, false);
        CoreMessageManager.RemoveListener<RoomJoinSuccessMessage>(OnJoined);
        return isInRoom;

        void OnJoined(RoomJoinSuccessMessage message)
        {
            isInRoom = true;
            // At once: objects of another room remove themselves in the next frame.
            WorldObjectManager.MoveToNewRoom();
        }
    }
}
