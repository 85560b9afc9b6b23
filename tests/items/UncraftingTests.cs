/*
 * Checks taking items apart at two levels. Some tests send the request straight to the server
 * through TakeApart and compare item counts and likes with the starting state. The others drive
 * the shop window with clicks and keys: they wait until it is open and its stage exists, pick a
 * row with Choose and let game time run until the machine is done.
 */
namespace Tamsel.Items.Tests;

/// <summary>What the take-apart machine gives back, and what it leaves alone.</summary>
public class UncraftingTests : ItemsTest
{
    /// <summary>
    /// The expected numbers build on a player who starts with 3 Coral, 1 Hat, 1 Scarf and 500
    /// likes. Another starting inventory would change them.
    /// </summary>
    private const string Hat = "42160", Scarf = "42159", Wool = "50000", Coral = "42151", Glow = "50002";

    private static UI_Window_Shop_Uncrafting Window => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>()!;
    private static UI_LazyListItemDetailPanel_UncraftingShop Details =>
        Window.SceneObject.GetInChildren<UI_LazyListItemDetailPanel_UncraftingShop>()!;
    private static int Count(string defID) => Me.Inventory.GetItemCount(defID);
    private static Item Owned(string defID) => Me.Inventory.GetItemByDefId(defID)!;

    /// <summary>
    /// Goes past the window, so a refusal comes from the server's answer and not from a disabled
    /// button.
    /// </summary>
    private bool TakeApart(string itemId, int count)
    {
        InventoryXtHandler.RequestUncraftItem(itemId, count);
        return Await(CoreMessageManager.AwaitMessage<ItemUncraftResponse>(5000))!.Success;
    }

    [Fact]
    public void A_third_of_the_price_comes_back_and_the_creature_undresses()
    {
        Enter();
        Me.ActiveAvatarAppearance!.AddClothingItem(Owned(Scarf));
        Assert.True(TakeApart(Owned(Scarf).Id, 1));
        Assert.Equal((0, 3, 506), (Count(Scarf), Count(Wool), Me.Likes));
        Assert.Empty(Me.ActiveAvatarAppearance!.clothingItems);
        // Likes add up per piece: the scarf brought 6 (500 to 506), and two corals bring 12 each,
        // so 506 becomes 530 and one of three corals is left.
        Assert.True(TakeApart(Owned(Coral).Id, 2));
        Assert.Equal((1, 530), (Count(Coral), Me.Likes));
    }

    [Theory]
    [InlineData(Coral, 0)]
    [InlineData(Coral, -1)]
    [InlineData(Coral, 4)]
    [InlineData(Coral, int.MaxValue)]
    [InlineData(Hat, 2)]
    [InlineData("2327", 1)]
    [InlineData("42155", 1)]
    public void Odd_requests_are_refused_and_cost_nothing(string thing, int count)
    {
        Enter();
        // Read beforehand, since the owned amount differs between the cases. For Coral, 4 is just
        // one more than the player has.
        int before = Count(thing);
        Assert.False(TakeApart(Owned(thing).Id, count));
        Assert.False(TakeApart("nothing", 1));
        Assert.Equal((before, 500), (Count(thing), Me.Likes));
    }

    [Fact]
    public void Things_without_a_price_are_not_taken_apart()
    {
        Enter();
        // The server gives the item and the client hears of it later, so the test waits for the
        // count before it asks for the item's Id.
        OnServer((player, items) => Tamsel.Server.Items.Tell(player, items.Give(player.Uuid, ItemType.Dye, Glow, 1)));
        Until(() => Count(Glow) == 1);
        Assert.False(TakeApart(Owned(Glow).Id, 1));
        Assert.Equal(1, Count(Glow));
    }

    [Fact]
    public void Furniture_that_came_with_the_home_gives_nothing_back()
    {
        Enter();
        // Kept in a variable because its Id is still needed after the item has left the inventory.
        // The request succeeds, yet the likes stay at 500.
        var toadstool = Owned("52624");
        Assert.True(TakeApart(toadstool.Id, 1));
        Assert.Equal((null, 500), (Me.Inventory.GetItemById(toadstool.Id), Me.Likes));
    }

