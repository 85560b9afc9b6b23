using System.Text.Json.Nodes;

/// <summary>Items that are new or have changed, after the inventory has taken them over.</summary>
public class InventoryListResponse : ItemsMessage
{
    /// <summary>An item that can't be read is left out. The player still has the others.</summary>
    public InventoryListResponse(INetMessageReader data) : base(data)
    {
        foreach (var json in base.ItemsJson)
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
    internal InventoryListResponse(List<Item> items) : base([]) => Items = items;

    public List<Item> Items { get; } = [];
    public new List<JsonNode> ItemsJson { get; } = [];
}

/// <summary>Further items. Requests that wait for a list don't take them for their answer.</summary>
public class InventoryListMoreResponse(INetMessageReader data) : InventoryListResponse(data);
