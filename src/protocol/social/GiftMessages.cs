/// <summary>The player has got gifts. Their items, which say what they hold, are in the inventory already.</summary>
[RoutedMessage(XtCmd.GiftPush)]
public class GiftPushMessage : ServerMessage
{
    /// <param name="gifts">The ids of the gifts' items, and how many things each gift holds.</param>
    public GiftPushMessage(params (string Id, int Count)[] gifts) =>
        (itemIds, itemCounts) = ([.. gifts.Select(static gift => gift.Id)], [.. gifts.Select(static gift => gift.Count)]);

    public GiftPushMessage(INetMessageReader data) : base(data)
    {
        int count = data.ReadInt();
        var (ids, counts) = (new List<string>(), new List<int>());
        while (ids.Count < count && data.HasNext)
        {
            ids.Add(data.ReadString());
            counts.Add(data.ReadInt());
        }
        (itemIds, itemCounts) = ([.. ids], [.. counts]);
    }

    public int numGifts => itemIds.Length;
    public string[] itemIds { get; }
    public int[] itemCounts { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt(numGifts);
        for (int i = 0; i < numGifts; i++)
            fields.WriteString(itemIds[i]).WriteInt(itemCounts[i]);
    }
}

/// <summary>The player has opened gifts, or refuses them.</summary>
public class GiftRedeemRequest : ServerMessage
{
    /// <summary>The most gifts that the server opens with one command.</summary>
    public const int MostAtOnce = 100;

    private readonly bool _isList;

    /// <param name="itemIds">The ids of the gifts' items.</param>
    /// <param name="accepted">False refuses the gifts.</param>
    /// <param name="isList">True for the command that opens several gifts at once. It begins with their number.</param>
    public GiftRedeemRequest(string[] itemIds, bool accepted, bool isList) => (ItemIds, Accepted, _isList) = (itemIds, accepted, isList);

    public GiftRedeemRequest(INetMessageReader data) : base(data)
    {
        _isList = data.Cmd == XtCmdEx.Cmd(XtCmd.GiftRedeemMulti);
        ItemIds = _isList ? data.ReadStringArray() : [data.ReadString()];
        Accepted = data.ReadBool();
    }

    public string[] ItemIds { get; }
    public bool Accepted { get; }

    public override void Write(INetMessageWriter fields)
    {
        if (_isList)
            fields.WriteInt(ItemIds.Length);
        fields.WriteArray(ItemIds).WriteBool(Accepted);
    }
}

/// <summary>The server has taken the gift off the player's inventory. Its content has come before.</summary>
[RoutedMessage(XtCmd.GiftRedeem)]
public class GiftRedeemResponse : ServerMessage
{
    public GiftRedeemResponse(string itemId) => ItemId = itemId;

    public GiftRedeemResponse(INetMessageReader data) : base(data) => ItemId = data.ReadString();

    public string ItemId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId);
}

/// <summary>A developer gives a player something as a gift.</summary>
public class GiftGiveDebugRequest : ServerMessage
{
    public GiftGiveDebugRequest(string userId, string defId, ItemType itemType) => (UserId, DefId, ItemType) = (userId, defId, itemType);

    public GiftGiveDebugRequest(INetMessageReader data) : base(data) =>
        (UserId, DefId, ItemType) = (data.ReadString(), data.ReadDefId(), (ItemType)data.ReadInt());

    public string UserId { get; }
    public string DefId { get; }
    public ItemType ItemType { get; }

    public override void Write(INetMessageWriter fields) =>
        fields.WriteString(UserId).WriteDefId(DefId).WriteInt((int)ItemType).WriteBool(true).WriteBool(true);
}
