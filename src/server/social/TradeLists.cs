using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps which items players offer for trade.</summary>
[ServerPart]
internal sealed class TradeLists(Items items)
{
    private const string Component = "Tradable";

    [Command(XtCmd.TradeListUpdate)]
    public void Update(Player player, TradeListUpdateResponse request)
    {
        var item = items.Find(player.Uuid, request.ItemId);
        if (item?.Components[Component] is not JsonObject tradable)
            return;
        tradable["isInTradeList"] = request.IsInTradeList;
        items.Save(item);
        player.Send(XtCmd.TradeListUpdate, new TradeListUpdateResponse(item.Id, request.IsInTradeList));
    }
}
