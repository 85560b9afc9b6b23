using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Gives what players get at the end of quests that no talk ends.</summary>
[ServerPart]
internal sealed class QuestPrizes
{
    private const string SmallDoors = "53827", AllDoors = "53828", Tack = "52203";
    private const string LanternWeekend = "53859", FirstWeekend = "53856", LaterWeekend = "53857", LampPin = "50337";

    private readonly Items _items;
    private readonly Gifts _gifts;

    public QuestPrizes(PlayerQuests quests, Items items, Gifts gifts)
    {
        (_items, _gifts) = (items, gifts);
        quests.Finished += Give;
    }

    private void Give(Player player, string quest)
    {
        if (quest == LanternWeekend)
        {
            bool isFirst = _items.FindByDef(player.Uuid, ItemType.Clothing, LampPin) is null;
            _gifts.Give(player, isFirst ? FirstWeekend : LaterWeekend, GiftFromType.Quest);
        }
        if (quest != SmallDoors || _items.FindByDef(player.Uuid, ItemType.Vazozor, Tack) is not null)
            return;
        Items.Tell(player, _items.Add(player.Uuid, ItemType.Vazozor, Tack, new JsonObject { [Homes.Worker] = Homes.Job(0, null) }));
        _gifts.Give(player, AllDoors, GiftFromType.Quest);
    }
}
