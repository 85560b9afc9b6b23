using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>What everybody owns, and the commands that ask for it.</summary>
[ServerPart]
internal sealed class Items(Store store, TimeProvider time)
{
    public List<Item> Of(string owner, ItemType type) =>
        store.List($"SELECT {Item.Columns} FROM items WHERE owner = ? AND type = ? ORDER BY made, rowid", Item.Read, owner, (int)type);

    /// <summary>None if it is not this owner's.</summary>
    public Item? Find(string owner, string id) => store.First($"SELECT {Item.Columns} FROM items WHERE id = ? AND owner = ?", Item.Read, id, owner);

    public Item? FindByDef(string owner, ItemType type, string defId) =>
        store.First($"SELECT {Item.Columns} FROM items WHERE owner = ? AND type = ? AND def = ? ORDER BY made, rowid", Item.Read, owner, (int)type, defId);

    public Item Add(string owner, ItemType type, string defId, JsonObject components)
    {
        var item = new Item(Guid.NewGuid().ToString(), owner, type, defId, components);
        store.Run("INSERT INTO items (id, owner, type, def, components, made) VALUES (?, ?, ?, ?, ?, ?)",
            item.Id, owner, (int)type, defId, components.ToJsonString(), time.GetUtcNow().ToUnixTimeMilliseconds());
        return item;
    }

    /// <summary>More of something that is counted: on the pile of it that the owner has, or on a new one.</summary>
    public Item Give(string owner, ItemType type, string defId, int count)
    {
        if (FindByDef(owner, type, defId) is not { } pile)
        {
            return Add(owner, type, defId, new JsonObject
            {
                ["Timestamp"] = new JsonObject { ["ts"] = time.GetUtcNow().ToUnixTimeMilliseconds() }, ["Tradable"] = new JsonObject { ["isInTradeList"] = false },
                ["Quantity"] = new JsonObject { ["quantity"] = count },
            });
        }
        pile.Components["Quantity"] = new JsonObject { ["quantity"] = pile.Quantity + count };
        Save(pile);
        return pile;
    }

    /// <summary>Stores the components as they are now.</summary>
    public void Save(Item item) => store.Run("UPDATE items SET components = ? WHERE id = ?", item.Components.ToJsonString(), item.Id);

    public void Remove(Item item) => store.Run("DELETE FROM items WHERE id = ?", item.Id);

    // --- Telling the owner --------------------------------------------------------------------------------------

    /// <summary>New or changed items. During the login it would end the wrong wait of the client.</summary>
    public static void Tell(Player player, params ReadOnlySpan<Item> items)
    {
        var list = new JsonArray();
        foreach (var item in items)
            list.Add(item.ToJson());
        player.Send(XtCmd.ItemListResponse, new ItemsMessage(list));
    }

    public static void TellRemoved(Player player, params string[] ids) =>
        player.Send(XtCmd.ItemListRemovedResponse, new InventoryListRemovedResponse(ids));

    // --- Commands -----------------------------------------------------------------------------------------------

    /// <summary>An answer also for a kind that the player has none of: the client waits for it.</summary>
    [Command(XtCmd.ItemListOfTypeRequest)]
    public void ListOfType(Player player, ItemsOfTypeRequest request) => Tell(player, [.. Of(player.Uuid, request.Type)]);

    [Command(XtCmd.ItemListWithComponentRequest)]
    public void ListWithComponent(Player player, ItemsRequest request) =>
        Tell(player, [.. store.List($"SELECT {Item.Columns} FROM items WHERE owner = ? ORDER BY made, rowid", Item.Read, player.Uuid)
            .Where(item => item.Components.ContainsKey(request.What))]);

    [Command(XtCmd.ItemInfoRequest)]
    public void Info(Player player, ItemsRequest request) => Tell(player, Find(player.Uuid, request.What) is { } item ? [item] : []);
}
