using System.Text.Json.Nodes;

/// <summary>Items that are new or have changed, after the inventory has taken them over.</summary>
public class InventoryListResponse : ServerMessage
{
    /// <summary>An item that cannot be read is left out: the others are the player's all the same.</summary>
    public InventoryListResponse(INetMessageReader data) : base(data)
    {
        foreach (var json in data.ReadJsonCompressed()!.AsArray())
        {
            try
            {
                Items.Add(new Item(json));
                ItemsJson.Add(json!);
            }
            catch (Exception problem)
            {
                Dbg.LogError($"An item of the inventory is damaged and left out: {json?.ToJsonString()}\n{problem.Message}");
            }
        }
    }

    /// <summary>As if the server had listed them.</summary>
    internal InventoryListResponse(List<Item> items) : base(null) => Items = items;

    public List<Item> Items { get; } = [];
    public List<JsonNode> ItemsJson { get; } = [];
}

/// <summary>Further items. Nobody who waits for a list is served by it.</summary>
public class InventoryListMoreResponse(INetMessageReader data) : InventoryListResponse(data);

/// <summary>Items that the player no longer has.</summary>
public class InventoryListRemovedResponse : ServerMessage
{
    public InventoryListRemovedResponse(INetMessageReader data) : base(data) => RemovedItemIds = data.ReadStringArray();

    internal InventoryListRemovedResponse(List<Item> items) : base(null) => RemovedItemIds = [.. items.Select(static item => item.Id)];

    public string[] RemovedItemIds { get; }
}

[RoutedMessage(XtCmd.ItemCraft)]
public class ItemCraftResponse(INetMessageReader data) : ServerMessage(data)
{
    public string ItemId { get; } = data.ReadString();
}

[RoutedMessage(XtCmd.ItemUncraft)]
public class ItemUncraftResponse(INetMessageReader data) : ServerMessage(data)
{
    public bool Success { get; } = data.ReadBool();
    public string ItemId { get; } = data.ReadString();
}

/// <summary>Its tag is the item's id.</summary>
[RoutedMessage(XtCmd.ItemUseDye)]
public class ItemDyeResponse(INetMessageReader data) : ServerMessage(data), ITaggedMessage
{
    public bool Success { get; } = data.ReadBool();
    public string ItemId { get; } = data.ReadString();

    public string GetTag() => ItemId;
}

[RoutedMessage(XtCmd.ItemInspirationCombine)]
public class InspirationCombineResponse(INetMessageReader data) : ServerMessage(data)
{
    public enum Status { SUCCESS = 0, ALREADY_OWNED = 1, INVALID_COMBO = 2 }

    public Status CombineStatus { get; } = data.ReadEnum<Status>();

    /// <summary>What the combination made.</summary>
    public string? EnigmaDefId { get; } = data.HasNext ? data.ReadDefId() : null;
}
