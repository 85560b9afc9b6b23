/*
 * Drives the inventory window and the 3D stage beside it the way a player does, with clicks, tabs,
 * filters and keys. Most tests begin with Open, act, let some time pass with Run or Until, and
 * compare the rows in Shown or the clothes of Creature with what is expected. Shown covers just
 * the active rows that hold data, sorted by their place on the screen, while the list's DataItems
 * also holds things that are scrolled out of sight. The stage is a scene of its own, so the last
 * tests check that it loads and unloads in step with the window.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Items.Tests;

public class InventoryWindowTests : ItemsTest
{
    /// <summary>
    /// Looks the window up anew at each use, so that no test keeps a window that has been closed.
    /// It may be used only while the window exists, because the "!" checks nothing at run time.
    /// </summary>
    private static UI_Window_Inventory Window => CoreWindowManager.GetWindow<UI_Window_Inventory>()!;

    /// <summary>What the list shows, row by row.</summary>
    private static List<Item> Shown => [.. Window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>()
        .Where(row => row.SceneObject.Active && row.Data is not null)
        .OrderByDescending(row => row.Transform.Position.Y).ThenBy(row => row.Transform.Position.X)
        .Select(static row => row.Data!)];

    /// <summary>
    /// Needs a definition with a localized name; without that component the call throws.
    /// </summary>
    private static string NameOf(Item item) => item.GetDefComponent<LocalizedNameDefComponent>()!.LocalizedNameUnstyled;

    /// <summary>The creature that is visible on the stage.</summary>
    private static ActorBase? Creature =>
        UI_Stage_3DItem.instance.OrNull()?.SpinTarget.SceneObject.GetAllInChildren<ActorBase>().Find(static actor => actor.IsOn);

    /// <summary>
    /// Waits until the window is really open and then lets half a second pass, so that tests start
    /// from a list that has come to rest.
    /// </summary>
    private void Open()
    {
        EnterMain();
        UI_Window_Inventory.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        Run(0.5f);
    }

    [Fact]
    public void Things_are_found_by_kind_name_and_order()
    {
        // The player has something that an author has removed from the content. The list leaves it out.
        OnServer(() =>
        {
            // Added before Open, while the player is not logged in yet, so the item comes with the
            // inventory and not as a later message.
            Part<Tamsel.Server.Items>().Add(Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid, ItemType.Clothing, "999999", []);
        });
        Open();
        ExpectErrors("Def not found for item defId='999999'");
        // Not all rows fit into the window.
        Item[] all = [.. Window.SceneObject.GetInChildren<UI_LazyItemList_ItemInventory>()!.DataItems];
        Assert.DoesNotContain(all, static item => item.defID == "999999");
        Assert.Contains(all, static item => item.defID == CraftableItemDefDefines.CURRENCY_LOCKPICK);
        Window.SetOrder(1);
        Run(0.5f);
        // A thing without a rarity counts as Common here. The check compares the list with its own
        // sorted copy, so things of equal rarity may stand in any order.
        Rarity[] rarities = [.. Shown.Select(static item => item.GetDefComponent<RarityDefComponent>()?.rarity ?? Rarity.Common)];
        Assert.Equal(rarities.OrderDescending(), rarities);

        Window.SetSearch("dye");
        Run(0.5f);
        AssertShown(item => NameOf(item).Contains("dye"));
        // The apostrophe of a text can be another one than that of the keyboard.
        Window.SetSearch("stargazer’s");
        Run(0.5f);
        AssertShown(static item => NameOf(item) == "Stargazer's glasses");
        // The search has to be emptied first, or it would go on narrowing the list together with
        // the filters.
        Window.SetSearch("");
        Window.AddFilter("Epic");
        Window.AddFilter("Worn on/Face");
        Run(0.5f);
        AssertShown(static item => NameOf(item) == "Stargazer's glasses");
        Window.RemoveFilter("Epic");
        Window.RemoveFilter("Worn on/Face");
        // Puts the scarf on directly, without the window, so that the filter for worn things has
        // exactly one match.
        Me.ActiveAvatarAppearance!.AddClothingItem(Me.Inventory.GetItemByDefId("42159")!);
        Window.AddFilter("Outfit/Wearing it");
        Run(0.5f);
        AssertShown(static item => item.defID == "42159");
        Window.RemoveFilter("Outfit/Wearing it");
        Press("TabFurniture");
        Run(0.5f);
        AssertShown(static item => item.ItemType == ItemType.Furniture);

        // Compares sets, so order doesn't matter here. The expected things must all fit into the
        // window, since Shown knows no others. The check for an empty set matters: a condition
        // that matches nothing would otherwise pass with an empty list.
        void AssertShown(Func<Item, bool> isExpected)
        {
            var expected = all.Where(isExpected).ToHashSet();
            Assert.NotEmpty(expected);
            Assert.Equal(expected, [.. Shown]);
        }
    }

    [Fact]
    public void Items_that_the_server_adds_or_removes_show_at_once()
    {
        Open();
        Press("TabDyes");
        Run(0.5f);
        // Keeps the id as text, because the item can't be looked up by its definition once it has
        // been removed.
        string gone = Me.Inventory.GetItemByDefId("42151")!.Id;
        OnServer((player, items) =>
        {
            // Remove changes only the server's records; the client learns of it through
            // TellRemoved.
            items.Remove(items.Find(player.Uuid, gone)!);
            Tamsel.Server.Items.TellRemoved(player, gone);
            Tamsel.Server.Items.Tell(player, items.Add(player.Uuid, ItemType.Dye, "42152", new JsonObject()));
        });
        // One dye leaves and another comes, so the number of rows alone would prove little. The
        // removed id has to be missing too.
        Until(() => Shown.Count == 4 && !Shown.Exists(item => item.Id == gone));
        Run(0.5f);

        // New items are marked until the player has looked at them.
        var row = Window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>()
            .Single(row => row.Data is { } item && InventoryHelperManager.instance!.ItemIsUnread(item));
        // A click on the row is what counts as having looked at the item.
        row.Button!.Click();
        Assert.False(InventoryHelperManager.instance!.ItemIsUnread(row.Data!));
    }

    [Fact]
    public void Keys_press_no_button_of_a_thing_that_is_gone()
    {
        Open();
        var hat = Me.Inventory.GetItemByDefId("42160")!;
        Window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>().Single(row => row.Data == hat).Button!.Click();
        Run(0.5f);
        // The focus is on the button before the hat disappears, which is the situation that the
        // test is about.
        Focus.SelectByKeys(Window.SceneObject.FindBelow("PutOnButton")!);
        OnServer((player, items) =>
        {
            items.Remove(items.Find(player.Uuid, hat.Id)!);
            Tamsel.Server.Items.TellRemoved(player, hat.Id);
        });
        Until(() => !Me.Inventory.Contains(hat.Id), what: "the loss");
        Run(0.5f);
        // The focus may have moved elsewhere or be empty. Either is right, as long as it has left
        // the button.
        Assert.NotEqual("PutOnButton", Focus.Selected.OrNull()?.Name);
        Press(Key.Enter);
        Run(0.5f);
        // If Enter had still reached the button, the hat would now be part of the draft.
        Assert.Empty(Window.CurrentActorInfoDraft!.clothingItems);
    }

    [Fact]
    public void Others_learn_what_a_player_would_trade()
    {
        Open();
        var item = Me.Inventory.GetItemByDefId("42151")!;
        Window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>().Single(row => row.Data == item).Button!.Click();
        Run(0.5f);
        Press("UI_Window_Inventory/TradeToggle");
        // The server's record is read right after this flag turns, so the client may not set it
        // before the server has stored the choice.
        Until(() => item.GetComponent<TradableItemComponent>()!.isInTradeList);
        OnServer((player, items) => Assert.True((bool)items.Find(player.Uuid, item.Id)!.Components["Tradable"]!["isInTradeList"]!));

        // A page of its own lists such things.
        Run(0.5f);
        Press("UI_Window_Inventory/TabTrades");
        Run(0.5f);
        // The item is still the selected one, so the button on this page takes it off the trade
        // list again.
        Press("UI_Window_Inventory/RemoveButton");
        Until(() => !item.GetComponent<TradableItemComponent>()!.isInTradeList);
    }

    [Fact]
    public void The_creature_on_the_stage_tries_clothing_on()
    {
        Open();
        // Clothes can be compared only once the creature has been built, and the stage may load
        // later than the window.
        Until(() => Creature.OrNull() is { BuildState: ActorBuildState.Built }, what: "the creature");
        // Buttons ignore a second click that comes at once.
        void Tap(string button)
        {
            Press(button);
            Run(0.5f);
        }
        // Keeps the order in which the clothes were put on, and the comparisons below rely on it.
        List<string> Worn() => [.. Creature!.Info!.clothingItems.Select(static worn => worn.clothingItemDefID)];
        Tap("TabClothing");
        // Single demands one visible row with this name, so a missing or doubled row fails here.
        void Select(string name) => Window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>()
            .Single(row => row.Data is { } item && NameOf(item) == name).Button!.Click();

        Select("Straw hat");
        // Selecting alone already shows the hat on the creature, before the button makes it stay.
        Assert.Equal(["42160"], Worn());
        // Only what is put on stays on.
        Tap("PutOnButton");
        Select("Knitted scarf");
        // The hat has been put on and the scarf is merely tried. That is why changing the tab
        // below leaves "42160" alone.
        Assert.Equal(["42160", "42159"], Worn());
        Tap("TabFurniture");
        Assert.Equal(["42160"], Worn());
        Tap("ItemCell");
        // Creature finds only an actor that is switched on, so it becomes empty when furniture
        // takes the stage.
        Until(() => !Creature.Exists(), what: "a thing in the creature's place");
        Tap("TabClothing");
        Select("Straw hat");
        // The hat has stayed on through the other tab, so there is something to take off.
        Tap("TakeOffButton");
        Assert.Empty(Worn());
        Assert.True(Creature.Exists());
    }

    [Fact]
    public void Bubbles_are_tried_on_and_seen_without_the_creature()
    {
        // The bubbles consist of particles: they have neither colours nor a mesh.
        const string bubbles = "50330";
        Open();
        Until(() => Creature.OrNull() is { BuildState: ActorBuildState.Built }, what: "the creature");
        // Give changes the server's records and returns what was given, and Tell passes that on to
        // the client.
        OnServer((player, _) =>
            Tamsel.Server.Items.Tell(player, [.. Part<Goods>().Give(player.Uuid, bubbles, 1)]));
        Until(() => Me.Inventory.GetItemByDefId(bubbles) is not null, what: "the bubbles");
        Press("TabClothing");
        Run(0.5f);
        Window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>().Single(row => row.Data?.defID == bubbles).Button!.Click();
        Assert.Equal(bubbles, Assert.Single(Creature!.Info!.clothingItems).clothingItemDefID);

        var stage = UI_Stage_3DItem.instance!;
        // Nothing awaits the despawning. The condition below polls for its result instead.
        stage.DespawnAvatar().FireAndForget();
        // Looks at where the effect is and not merely whether it exists: its centre must lie less
        // than 3 units from the stage's turning point.
        Until(() => stage.SpinTarget.SceneObject.GetAllInChildren<ParticleEffect>().Any(effect =>
            (effect.Bounds.Center - stage.SpinTarget.Position).Length() < 3), what: "the bubbles on the stage");
    }

    [Fact]
    public void The_stage_comes_and_goes_with_its_window()
    {
        Open();
        var stage = UI_Stage_3DItem.instance!;
        Press("TabFurniture");
        Run(0.5f);
        Press("ItemCell");
        // A mesh that reaches more than one unit above the stage shows that the furniture has been
        // loaded and placed.
        Until(() => stage.GetAllInChildren<MeshVisual>().Any(visual => visual.Bounds.Max.Y > stage.Transform.Position.Y + 1));
        UI_Window_Inventory.CloseWindow();
        Until(() => !UI_Stage_3DItem.instance.Exists());

        // Closes the window before its 3D stage has loaded.
        UI_Window_Inventory.OpenWindow();
        // Catches the window while it is opening. Waiting for IsOpen would be too late for this
        // case.
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpening: true });
        UI_Window_Inventory.CloseWindow();
        // Nothing is expected to happen, so there is no condition to wait for. Three seconds give
        // a late stage time to appear wrongly.
        Run(3);
        Assert.False(UI_Stage_3DItem.instance.Exists());
        // The scene itself must be gone too, not just the stage object in it.
        Assert.DoesNotContain(Scenes.Loaded, scene => scene.Name == "ItemStage");
    }

    [Fact]
    public void A_stage_that_is_still_loading_is_not_loaded_twice()
    {
        EnterMain();
        RoomManager.instance!.AddLevel(LevelDefDefines.UI_3DITEMSTAGE);
        // No frame is run between the two calls, so the second one comes while the first is still
        // loading.
        RoomManager.instance.AddLevel(LevelDefDefines.UI_3DITEMSTAGE);
        Until(static () => UI_Stage_3DItem.instance.Exists(), what: "the stage");
        // Until returns at the first stage. The extra second gives a second copy the time to show
        // up.
        Run(1);
        Assert.Single(Scenes.Loaded, static scene => scene.Name == "ItemStage");
    }

    [Fact]
    public void The_bag_opens_together_with_its_stage()
    {
        EnterMain();
        UI_Window_Inventory.OpenWindow();
        // Stops at the first moment when the bag is no longer held back, even if its animation is
        // still running. The stage must exist by then.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull()
            is { IsOpenOrOpening: true, OpenAnimationIsDelaying: false }, what: "the bag");
        Assert.True(UI_Stage_3DItem.instance.Exists());
    }
}
