using Kx.Debug;

/// <summary>Asks the game server to let the player into a minigame, and passes messages between the running game and the server.</summary>
[MessageRouteHandler]
public static class MinigameXtHandler
{
    public enum MinigamePrizeOperation { SelectAndRedeem = 0, Select = 1, Redeem = 2 }

    /// <summary>The game that the player wants to join, and when they asked for it. Null once the server has answered.</summary>
    [CoreResetTarget] private static (string Id, double Time)? _wantedGame;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static message =>
        {
            if (!message.IsReturn)
                _wantedGame = null;
        });
        // The answer was lost with the connection, and the player is back where they asked.
        CoreMessageManager.AddStaticListener<WorldObjectInfoAvatarLocalMessage>(static _ =>
        {
            if (_wantedGame is var (game, time) && Clock.UnscaledTime - time < RoomXtHandler.LongestWaitForJourney / 1000)
                RequestJoin(game);
        });
    }

    /// <summary>
    /// Asks the server to let the player into a game. The loading screen shows that the game waits for the answer, and keeps the player from
    /// beginning something else.
    /// </summary>
    public static async Task Join(string defId)
    {
        // The player is still in the land. After a lost connection, the game is wanted once more there.
        CoreLoadingManager.ShowProgressScreen();
        RequestJoin(defId);
        if (!await AsyncUtils.WaitFor(static () => _wantedGame is null, RoomXtHandler.LongestWaitForJourney / 1000))
            HandleMinigameJoinMessage(new MinigameJoinResponseMessage("no answer"));
    }

    [MessageSender(XtCmd.MinigameJoin)]
    public static void RequestJoin(string defId)
    {
        _wantedGame = (defId, Clock.UnscaledTime);
        NetworkManager.SendServerMessage(XtCmd.MinigameJoin, new MinigameJoinRequest(defId));
    }

    /// <param name="op">A <see cref="MinigamePrizeOperation"/>.</param>
    [MessageSender(XtCmd.MinigamePrize)]
    public static void RequestMinigamePrize(string defId, int stage, int op, int prizeIndex1, int prizeIndex2) =>
        NetworkManager.SendServerMessage(XtCmd.MinigamePrize, new MinigamePrizeRequest(defId, stage, op, prizeIndex1, prizeIndex2));

    /// <param name="args">The name of the game's command, and then its fields.</param>
    [MessageSender(XtCmd.MinigameMessage)]
    public static void SendMessage(string[] args) =>
        NetworkManager.SendServerMessage(XtCmd.MinigameMessage, new MinigameMessageResponseMessage(args));

    public static void SendMessage(CasualGameCommand message) => NetworkManager.SendServerMessage(XtCmd.MinigameMessage, message);

    /// <summary>Tells the server that a quick game begins.</summary>
    [MessageSender(XtCmd.MinigameStart)]
    public static void RequestMinigameStart(string inGameDefId) =>
        NetworkManager.SendServerMessage(XtCmd.MinigameStart, new MinigameStartRequest(inGameDefId));

    /// <param name="begin">See <see cref="MinigameProgressRequest.Begin"/>.</param>
    [MessageSender(XtCmd.MinigameProgress)]
    public static void RequestMinigameProgress(
        string inMinigameDefId, int inLevelProgress, int inTotalScore, int inDeltaScore, long? begin = null) =>
        NetworkManager.SendServerMessage(XtCmd.MinigameProgress,
            new MinigameProgressRequest(inMinigameDefId, inLevelProgress, inTotalScore, inDeltaScore, begin));

    [DebugButton("Join", "Minigame", inPersistent: true)]
    public static void DebugJoinMinigame(string inDefId) => RequestJoin(inDefId);

    [MessageRoute(XtCmd.MinigameJoin)]
    public static void HandleMinigameJoinMessage(MinigameJoinResponseMessage message)
    {
        bool isRefused = message.JoinMessage.Length > 0;
        if (isRefused)
            _wantedGame = null;
        string text = isRefused ? LocalizationChartData.GetString(LocalizationDefDefines.MINIGAME_JOINFAILED) : "";
        if (isRefused)
            NetworkManager.instance.OrFail().LogError($"MinigameJoinError: {message.JoinMessage} - {text}");
        CoreMessageManager.SendMessage(new MinigameJoinMessage { Success = !isRefused, Message = text });
    }

    [MessageRoute(XtCmd.MinigameStart)]
    public static void HandleMinigameStartMessage(MinigameStartResponseMessage message) => CoreMessageManager.SendMessage(new MinigameStartMessage());

    /// <summary>Games show their currency from the player's items, which the server sends as well.</summary>
    [MessageRoute(XtCmd.MinigameCurrency)]
    public static void HandleMinigameCurrenceyMessage(MinigameCurrencyResponseMessage message) { }

    [MessageRoute(XtCmd.MinigamePrize)]
    public static void HandleMinigamePrizeMessage(MinigamePrizeMessage message)
    {
        if (message.Given)
            CoreMessageManager.SendMessage(new MinigamePrizeGiven(message));
        else
            CoreMessageManager.SendMessage(new MinigamePrizeSelected(message));
    }

    [MessageRoute(XtCmd.MinigameMessage)]
    public static void HandleMMMessage(MinigameMessageResponseMessage message) =>
        CoreMessageManager.SendMessage(new CasualGameCommand(message.Data!));
}
