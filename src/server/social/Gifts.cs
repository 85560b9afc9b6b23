using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Gives rewards. The player owns them at once, whatever happens to the connection; the client then shows them as gifts.</summary>
[ServerPart]
internal sealed class Gifts(Goods goods, Loot loot, Season season, WorldFacts facts)
{
    /// <param name="why">The text that says what the reward is for. 0 for the description of each thing.</param>
    public void Give(Player player, string table, GiftFromType from, int why = 0)
    {
        var gifts = new List<(Item Item, int Count)>();
        foreach (var (thing, count) in loot.Draw(player, table))
        {
            var given = goods.GiveFound(player.Uuid, thing, count);
            if (given.Count == 0)
                continue;
            Items.Tell(player, [.. given]);
            season.CountSketches(player, given);
            gifts.Add((Wrap(player, thing, count, from, why), count));
        }
        if (gifts.Count == 0)
            return;
        // Clients read from an item what a gift holds. They need it only while they handle the next message, so it isn't stored.
        Items.Tell(player, [.. gifts.Select(static gift => gift.Item)]);
        player.Send(XtCmd.GiftPush, new GiftPushMessage([.. gifts.Select(static gift => (gift.Item.Id, gift.Count))]));
        Items.TellRemoved(player, [.. gifts.Select(static gift => gift.Item.Id)]);
    }

    private Item Wrap(Player player, string thing, int count, GiftFromType from, int why) => new($"{Guid.NewGuid()}", player.Uuid, ItemType.Gift, "",
        new JsonObject
        {
            ["Gift"] = new JsonObject
            {
                ["giftItemType"] = (int)facts.Things[thing].Type, ["giftItemDefId"] = thing, ["fromType"] = (int)from, ["fromId"] = why,
                ["count"] = count, ["redeemedItemIds"] = "{}",
            },
        });
}
