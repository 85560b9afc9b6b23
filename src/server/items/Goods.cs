using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>Gives things to players, and takes them, by their definitions.</summary>
[ServerPart]
internal sealed class Goods(Items items, LookSlots slots, WorldFacts facts, TimeProvider time)
{
    internal const string Likes = CraftableItemDefDefines.CURRENCY_LIKE, Lockpicks = TradeRules.Lockpicks;

    /// <summary>How many a player has. 0 for things that are not counted: nothing can be paid with them.</summary>
    public int CountOf(string owner, string defId) =>
        facts.Things.GetValueOrDefault(defId) is { IsCounted: true } thing ? items.FindByDef(owner, thing.Type, defId)?.Quantity ?? 0 : 0;

    /// <summary>Whether the player has room for a further number of a thing.</summary>
    public bool HasRoom(string owner, string defId, long count) => facts.Things.GetValueOrDefault(defId) is { } thing
        && (thing.Type == ItemType.ExtraLookSlot ? slots.HasRoom(owner, count)
            : thing.IsCounted ? CountOf(owner, defId) + count <= Items.MaxQuantity
            : !thing.IsUnique || count == 1 && items.FindByDef(owner, thing.Type, defId) is null);

    /// <summary>Gives a player new things. Those that are not counted are an item each.</summary>
    public List<Item> Give(string owner, string defId, int count)
    {
        var thing = facts.Things[defId];
        if (thing.Type == ItemType.ExtraLookSlot)
            return slots.Give(owner, count);
        if (!thing.IsCounted)
            return [.. Enumerable.Range(0, count).Select(_ => items.Add(owner, thing.Type, defId, NewThing(defId)))];
        var given = items.Give(owner, thing.Type, defId, count);
        if (!CanBeTraded(defId) && given.Components.Remove(ItemComponents.Tradable))
            items.Save(given);
        return [given];
    }

    private bool CanBeTraded(string defId) => TradeRules.CanBeTraded(facts.Things[defId].Type, defId, facts.Things[defId].Cost.Count > 0);

    /// <summary>
    /// Things can get a price, or lose it, after players have got them. What belongs to a home never gets one of its own, even if an author takes it
    /// out of new homes.
    /// </summary>
    public void FollowPrices(string owner)
    {
        foreach (var item in new[] { ItemType.Clothing, ItemType.Dye, ItemType.Furniture }.SelectMany(type => items.Of(owner, type)))
        {
            bool isTradable = item.Components.ContainsKey(ItemComponents.Tradable);
            if (!facts.Things.ContainsKey(item.DefId) || item.Components.ContainsKey(ItemComponents.OfHome))
                continue;
            if (facts.BelongsToHomes(item.DefId))
            {
                // Others of its kind were bought. Older versions of the game have not marked those of the home.
                if (isTradable || item.Components.ContainsKey(ItemComponents.FormerTradable))
                    continue;
                item.Components[ItemComponents.OfHome] = new JsonObject();
            }
            else if (CanBeTraded(item.DefId) == isTradable)
                continue;
            else
            {
                // Things whose price comes back are in their owner's trade list again.
                var (from, to) = isTradable ? (ItemComponents.Tradable, ItemComponents.FormerTradable)
                    : (ItemComponents.FormerTradable, ItemComponents.Tradable);
                item.Components.Remove(from, out var tradable);
                item.Components[to] = tradable ?? new JsonObject { ["isInTradeList"] = false };
            }
            items.Save(item);
        }
    }

    public bool CanBeTraded(Item item) =>
        item.Components.ContainsKey(ItemComponents.Tradable) && facts.Things.ContainsKey(item.DefId) && CanBeTraded(item.DefId);

    /// <summary>A new thing as players see it, without storing it.</summary>
    public Item Make(string owner, string defId) => new($"{Guid.NewGuid()}", owner, facts.Things[defId].Type, defId,
        facts.Things[defId].IsCounted ? ItemComponents.NewThing(time, 1) : NewThing(defId));

    /// <summary>Gives a player what they have found. Of unique things, nobody finds a second one.</summary>
    public List<Item> GiveFound(string owner, string defId, int count) =>
        facts.Things.GetValueOrDefault(defId) is { IsCounted: true } || HasRoom(owner, defId, count) ? Give(owner, defId, count) : [];

    private JsonObject NewThing(string defId)
    {
        var components = ItemComponents.NewThing(time);
        if (facts.Things[defId].Type is ItemType.Inspiration or ItemType.Enigma)
            components[$"{facts.Things[defId].Type}"] = facts.Things[defId].Type == ItemType.Enigma ? new JsonObject { ["activated"] = true } : [];
        if (!CanBeTraded(defId))
            components.Remove(ItemComponents.Tradable);
        if (facts.Colors(defId) is { } colors)
            components[Dyes.Component] = colors;
        return components;
    }

    /// <summary>Takes counted things from a player who has enough of them, and tells the client.</summary>
    public void Take(Player player, string defId, int count)
    {
        var item = items.FindByDef(player.Uuid, facts.Things[defId].Type, defId);
        if (item is null || item.Quantity < count)
            throw new InvalidOperationException($"{player.Uuid} has fewer than {count} of thing {defId}.");
        Take(player, item, count);
    }

    public void Take(Player player, Item item, int count)
    {
        // Purses stay when they are empty.
        if (item.Quantity == count && item.Type != ItemType.Currency)
        {
            items.Remove(item);
            Items.TellRemoved(player, item.Id);
            return;
        }
        item.Quantity -= count;
        items.Save(item);
        Items.Tell(player, item);
    }
}