    [Fact]
    public void The_machine_takes_what_was_chosen_at_the_beginning()
    {
        EnterMain();
        UI_Window_Shop_Uncrafting.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>().OrNull() is { IsOpen: true } machine && machine.Stage.Exists());
        Run(0.5f);
        Choose(Coral);
        Details.ChosenQuantity = 50;
        // The setter limits the quantity to what is owned, so 50 becomes 3.
        Assert.Equal(3, Details.ChosenQuantity);
        Details.ChosenQuantity = 2;
        Press("TakeApartButton");
        Run(0.5f);
        Choose(Hat);
        Assert.False(Window.SceneObject.FindBelow("Quantity")!.Active);
        // The run is still going on. The corals are only taken at its end, and choosing the hat
        // meanwhile doesn't change what is in the machine: skipping takes 2 corals for 24 likes
        // and leaves the hat.
        Assert.Equal((3, 1), (Count(Coral), Count(Hat)));
        Press("SkipButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>().OrNull() is { IsOpen: true }, what: "the likes");
        Assert.Equal((1, 1, 524), (Count(Coral), Count(Hat), Me.Likes));
        Assert.Contains(CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>()!.SceneObject.GetAllInChildren<KxTextLabel>(),
            label => label.Text == "+ 24");
        UI_Window_MultiItemPopup.CloseWindow();

        // Players who leave before the end keep everything, and are told so.
        var told = new List<string>();
        CoreMessageManager.AddListener<NotificationSentMessage>(message => told.Add(message.notification.Text));
        Run(0.5f);
        Press("TakeApartButton");
        Run(0.5f);
        UI_Window_Shop_Uncrafting.CloseWindow();
        // Long enough for a run that went on without its window to show up in the counts.
        Run(7);
        Assert.Equal((1, 524), (Count(Hat), Me.Likes));
        Assert.Equal(["Not finished. Nothing was taken from you."], told);
    }

    [Theory]
    [InlineData(0.3f)]
    [InlineData(0.5f)]
    public void A_hasty_second_Enter_takes_nothing_else_apart(float later)
    {
        EnterMain();
        UI_Window_Shop_Uncrafting.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>().OrNull() is { IsOpen: true } machine && machine.Stage.Exists());
        Run(0.5f);
        Choose(Coral);
        Focus.SelectByKeys(Window.SceneObject.FindBelow("TakeApartButton")!);
        Press(Key.Enter);
        Until(() => CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>().OrNull() is { IsOpen: true }, 20, "the likes");
        Run(1);
        Press(Key.Enter);
        Run(later);
        Press(Key.Enter);
        // Leaves time for a second run to finish, which would bring the corals from 2 down to 1.
        Run(8);
        Assert.Equal(2, Count(Coral));
    }

    [Theory]
    [InlineData("NoButton", 1)]
    [InlineData("YesButton", 0)]
    public void What_the_creature_wears_is_only_taken_apart_after_a_question(string answer, int left)
    {
        EnterMain();
        Me.ActiveAvatarAppearance!.AddClothingItem(Owned(Scarf));
        UI_Window_Shop_Uncrafting.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>().OrNull() is { IsOpen: true } machine && machine.Stage.Exists());
        Run(0.5f);
        Choose(Scarf);
        Press("TakeApartButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        Press($"UI_Window_YesNoPopup/{answer}");
        Run(8);
        Assert.Equal(left, Count(Scarf));
    }

    private void Choose(string thing)
    {
        // Single fails the test if the item has no row or more than one.
        Window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>().Single(row => row.Data == Owned(thing)).Button!.Click();
        Run(0.5f);
    }

    /// <summary>On slow machines, the second click of a double click on "Skip" comes before the server's answer.</summary>
    [Fact]
    public void A_hasty_second_press_takes_nothing_more_apart()
    {
        EnterMain();
        UI_Window_Shop_Uncrafting.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>().OrNull() is { IsOpen: true } machine && machine.Stage.Exists());
        Run(0.5f);
        Choose(Coral);
        var list = Window.SceneObject.GetInChildren<UI_LazyItemList_UncraftingShop>()!;
        // The handlers are called directly, with no frame between them, so the second start comes
        // before the server's answer can be handled. Only one of the three corals may go.
        list.BtnClicked_CraftSelectedItem();
        Window.SceneObject.GetInChildren<UI_CraftAnimation>()!.BtnClicked_SkipAnimation();
        list.BtnClicked_CraftSelectedItem();
        Run(8);
        Assert.Equal(2, Count(Coral));
    }
}
