using Kx.Debug;

/// <summary>
/// Asks the game server to change variables of the player. The server answers with the inventory item that contains the new values.
/// </summary>
[MessageRouteHandler]
public static class UserVarXtHandler
{
    private static CachedUserVar availabilityBypassUserVar = new(CraftableItemDefDefines.AVAILABILITYBYPASS);

    [MessageSender(XtCmd.UserVarSet)]
    public static void RequestUserVarSet(string defId, long value, int value2, int index) =>
        NetworkManager.SendServerMessage(XtCmd.UserVarSet, new UserVarSetRequest(defId, new UserVarChange(index, value, value2)));

    [MessageSender(XtCmd.UserVarSetBatch)]
    public static void RequestUserVarSetBatch(string defId, List<UserVarSetOperation> inSetOperations)
    {
        var changes = inSetOperations.Select(static operation => new UserVarChange(operation.Key, operation.Value, operation.Value2));
        NetworkManager.SendServerMessage(XtCmd.UserVarSetBatch, new UserVarSetBatchRequest(defId, [.. changes]));
    }

    [MessageRoute(XtCmd.UserVarSet)]
    public static void HandleUserVarSet(UserVarSetMessage message)
    {
        if (!message.success)
            Dbg.LogWarning("The server has refused to change a variable of the player.");
    }

    [MessageRoute(XtCmd.UserVarSetBatch)]
    public static void HandleUserVarSetBatch(UserVarSetBatchMessage message) { }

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
