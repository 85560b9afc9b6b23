using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps what players own, and tells their clients.</summary>
[ServerPart]
internal sealed class Items(Store store, TimeProvider time)
{
    /// <summary>The most of one thing that a player can have.</summary>
    internal const int MaxQuantity = 1_000_000;

    public List<Item> Of(string owner, ItemType type) =>
        store.List($"SELECT {Item.Columns} FROM items WHERE owner = ? AND type = ? ORDER BY made, rowid", Item.Read, owner, (int)type);

    /// <summary>The items of all players.</summary>
    public List<Item> OfAll(ItemType type) => store.List($"SELECT {Item.Columns} FROM items WHERE type = ?", Item.Read, (int)type);

    /// <summary>Returns null if the item belongs to somebody else.</summary>
    public Item? Find(string owner, string id) => store.First($"SELECT {Item.Columns} FROM items WHERE id = ? AND owner = ?", Item.Read, id, owner);

    public Item? FindByDef(string owner, ItemType type, string defId) => store.First(
        $"SELECT {Item.Columns} FROM items WHERE owner = ? AND type = ? AND def = ? ORDER BY made, rowid", Item.Read, owner, (int)type, defId);

    public IEnumerable<Item> WithComponent(string owner, string component) =>
        store.List($"SELECT {Item.Columns} FROM items WHERE owner = ? ORDER BY made, rowid", Item.Read, owner)
            .Where(item => item.Components.ContainsKey(component));

    public Item Add(string owner, ItemType type, string defId, JsonObject components)
    {
        var item = new Item(Guid.NewGuid().ToString(), owner, type, defId, components);
        store.Run("INSERT INTO items (id, owner, type, def, components, made) VALUES (?, ?, ?, ?, ?, ?)",
            item.Id, owner, (int)type, defId, components.ToJsonString(), time.GetUtcNow().ToUnixTimeMilliseconds());
        return item;
    }

    /// <summary>Adds to the number of a thing that a player has, or makes a new item.</summary>
    public Item Give(string owner, ItemType type, string defId, int count)
    {
        if (FindByDef(owner, type, defId) is not { } item)
            return Add(owner, type, defId, ItemComponents.NewThing(time, count));
        item.Quantity = (int)Math.Min((long)item.Quantity + count, MaxQuantity);
        Save(item);
        return item;
    }

    /// <summary>Stores the item's changed components.</summary>
    public void Save(Item item) => store.Run("UPDATE items SET components = ? WHERE id = ?", item.Components.ToJsonString(), item.Id);

    /// <summary>Gives an item another definition. Everything else stays, also its id.</summary>
    public Item Redefine(Item item, string defId)
    {
        store.Run("UPDATE items SET def = ? WHERE id = ?", defId, item.Id);
        return item with { DefId = defId };
    }

    /// <summary>Gives an item to another player. Everything that is special about it stays, such as its colours.</summary>
    public Item Pass(Item item, string newOwner)
    {
        var passed = item with { Owner = newOwner, Components = (JsonObject)item.Components.DeepClone() };
        passed.Components[ItemComponents.Tradable] = new JsonObject { ["isInTradeList"] = false };
        store.Run("UPDATE items SET owner = ? WHERE id = ?", newOwner, item.Id);
        Save(passed);
        return passed;
    }

    public void Remove(Item item) => store.Run("DELETE FROM items WHERE id = ?", item.Id);

    /// <summary>
    /// Tells a player's client about new or changed items. Not for the time of the login: the client then takes any such message for the
    /// answer to its own request.
    /// </summary>
    public static void Tell(Player player, params ReadOnlySpan<Item> items)
    {
        var list = new JsonArray();
        foreach (var item in items)
            list.Add(item.ToJson());
        player.Send(XtCmd.ItemListResponse, new ItemsMessage(list));
    }

    public static void TellRemoved(Player player, params string[] ids) =>
        player.Send(XtCmd.ItemListRemovedResponse, new InventoryListRemovedResponse(ids));

    /// <summary>Answers even if the player has no such items: the client waits for it.</summary>
    [Command(XtCmd.ItemListOfTypeRequest)]
    public void ListOfType(Player player, ItemsOfTypeRequest request) => Tell(player, [.. Of(player.Uuid, request.Type)]);

    [Command(XtCmd.ItemListWithComponentRequest)]
    public void ListWithComponent(Player player, ItemsRequest request) =>
        Tell(player, [.. WithComponent(player.Uuid, request.What)]);

    [Command(XtCmd.ItemInfoRequest)]
    public void Info(Player player, ItemsRequest request) => Tell(player, Find(player.Uuid, request.What) is { } item ? [item] : []);
}
