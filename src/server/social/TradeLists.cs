/*
 * Stores a mark on an item when its owner lists it for trade, and builds a player's list from the
 * marked items whenever someone asks for it.
 */
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps which of their things players would trade, and shows them to others.</summary>
[ServerPart]
internal sealed class TradeLists(Items items, Goods goods, Relations relations, ResidentTrader residents)
{
    private const string IsInTradeList = "isInTradeList";

    [Command(XtCmd.TradeListUpdate)]
    public void Update(Player player, TradeListUpdateResponse request)
    {
        if (items.Find(player.Uuid, request.ItemId) is not { } item || !goods.CanBeTraded(item))
            return;
        // Unlisting stores false and keeps the component, so Show has to test the value, not just
        // its presence.
        item.Components[ItemComponents.Tradable] = new JsonObject { [IsInTradeList] = request.IsInTradeList };
        items.Save(item);
        player.Send(XtCmd.TradeListUpdate, new TradeListUpdateResponse(item.Id, request.IsInTradeList));
    }

    [Command(XtCmd.TradeList)]
    public void Show(Player player, PlayerRequest request)
    {
        string owner = request.Player;
        // The mark may be older than the item's present state, so quantity and tradability are
        // checked again. Whoever the owner has blocked gets an empty list, not an error.
        var offered = relations.HasBlocked(owner, player.Uuid) ? [] : items.WithComponent(owner, ItemComponents.Tradable)
            .Where(item => (bool?)item.Components[ItemComponents.Tradable]![IsInTradeList] == true && item.Quantity > 0 && goods.CanBeTraded(item))
            .Concat(residents.GoodsOf(owner));
        player.Send(XtCmd.TradeList, new ItemsMessage([.. offered.Select(static item => item.ToJson())]));
    }
}
