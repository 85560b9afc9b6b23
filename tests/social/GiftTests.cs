/*
 * Checks when a stored gift is opened, and that it survives if this fails. One test asks from the
 * client for a gift whose content the player already has or the world doesn't know for a while.
 * The other empties new gifts on the server, within a turn that throws.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Social.Tests;

public class GiftTests : ItemsTest
{
    /// <summary>Wings, of which nobody needs two.</summary>
    private const string Unique = "58260";

    [Fact]
    public void A_gift_waits_until_there_is_room_for_what_is_inside()
    {
        Enter();
        string gift = "";
        OnServer((player, items) =>
        {
            Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, Unique, 1)]);
            var added = Part<StoredGifts>().Add(player.Uuid, new AmountFacts(Unique, 1), GiftFromType.Moderator);
            Tamsel.Server.Items.Tell(player, added);
            gift = added.Id;
        });
        Until(() => Me.Inventory.Contains(gift));
        Open();
        Assert.True(Me.Inventory.Contains(gift));

        OnServer((player, items) => items.Remove(items.FindByDef(player.Uuid, ItemType.BodyPart, Unique)!));
        // The thing can be missing for a while because of an author's mistake.
        var things = (Dictionary<string, ThingKindFacts>)Part<WorldFacts>().Things;
        things.Remove(Unique, out var wings);
        Open();
        Assert.True(Me.Inventory.Contains(gift));
        things[Unique] = wings!;
        Open();
        Assert.False(Me.Inventory.Contains(gift));
        OnServer((player, items) => Assert.NotNull(items.FindByDef(player.Uuid, ItemType.BodyPart, Unique)));

        void Open()
        {
            // The wait begins before the request, so that the answer can't be missed. The answer
            // names the gift even if the gift stays closed.
            var answer = CoreMessageManager.AwaitMessage<GiftRedeemResponse>(5000);
            GiftXtHandler.RequestRedeemGift(gift, true);
            Assert.Equal(gift, Await(answer)!.ItemId);
        }
    }

    [Fact]
    public void No_failure_keeps_a_gift_closed()
    {
        Enter();
        OnServer((player, items) =>
        {
            var gifts = Part<StoredGifts>();
            int before = Part<Goods>().CountOf(player.Uuid, Goods.Likes);
            // A damaged gift, which doesn't say what is in it.
            items.Add(player.Uuid, ItemType.Gift, "", new() { ["Gift"] = new JsonObject() });
            gifts.Add(player.Uuid, new AmountFacts(Goods.Likes, 5), GiftFromType.Moderator);
            // The exception comes after the gifts were emptied, so Attempt has to take back the
            // five likes and leave the gift in place. The second EmptyNew then gives exactly five,
            // in spite of the damaged gift beside it.
            Part<Turns>().Attempt(() =>
            {
                gifts.EmptyNew(player);
                throw new InvalidOperationException("Something else in the room has failed.");
            }, static () => "The room");
            Assert.Equal(before, Part<Goods>().CountOf(player.Uuid, Goods.Likes));
            gifts.EmptyNew(player);
            Assert.Equal(before + 5, Part<Goods>().CountOf(player.Uuid, Goods.Likes));
        });
        ExpectErrors("The room failed");
    }
}
