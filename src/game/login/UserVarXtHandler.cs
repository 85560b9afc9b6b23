/*
 * Writes changes of player variables into messages for the game server, one at a time or as a
 * batch for one definition. The two message classes read the server's replies field by field in
 * their constructors, so the order of the reads is the format. The handlers do nothing with these
 * replies. Two switches for developers use the same variables.
 */
using Kx.Debug;

/// <summary>Asks the game server to change variables of the player. The new values come with the item that holds them.</summary>
[MessageRouteHandler]
public static class UserVarXtHandler
{
    private const string AvailabilityBypassDefID = "11573";
    private const string ClosedBetaGiftDefID = "32243";

    private static CachedUserVar availabilityBypassUserVar = new(AvailabilityBypassDefID);

    [MessageSender(XtCmd.UserVarSet)]
    public static void RequestUserVarSet(string defId, long value, int value2, int index) =>
        NetworkManager.SendServerMessage(NetworkManager.CreateOutgoingMessage(XtCmd.UserVarSet).WriteDefId(defId).WriteLong(value).WriteInt(value2).WriteInt(index));

    [MessageSender(XtCmd.UserVarSetBatch)]
    public static void RequestUserVarSetBatch(string defId, List<UserVarSetOperation> inSetOperations)
    {
        var request = NetworkManager.CreateOutgoingMessage(XtCmd.UserVarSetBatch).WriteDefId(defId).WriteInt(inSetOperations.Count);
        // The count is already written, so exactly that many entries must follow. Each goes out as
        // value, second value, key: the key comes last, like the index in RequestUserVarSet,
        // although it is first in the tuple.
        foreach (var (key, value, value2) in inSetOperations)
            request.WriteLong(value).WriteInt(value2).WriteInt(key);
        NetworkManager.SendServerMessage(request);
    }

    [MessageRoute(XtCmd.UserVarSet)]
    public static void HandleUserVarSet(UserVarSetMessage message) { }

    [MessageRoute(XtCmd.UserVarSetBatch)]
    public static void HandleUserVarSetBatch(UserVarSetBatchMessage message) { }

    // --- For developers -----------------------------------------------------------------------------------------

    /// <summary>Every window of dates counts as open for this player.</summary>
    [DebugButton("Bypass Availability", "Availability")]
    public static bool IsAvailabilityBypassed
    {
        get => availabilityBypassUserVar.Value != 0;
        // The new object takes the place of the old one before it gets the value, so the getter
        // then reads from the object that was written to.
        set => (availabilityBypassUserVar = new CachedUserVar(AvailabilityBypassDefID)).Value = value ? 1 : 0;
    }

    [DebugButton("Reset Closed Beta Gift Var", "Availability")]
    public static void ResetClosedBetaGiftVar() => RequestUserVarSet(ClosedBetaGiftDefID, 0, 0, 0);
}

public class UserVarSetMessage : ServerMessage
{
    public UserVarSetMessage(INetMessageReader data) : base(data)
    {
        // After a failure nothing more is read, and the properties keep their defaults. After a
        // success the index comes before the value, the reverse of the request.
        success = data.ReadSuccess();
        if (success)
            (userVarDefId, index, newValue) = (data.ReadDefId(), data.ReadInt(), data.ReadLong());
    }

    public bool success { get; }
    public string userVarDefId { get; } = "";
    public int index { get; }
    public long newValue { get; }
}

public class UserVarSetBatchMessage : ServerMessage
{
    public UserVarSetBatchMessage(INetMessageReader data) : base(data)
    {
        success = data.ReadSuccess();
        if (!success)
            return;
        userVarDefId = data.ReadDefId();
        // Checked before the arrays are made, so a wrong count can't cause a huge allocation. Each
        // entry takes two fields: with 7 left, 3 entries pass and 4 throw.
        updatedValueCount = data.ReadInt();
        if (updatedValueCount < 0 || updatedValueCount > (data.Data.Length - data.cursor) / 2)
            throw new FormatException($"{updatedValueCount} values are announced where {data.Data.Length - data.cursor} fields are left.");
        (indices, newValues) = (new int[updatedValueCount], new long[updatedValueCount]);
        for (int i = 0; i < updatedValueCount; i++)
            (indices[i], newValues[i]) = (data.ReadInt(), data.ReadLong());
    }

    public bool success { get; }
    public string userVarDefId { get; } = "";
    public int updatedValueCount { get; }
    /// <summary>
    /// Empty, not null, after a failure. Entry i belongs to entry i of newValues.
    /// </summary>
    public int[] indices { get; } = [];
    public long[] newValues { get; } = [];
}
