using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// A gift stays in the player's inventory until they have read of it. They get its content before that, as soon as they are in the world, and only
/// once. If they have no room for it, the server tries again after the next login.
/// </summary>
[ServerPart]
internal sealed class StoredGifts(Turns turns, Items items, Goods goods, Players players, WorldFacts facts)
{
    internal const string Component = "Gift";
    private const string IsEmpty = "isEmpty";

    /// <summary>Puts a gift into a player's inventory. The client hears of it from the caller, or asks for it after the next login.</summary>
    /// <param name="owner">The player's id.</param>
    /// <param name="content">What the player gets.</param>
    /// <param name="from">The kind of gift.</param>
    /// <param name="why">The text that says what the gift is for. 0 if its kind says enough.</param>
    public Item Add(string owner, AmountFacts content, GiftFromType from, int why = 0)
    {
        players.Find(owner)?.HasClosedGifts = true;
        return items.Add(owner, ItemType.Gift, "", new JsonObject
        {
            [Component] = new JsonObject
            {
                ["giftItemType"] = (int)(facts.Things.GetValueOrDefault(content.Item)?.Type ?? ItemType.None), ["giftItemDefId"] = content.Item,
                ["fromType"] = (int)from, ["fromId"] = why, ["count"] = content.Count,
            },
        });
    }

    /// <summary>Shows a player gifts that have just been added.</summary>
    public static void Push(Player player, List<Item> gifts)
    {
        if (gifts.Count == 0)
            return;
        // Clients read from the items what the gifts hold, so these go first.
        Items.Tell(player, [.. gifts]);
        player.Send(XtCmd.GiftPush, new GiftPushMessage([.. gifts.Select(static gift => (gift.Id, ContentOf(gift).Count))]));
    }

    private static AmountFacts ContentOf(Item gift) =>
        new((string)gift.Components[Component]!["giftItemDefId"]!, (int)gift.Components[Component]!["count"]!);

    [Command(XtCmd.GiftRedeem)]
    public void OpenOne(Player player, GiftRedeemRequest request) => Open(player, request);

    [Command(XtCmd.GiftRedeemMulti)]
    public void OpenSeveral(Player player, GiftRedeemRequest request) => Open(player, request);

    private void Open(Player player, GiftRedeemRequest request)
    {
        foreach (string id in request.ItemIds.Take(GiftRedeemRequest.MostAtOnce))
        {
            var gift = items.Find(player.Uuid, id);
            if (gift is null)
                // It was opened before, and that answer may have been lost with the connection.
                Items.TellRemoved(player, id);
            else if (request.Accepted && gift.Type == ItemType.Gift)
                Open(player, gift);
            player.Send(XtCmd.GiftRedeem, new GiftRedeemResponse(id));
        }
    }

    private void Open(Player player, Item gift)
    {
        if (!TryEmpty(player, gift))
            return;
        items.Remove(gift);
        Items.TellRemoved(player, gift.Id);
    }

    /// <summary>
    /// Gives a player what is in their new gifts. Not in the turn in which they have earned these: a client that waits for what the player has
    /// gathered would take it for a part of that.
    /// </summary>
    public void EmptyNew(Player player)
    {
        if (!player.HasClosedGifts)
            return;
        player.HasClosedGifts = false;
        turns.IfTakenBack(() => player.HasClosedGifts = true);
        turns.ForEach(items.Of(player.Uuid, ItemType.Gift), gift => TryEmpty(player, gift), gift => $"Opening gift {gift.Id} of {player.Name}");
    }

    /// <returns>
    /// False if the player has no room for what is inside. Clients see that the gift is still there, and say why. It also stays closed while an
    /// author has taken the thing out of the game: it can come back.
    /// </returns>
    private bool TryEmpty(Player player, Item gift)
    {
        if (gift.Components[Component] is not { } content || content[IsEmpty] is not null)
            return true;
        var (thing, count) = ContentOf(gift);
        if (!goods.HasRoom(player.Uuid, thing, count))
            return false;
        content[IsEmpty] = true;
        items.Save(gift);
        Items.Tell(player, [gift, .. goods.Give(player.Uuid, thing, count)]);
        return true;
    }

    /// <summary>Lets developers try how gifts look.</summary>
    [Command(XtCmd.GiftGiveDEBUG)]
    public void Give(Player player, GiftGiveDebugRequest request)
    {
        if (player.IsDeveloper && facts.Things.ContainsKey(request.DefId) && players.Find(request.UserId) is { } receiver)
            Push(receiver, [Add(receiver.Uuid, new AmountFacts(request.DefId, 1), GiftFromType.IAP)]);
    }
}
