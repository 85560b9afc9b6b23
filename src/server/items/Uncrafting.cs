using Server;

namespace Tamsel.Server;

/// <summary>Takes apart what players own. They get a part of its price back.</summary>
[ServerPart]
internal sealed class Uncrafting(Items items, Goods goods, Looks looks, Decorating homes, Season season, WorldFacts facts)
{
    [Command(XtCmd.ItemUncraft)]
    public void TakeApart(Player player, ItemCountRequest request) =>
        player.Send(XtCmd.ItemUncraft, new ItemUncraftResponse(TakeApart(player, request.Item, request.Count), request.Item));

    /// <returns>False if this is not possible. Nothing has changed then.</returns>
    private bool TakeApart(Player player, string itemId, int count)
    {
        if (count is < 1 or > ShopLimits.MaxQuantity || items.Find(player.Uuid, itemId) is not { } item || item.Quantity < count)
            return false;
        // Things without a price would vanish for nothing.
        if (item.Type is not (ItemType.Clothing or ItemType.Dye or ItemType.Furniture)
            || facts.Things.GetValueOrDefault(item.DefId) is not { Cost.Count: > 0 } thing)
            return false;
        // New players would sell the furniture of their home for a few likes. It is the only furniture with a price that can't be traded.
        bool isWorthless = item.Type == ItemType.Furniture && !item.Components.ContainsKey(ItemComponents.Tradable);
        AmountFacts[] yields = isWorthless ? []
            : [.. thing.Cost.Select(cost => new AmountFacts(cost.Item, ShopLimits.RecycleCount(cost.Count) * count))];
        if (!yields.All(yield => goods.HasRoom(player.Uuid, yield.Item, yield.Count)))
            return false;

        goods.Take(player, item, count);
        if (item.Type == ItemType.Clothing)
            looks.TakeOff(player, item.Id);
        else if (item.Type == ItemType.Furniture)
            homes.PutAway(player, item.Id);
        season.Count(player, AchievementActionType.LoseItem, count, item.DefId, tags: AchievementTag.Unbind);
        Items.Tell(player, [.. yields.SelectMany(yield => goods.Give(player.Uuid, yield.Item, yield.Count))]);
        return true;
    }
}
