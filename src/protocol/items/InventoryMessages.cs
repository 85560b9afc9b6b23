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

/// <summary>Names a number of equal items that the player takes apart. Developers also use it to get items.</summary>
public class ItemCountRequest : ServerMessage
{
    public ItemCountRequest(string item, int count) => (Item, Count) = (item, count);

    public ItemCountRequest(INetMessageReader data) : base(data) => (Item, Count) = (data.ReadString(), data.ReadInt());

    /// <summary>An item's id, or a definition for a new item.</summary>
    public string Item { get; }
    public int Count { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Item).WriteInt(Count);
}
