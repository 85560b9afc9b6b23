using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>What players would give away.</summary>
[ServerPart]
internal sealed class TradeLists(Items items)
{
    private const string Component = "Tradable";

    [Command(XtCmd.TradeListUpdate)]
    public void Update(Player player, XtReader fields)
    {
        var item = items.Find(player.Uuid, fields.ReadString());
        bool isListed = fields.ReadBool();
        if (item?.Components[Component] is not JsonObject tradable)
            return;
        tradable["isInTradeList"] = isListed;
        items.Save(item);
        player.Send(new XtWriter(XtCmd.TradeListUpdate).WriteString(item.Id).WriteBool(isListed));
    }
}
