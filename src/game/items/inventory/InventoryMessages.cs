using System.Text.Json.Nodes;

/// <summary>New and changed items. Listeners get the message after the inventory has been updated.</summary>
public class InventoryListResponse : ItemsMessage
{
    /// <summary>Reads the items. Leaves out those that can't be read, so that the player still has the others.</summary>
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

    /// <summary>Creates a message with items that didn't come in a list.</summary>
    internal InventoryListResponse(List<Item> items) : base([]) => Items = items;

    public List<Item> Items { get; } = [];
    public new List<JsonNode> ItemsJson { get; } = [];
}

/// <summary>Further items that the server sends by itself. They never count as the answer to a request.</summary>
public class InventoryListMoreResponse(INetMessageReader data) : InventoryListResponse(data);
