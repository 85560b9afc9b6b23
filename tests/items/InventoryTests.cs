/*
 * Checks that the client's inventory follows what the server does to a player's items. A typical
 * test logs in with Enter, changes the server's records inside OnServer, announces the change with
 * Tell or TellRemoved, and then waits with Until, because the news reaches the client later.
 * Listen turns the inventory's messages into short strings in _told, so one comparison covers
 * their content and their order. Changing a record and telling the client are separate steps.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Items.Tests;

public class InventoryTests : ItemsTest
{
    private readonly List<string> _told = [];

    /// <summary>
    /// Writes an addition as "+20 2327", a removal as "-520 2327 gone" and a change as "500→520
    /// 2327". The suffix " gone" depends on IsFullyRemoved, not on the quantity.
    /// </summary>
    private void Listen()
    {
        CoreMessageManager.AddListener<InventoryItemAddedEvent>(added => _told.Add($"+{added.Quantity} {added.Item.defID}"));
        CoreMessageManager.AddListener<InventoryItemRemovedEvent>(removed =>
            _told.Add($"-{removed.Quantity} {removed.Item.defID}{(removed.IsFullyRemoved ? " gone" : "")}"));
        CoreMessageManager.AddListener<InventoryItemChangedEvent>(changed =>
            _told.Add($"{Quantity(changed.PreviousItemState)}→{Quantity(changed.Item)} {changed.Item.defID}"));
    }

    /// <summary>
    /// Gives null for an item without a quantity, which an interpolated string prints as nothing.
    /// </summary>
    private static int? Quantity(Item item) => item.GetComponent<QuantityItemComponent>()?.value;

    [Fact]
    public void A_list_with_which_the_server_fails_once_comes_after_all()
    {
        Enter();
        void Store(string components) => OnServer(() =>
            Part<Store>().Run("UPDATE items SET components = ? WHERE type = ?", components, (int)ItemType.Furniture));
        // A lone brace is broken JSON, so the server can't read the furniture rows. Enter has to
        // come first, or the login would meet the damaged rows as well.
        Store("{");
        // The task is kept and not awaited yet, since it must still be pending when the rows
        // become readable again.
        var list = InventoryXtHandler.RequestItemsOfCategory(ItemType.Furniture);
        UntilError("has changed nothing");
        // An empty object is valid JSON. The request made before this point must now complete by
        // itself; the test doesn't ask a second time.
        Store("{}");
        Assert.NotEmpty(Await(list)!.Items);
        ForgetErrors();
    }

    [Fact]
    public void Numbers_of_the_purse_count_from_what_the_player_had()
    {
        EnterMain();
        UI_Window_AstralShop_v2.OpenWindow(false);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>().OrNull() is { IsOpen: true }, what: "a shop");
        var label = CoreWindowManager.GetWindow<UI_Window_AstralShop_v2>()!.SceneObject.FindBelow("Lockpicks")!.GetInChildren<UI_CurrencyDisplay>()!
            .Get<KxTextLabel>()!;
        // Waits for the starting number first, so that the later change is measured from a label
        // that has been filled.
        Until(() => label.Text == "10", what: "the lock picks");
        OnServer((player, _) => Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, Goods.Lockpicks, 1)]));
        // Waits for any other number instead of "11", so that a wrong one, such as 1 from taking
        // the added amount for the total, fails with a clear comparison and not with a timeout.
        Until(() => label.Text != "10", what: "another number");
        Assert.Equal("11", label.Text);
    }

    [Fact]
    public void Items_that_the_server_changes_are_merged_and_reported()
    {
        Enter();
        Assert.Equal((500, 3, 10), (Me.Likes, Me.StarFragments, Me.Lockpicks));
        Assert.Equal(["1929", "2757"], Me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>().Where(look => look.IsPrimaryLook)
            .Select(look => look.info.actorClassDefID).Order());
        var likes = Me.Inventory.GetItemByDefId("2327")!;
        Assert.Equal("Currency_Like", likes.Def!.defName);
        // Starts after the login, so nothing that Enter brought can appear in _told.
        Listen();

        OnServer((player, items) =>
        {
            var known = items.Find(player.Uuid, likes.Id)!;
            // The first record grows by 20 and causes two messages: the addition of 20, then the
            // change from 500 to 520.
            known.Components["Quantity"]!["quantity"] = 520;
            known.Components["PrimaryLook"] = new JsonObject();
            Tamsel.Server.Items.Tell(player, known);
            // This has the same definition but its own id. It must be reported as a new item with
            // 7 and not be merged into the 520.
            Tamsel.Server.Items.Tell(player, items.Add(player.Uuid, ItemType.Dye, "2327", Amount(7)));
        });
        Until(() => _told.Count == 3);
        Assert.Equal(["+20 2327", "500→520 2327", "+7 2327"], _told);
        // The known object is updated in place, so references that others hold to it stay valid.
        Assert.Same(likes, Me.Inventory.GetById(likes.Id));
        // Components that are added later are found too.
        Assert.Contains(likes.GetComponent<PrimaryLookItemComponent>()!, Me.Inventory.GetAllWithComponent<PrimaryLookItemComponent>());
        Assert.Equal(520, Me.Likes);

        _told.Clear();
        OnServer((player, items) =>
        {
            var known = items.Find(player.Uuid, likes.Id)!;
            // A quantity of zero counts as a full removal: "-520 2327 gone" is followed by "520→0
            // 2327". The explicit removal then adds "-1 2327 gone", while the id that the client
            // doesn't know adds none of the three lines.
            known.Components["Quantity"]!["quantity"] = 0;
            Tamsel.Server.Items.Tell(player, known);
            Tamsel.Server.Items.TellRemoved(player, likes.Id, "unknown");
        });
        Until(() => _told.Count == 3);
        Assert.Equal(["-520 2327 gone", "520→0 2327", "-1 2327 gone"], _told);
        Assert.Equal(0, Me.Inventory.GetAllOfType(ItemType.Currency).Count(item => item.defID == "2327"));
        // The likes are gone, which leaves 3 star fragments and 10 lock picks: 3 + 10 = 13.
        Assert.Equal(13, Me.Inventory.GetItemCount(ItemType.Currency));
    }

    [Fact]
    public void A_damaged_item_costs_only_itself()
    {
        Enter();
        // Both items travel in one Tell. The first has a word where a number belongs and can't be
        // read; the second must arrive all the same.
        OnServer((player, items) => Tamsel.Server.Items.Tell(player,
            items.Add(player.Uuid, ItemType.Charm, "8372", new JsonObject { ["Quantity"] = new JsonObject { ["quantity"] = "many" } }),
            items.Add(player.Uuid, ItemType.Charm, "14500",
                new JsonObject { ["Fashion"] = new JsonObject(), ["Quantity"] = new JsonObject { ["quantity"] = 2 } })));
        Until(() => Me.Inventory.GetAllOfType(ItemType.Charm).Count > 0);
        Assert.Equal("14500", Assert.Single(Me.Inventory.GetAllOfType(ItemType.Charm)).defID);
        ExpectError("damaged");
    }

    [Fact]
    public void New_things_are_unread_until_the_player_has_seen_them()
    {
        Enter();
        var helper = InventoryHelperManager.instance!;
        Assert.Empty(helper.UnreadItems);
        int wings = 0;
        CoreMessageManager.AddListener<WingsUnlockedMessage>(_ => wings++);
        var badge = new SceneObject("Badge").Add<UI_UnreadCount>();
        Frames();
        Assert.False(badge.SceneObject.ActiveSelf);
        badge.Setup([UI_UnreadCount.UnreadItemType.AllChest], 1);

        int looks = Me.Inventory.GetAllOfType(ItemType.AvatarLook).Count;
        OnServer((player, items) => Tamsel.Server.Items.Tell(player,
            items.Add(player.Uuid, ItemType.Dye, "8372", Amount(1)),
            items.Add(player.Uuid, ItemType.Dye, "14500", Amount(3)),
            items.Add(player.Uuid, ItemType.AvatarLook, "1929", [])));
        // The player already owns looks, so the test waits for their number to grow instead of for
        // any look.
        Until(() => Me.Inventory.GetAllOfType(ItemType.AvatarLook).Count > looks);
        Assert.Equal(["8372", "14500", "1929"], helper.UnreadItems.Select(item => item.defID));
        // A new avatar look must not be announced as unlocked wings.
        Assert.Equal(0, wings);
        badge.RemoveFromUnreadCount();
        Assert.True(badge.SceneObject.ActiveSelf);
        helper.UnreadItems[0].MarkAsRead();
        // Reading the first item takes it off the list, so index 0 now holds the stack of three,
        // "14500".
        var stack = helper.UnreadItems[0];
        stack.MarkAsRead();
        // The badge goes out although the look "1929" is still unread.
        Assert.False(badge.SceneObject.ActiveSelf);

        // More of a thing that the player has seen is no news.
        OnServer((player, items) =>
        {
            var known = items.Find(player.Uuid, stack.Id)!;
            known.Components["Quantity"]!["quantity"] = 5;
            Tamsel.Server.Items.Tell(player, known);
        });
        Until(() => Quantity(stack) == 5);
        Assert.Equal(["1929"], helper.UnreadItems.Select(item => item.defID));
    }
}
