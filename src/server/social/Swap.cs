using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Checks what players offer in a trade, and lets it change hands.</summary>
[ServerPart]
internal sealed class Swap(Items items, Goods goods, Looks looks, Decorating homes, WorldFacts facts)
{
    /// <summary>An offer of something that the player has. Null if they can't offer it.</summary>
    public TradeOffer? FindOffer(Trader trader, string itemId, int quantity) =>
        trader.Offers.Count < TradeRules.MostOffers && !trader.Offers.Exists(offer => offer.Item.Id == itemId)
        && items.Find(trader.Uuid, itemId) is { } item && goods.CanBeTraded(item) && quantity >= 1 && quantity <= item.Quantity
            ? new TradeOffer(item, quantity) : null;

    /// <summary>Why the trade isn't possible any more; null if it is.</summary>
    public TradeValidationType? FindObstacle(Trade trade) => FindObstacle(trade.Asker, trade.Asked) ?? FindObstacle(trade.Asked, trade.Asker);

    private TradeValidationType? FindObstacle(Trader giver, Trader taker)
    {
        if (giver.Player is not null && !giver.Offers.TrueForAll(IsUnchanged))
            return TradeValidationType.ITEM_NOT_AVAIL;
        bool hasRoom = taker.Player is null || giver.Offers.GroupBy(static offer => offer.Item.DefId)
            .All(offers => goods.HasRoom(taker.Uuid, offers.Key, offers.Sum(static offer => (long)offer.Quantity)));
        return hasRoom ? null : TradeValidationType.INVENTORY_FULL;
    }

    /// <summary>Whether the player still has what they offered. The other one must get what they saw, so it may not be dyed meanwhile.</summary>
    private bool IsUnchanged(TradeOffer offer) => items.Find(offer.Item.Owner, offer.Item.Id) is { } now && goods.CanBeTraded(now)
        && now.Quantity >= offer.Quantity && JsonNode.DeepEquals(now.Components[Dyes.Component], offer.Item.Components[Dyes.Component]);

    /// <summary>Swaps the offers, and tells both.</summary>
    public void Do(Trade trade)
    {
        var (toAsked, toAsker) = (Hand(trade.Asker, trade.Asked), Hand(trade.Asked, trade.Asker));
        Tell(trade.Asked, toAsked);
        Tell(trade.Asker, toAsker);
    }

    /// <summary>Reads the items anew: the player may have given away some of the same thing.</summary>
    private void Tell(Trader taker, List<(Item Item, int Count)> got)
    {
        if (taker.Player is not { } player)
            return;
        player.Send(XtCmd.TradeReadyAccept,
            new TradeReadyAcceptResponse(got.GroupBy(static entry => entry.Item.Id).ToDictionary(static entry => entry.Key,
                static entry => $"{entry.Sum(static part => part.Count)}")));
        Items.Tell(player, [.. got.Select(entry => items.Find(player.Uuid, entry.Item.Id)!)]);
    }

    private List<(Item Item, int Count)> Hand(Trader giver, Trader taker)
    {
        var got = new List<(Item, int)>();
        foreach (var (offered, count) in giver.Offers)
        {
            bool isCounted = facts.Things[offered.DefId].IsCounted;
            if (giver.Player is { } player)
            {
                var item = items.Find(player.Uuid, offered.Id)!;
                if (!isCounted && taker.Player is not null)
                {
                    got.Add((items.Pass(item, taker.Uuid), 1));
                    Items.TellRemoved(player, item.Id);
                }
                else
                    goods.Take(player, item, count);
                PutOff(player, item);
            }
            if (taker.Player is not null && (isCounted || giver.Player is null))
                got.AddRange(goods.Give(taker.Uuid, offered.DefId, count).Select(item => (item, isCounted ? count : 1)));
        }
        return got;
    }

    /// <summary>The player no longer wears the thing, and it leaves their home.</summary>
    private void PutOff(Player player, Item item)
    {
        if (item.Type == ItemType.Clothing)
            looks.TakeOff(player, item.Id);
        else if (item.Type == ItemType.Furniture)
            homes.PutAway(player, item.Id);
    }
}
