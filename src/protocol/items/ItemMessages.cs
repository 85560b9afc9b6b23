using System.Text.Json.Nodes;

/// <summary>The client asks for its items of one kind.</summary>
public class ItemsOfTypeRequest : ServerMessage
{
    public ItemsOfTypeRequest(ItemType type) => Type = type;

    public ItemsOfTypeRequest(INetMessageReader data) : base(data) => Type = data.ReadEnum<ItemType>();

    public ItemType Type { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt((int)Type);
}

/// <summary>The client asks for one item by its id, or for all items with a component by the component's name.</summary>
public class ItemsRequest : ServerMessage
{
    public ItemsRequest(string what) => What = what;

    public ItemsRequest(INetMessageReader data) : base(data) => What = data.ReadString();

    public string What { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(What);
}

/// <summary>New or changed items, each in JSON.</summary>
public class ItemsMessage : ServerMessage
{
    public ItemsMessage(JsonArray items) => ItemsJson = items;

    public ItemsMessage(INetMessageReader data) : base(data) => ItemsJson = data.ReadJsonCompressed()!.AsArray();

    public JsonArray ItemsJson { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(XtText.Pack(ItemsJson.ToJsonString()));
}

/// <summary>Items that the player no longer has.</summary>
public class InventoryListRemovedResponse : ServerMessage
{
    public InventoryListRemovedResponse(string[] removedItemIds) => RemovedItemIds = removedItemIds;

    public InventoryListRemovedResponse(INetMessageReader data) : base(data) => RemovedItemIds = data.ReadStringArray();

    public string[] RemovedItemIds { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt(RemovedItemIds.Length).WriteArray(RemovedItemIds);
}

/// <summary>The player dyes an item.</summary>
public class ItemDyeRequest : ServerMessage
{
    /// <param name="channelIndexes">The coloured area for each dye.</param>
    /// <param name="undyedChannelIndexes">Areas that get their own colour back.</param>
    public ItemDyeRequest(string itemId, string[] dyeItemIds, int[] channelIndexes, int[] undyedChannelIndexes) =>
        (ItemId, DyeItemIds, ChannelIndexes, UndyedChannelIndexes) = (itemId, dyeItemIds, channelIndexes, undyedChannelIndexes);

    public ItemDyeRequest(INetMessageReader data) : base(data)
    {
        (ItemId, DyeItemIds) = (data.ReadString(), data.ReadStringArray());
        ChannelIndexes = [.. DyeItemIds.Select(_ => data.ReadInt())];
        UndyedChannelIndexes = data.ReadIntArray();
    }

    public string ItemId { get; }
    public string[] DyeItemIds { get; }
    public int[] ChannelIndexes { get; }
    public int[] UndyedChannelIndexes { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId)
        .WriteInt(DyeItemIds.Length).WriteArray(DyeItemIds).WriteArray(ChannelIndexes)
        .WriteInt(UndyedChannelIndexes.Length).WriteArray(UndyedChannelIndexes);
}

/// <summary>Whether an item has been dyed. The tag is the item's id.</summary>
[RoutedMessage(XtCmd.ItemUseDye)]
public class ItemDyeResponse : ServerMessage, ITaggedMessage
{
    public ItemDyeResponse(bool success, string itemId) => (Success, ItemId) = (success, itemId);

    public ItemDyeResponse(INetMessageReader data) : base(data) => (Success, ItemId) = (data.ReadBool(), data.ReadString());

    public bool Success { get; }
    public string ItemId { get; }

    public string GetTag() => ItemId;

    public override void Write(INetMessageWriter fields) => fields.WriteBool(Success).WriteString(ItemId);
}

/// <summary>The player makes something from ingredients.</summary>
[RoutedMessage(XtCmd.ItemCraft)]
public class ItemCraftResponse : ServerMessage
{
    public ItemCraftResponse(string itemId) => ItemId = itemId;

    public ItemCraftResponse(INetMessageReader data) : base(data) => ItemId = data.ReadString();

    /// <summary>The new item; empty if the server refused.</summary>
    public string ItemId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId);
}

/// <summary>The player takes items apart, or, as a developer, gets some.</summary>
public class ItemCountRequest : ServerMessage
{
    public ItemCountRequest(string item, int count) => (Item, Count) = (item, count);

    public ItemCountRequest(INetMessageReader data) : base(data) => (Item, Count) = (data.ReadString(), data.ReadInt());

    /// <summary>An item's id, or a definition for a new item.</summary>
    public string Item { get; }
    public int Count { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Item).WriteInt(Count);
}

[RoutedMessage(XtCmd.ItemUncraft)]
public class ItemUncraftResponse : ServerMessage
{
    public ItemUncraftResponse(bool success, string itemId) => (Success, ItemId) = (success, itemId);

    public ItemUncraftResponse(INetMessageReader data) : base(data) => (Success, ItemId) = (data.ReadBool(), data.ReadString());

    public bool Success { get; }
    public string ItemId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(Success).WriteString(ItemId);
}

/// <summary>The player combines inspirations.</summary>
public class InspirationCombineRequest : ServerMessage
{
    public InspirationCombineRequest(string[] inspirationDefIds) => InspirationDefIds = inspirationDefIds;

    public InspirationCombineRequest(INetMessageReader data) : base(data) => InspirationDefIds = data.ReadStringArray();

    public string[] InspirationDefIds { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt(InspirationDefIds.Length).WriteArray(InspirationDefIds);
}

[RoutedMessage(XtCmd.ItemInspirationCombine)]
public class InspirationCombineResponse : ServerMessage
{
    public enum Status { SUCCESS = 0, ALREADY_OWNED = 1, INVALID_COMBO = 2 }

    public InspirationCombineResponse(Status status, string? enigmaDefId = null) => (CombineStatus, EnigmaDefId) = (status, enigmaDefId);

    public InspirationCombineResponse(INetMessageReader data) : base(data) =>
        (CombineStatus, EnigmaDefId) = (data.ReadEnum<Status>(), data.HasNext ? data.ReadDefId() : null);

    public Status CombineStatus { get; }

    /// <summary>What the combination made.</summary>
    public string? EnigmaDefId { get; }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt((int)CombineStatus);
        if (EnigmaDefId is not null)
            fields.WriteDefId(EnigmaDefId);
    }
}

/// <summary>The player offers an item for trade, or takes it out of the offers. The server answers with the same fields.</summary>
public class TradeListUpdateResponse : ServerMessage
{
    public TradeListUpdateResponse(string itemId, bool isInTradeList) => (ItemId, IsInTradeList) = (itemId, isInTradeList);

    public TradeListUpdateResponse(INetMessageReader data) : base(data) => (ItemId, IsInTradeList) = (data.ReadString(), data.ReadBool());

    public string ItemId { get; }
    public bool IsInTradeList { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ItemId).WriteBool(IsInTradeList);
}
