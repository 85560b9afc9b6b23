using Kx.Debug;

/// <summary>
/// Asks the game server to change variables of the player. The server answers with the inventory item that contains the new values.
/// </summary>
[MessageRouteHandler]
public static class UserVarXtHandler
{
    private static CachedUserVar availabilityBypassUserVar = new(CraftableItemDefDefines.AVAILABILITYBYPASS);

    /// <summary>
    /// Changes that the server hasn't answered yet. After a lost connection, they are sent once more. It does no harm if the server gets one twice.
    /// </summary>
    private static readonly List<(XtCmd Command, ServerMessage Change)> _unanswered = [];

    private static bool _isLost;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<Server.ServerConnectionLostMessage>(static _ => _isLost = true);

    /// <summary>Call this when the player is in a room, where the server takes changes.</summary>
    public static void SendAgainAfterLoss()
    {
        if (!_isLost)
            return;
        _isLost = false;
        foreach (var (command, change) in _unanswered)
            NetworkManager.SendServerMessage(command, change);
    }

    /// <summary>They belong to the player who was logged in.</summary>
    [CoreResetTarget]
    private static void Forget() => _unanswered.Clear();

    private static void Send(XtCmd command, ServerMessage change)
    {
        if (!NetworkManager.IsFakeServer)
            _unanswered.Add((command, change));
        NetworkManager.SendServerMessage(command, change);
    }

    private static void TakeAnswer(XtCmd command) => _unanswered.Remove(_unanswered.Find(known => known.Command == command));

    [MessageSender(XtCmd.UserVarSet)]
    public static void RequestUserVarSet(string defId, long value, int value2, int index) =>
        Send(XtCmd.UserVarSet, new UserVarSetRequest(defId, new UserVarChange(index, value, value2)));

    [MessageSender(XtCmd.UserVarSetBatch)]
    public static void RequestUserVarSetBatch(string defId, List<UserVarSetOperation> inSetOperations)
    {
        var changes = inSetOperations.Select(static operation => new UserVarChange(operation.Key, operation.Value, operation.Value2));
        Send(XtCmd.UserVarSetBatch, new UserVarSetBatchRequest(defId, [.. changes]));
    }

    [MessageRoute(XtCmd.UserVarSet)]
    public static void HandleUserVarSet(UserVarSetMessage message)
    {
        TakeAnswer(XtCmd.UserVarSet);
        if (!message.success)
            Dbg.LogWarning("The server has refused to change a variable of the player.");
    }

    [MessageRoute(XtCmd.UserVarSetBatch)]
    public static void HandleUserVarSetBatch(UserVarSetBatchMessage message) => TakeAnswer(XtCmd.UserVarSetBatch);

    /// <summary>Ignores the dates from which and until which things are available, for this player.</summary>
    [DebugField("Bypass Availability", "Availability", inPersistent: true)]
    public static bool IsAvailabilityBypassed
    {
        get => availabilityBypassUserVar.Value != 0;
        set => (availabilityBypassUserVar = new CachedUserVar(CraftableItemDefDefines.AVAILABILITYBYPASS)).Value = value ? 1 : 0;
    }

    [DebugButton("Reset Closed Beta Gift Var", "Availability", inPersistent: true, inCloseOnClick: true)]
    public static void ResetClosedBetaGiftVar() => RequestUserVarSet(CraftableItemDefDefines.CLOSEDBETAGIFT, 0, 0, 0);
}
