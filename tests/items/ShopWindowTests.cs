/*
 * Plays a shop customer through mouse, key and pad input or direct calls to the windows, then
 * checks focus, inventory, Likes and popups. A test usually opens a shop with OpenDyes, Open or
 * OpenClothes, picks a thing with Choose, and goes on with Goods, Details and MakeButton. These
 * look up the open shop at each use, so it has to be open first. The server's answers come in
 * while frames run, so a wait with Until or Run stands between a purchase and the check of its
 * result. The price checks count on a player who starts with 500 Likes.
 */
namespace Tamsel.Items.Tests;

/// <summary>What players see and do in a shop.</summary>
public class ShopWindowTests : ItemsTest
{
    private const string Wool = "50000", Scarf = "42159", FirstOrder = "50020";

    private static UI_LazyListItemDetailPanel_CraftableItem_Shop Details =>
        Shop.SceneObject.GetInChildren<UI_LazyListItemDetailPanel_CraftableItem_Shop>()!;
    private static UI_LazyItemList_CraftableItemShop Goods => Shop.SceneObject.GetInChildren<UI_LazyItemList_CraftableItemShop>()!;
    /// <summary>
    /// FindBelow finds hidden objects too, so this still works while the kettle runs and the button
    /// is inactive.
    /// </summary>
    private static KxButton MakeButton => Shop.SceneObject.FindBelow("MakeButton")!.Get<KxButton>()!;
    /// <summary>
    /// Counts what the client knows. Things given on the server show up here after the player has
    /// been told of them, so tests wait for the number.
    /// </summary>
    private static int Count(string defID) => Me.Inventory.GetItemCount(defID);

    /// <summary>
    /// Asks for each window by its type name. OfType drops the shops that were never opened, Exists
    /// those that are gone, and First throws if none is left, so nothing built on this property may
    /// be read before a shop has appeared.
    /// </summary>
    private static UI_Window_Shop_CraftableItem Shop =>
        new[] { typeof(UI_Window_Shop_Ingredient), typeof(UI_Window_Shop_Dye), typeof(UI_Window_Shop_Clothing) }
            .Select(static window => CoreWindowManager.GetWindow(window.Name)).OfType<UI_Window_Shop_CraftableItem>()
            .First(static shop => shop.Exists());

    private void OpenDyes()
    {
        EnterMain();
        UI_Window_Shop_Dye.OpenWindow(ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(ShopDefDefines.DYE));
        // The window is checked first because Goods goes through Shop, which throws as long as
        // there is no shop. An open window without rows isn't enough: the goods may still be
        // missing.
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Dye>().OrNull() is { IsOpen: true } && Goods.ShownCount > 0);
        Run(0.5f);
    }

    private void Open(string shop)
    {
        EnterMain();
        UI_Window_Shop_Ingredient.OpenWindow(ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(shop));
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Ingredient>().OrNull() is { IsOpen: true } && Goods.ShownCount > 0);
        Run(0.5f);
    }

    /// <summary>
    /// Returns as soon as there are goods, without the extra half second of the other two. Tests
    /// that go on to touch rows run that time themselves.
    /// </summary>
    private void OpenClothes()
    {
        EnterMain();
        UI_Window_Shop_Clothing.OpenWindow(ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(ShopDefDefines.CLOTHIER));
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Clothing>().OrNull() is { IsOpen: true } && Goods.ShownCount > 0);
    }

    /// <summary>
    /// Scrolls until the thing has a row, then clicks it. A click on a thing that is already chosen
    /// puts it away again, so calling this twice with the same thing undoes the choice.
    /// </summary>
    private void Choose(string thing)
    {
        UI_LazyListItem_CraftableItem_Shop? Find() =>
            Shop.SceneObject.GetAllInChildren<UI_LazyListItem_CraftableItem_Shop>().Find(row => row.Data?.defID == thing);
        // Only the visible part of the list has rows.
        for (float position = 1; !Find().Exists() && position > -0.1f; position -= 0.1f)
        {
            // Goes from the top (1) to the bottom (0) in tenths. The loop's limit lies below 0
            // because repeated subtraction of 0.1f doesn't land exactly on 0, and the last step
            // must not be skipped. The short run lets the list fill its rows for the new position.
            Goods.ScrollRect!.VerticalPosition = position;
            Run(0.1f);
        }
        // If the whole list was searched in vain, Find gives null and the test fails here.
        Find()!.Button!.Click();
        Run(0.5f);
    }

    /// <summary>
    /// Joins all labels of the open error popup, so a caller can look for a phrase without knowing
    /// which label holds it. Null means that no such popup is open.
    /// </summary>
    private string? ErrorText() => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true } popup
        ? string.Join(' ', popup.SceneObject.GetAllInChildren<KxTextLabel>().Select(label => label.Text)) : null;

    /// <summary>
    /// Rows are reused while the list scrolls. A row with the focus may suddenly stand for another
    /// thing, and Enter would then act on something the player never picked, so the focus has to go
    /// when the data changes.
    /// </summary>
    [Fact]
    public void Keys_do_not_act_on_the_thing_that_has_taken_over_a_row()
    {
        OpenClothes();
        Run(0.5f);
        var row = Shop.SceneObject.GetAllInChildren<UI_LazyListItem_CraftableItem_Shop>()[0];
        var chosen = row.Data;
        Focus.SelectByKeys(row.Button!.SceneObject);
        Run(0.5f);
        for (float position = 1; row.Data == chosen; position -= 0.1f)
        {
            // Ends the loop with a failure if the list reaches its bottom and the row still shows
            // the same thing.
            Assert.InRange(position, 0, 1);
            Assert.Same(row.SceneObject, Focus.Selected);
            Goods.ScrollRect!.VerticalPosition = position;
            Run(0.1f);
        }
        Assert.Null(Focus.Selected);
    }

    [Fact]
    public void The_number_stays_within_its_bounds_and_decides_what_can_be_paid()
    {
        Open(ShopDefDefines.BASICINGREDIENTSHOP);
        Choose(Wool);
        // One less than 1 wraps around to 99, and one more than 99 leads back to 1. Wool costs 8
        // Likes, so 99 pieces would cost 792 and the button is off, while one piece can be paid
        // from 500.
        Press("LessButton");
        Assert.Equal((99, false), (Details.ChosenQuantity, MakeButton.Interactable));
        Press("MoreButton");
        Assert.Equal((1, true), (Details.ChosenQuantity, MakeButton.Interactable));
        // Players who want several pieces click quickly.
        for (int i = 0; i < 3; i++)
        {
            Assert.True(Hand.Press("MoreButton"));
            Run(0.1f);
        }
        Assert.Equal(4, Details.ChosenQuantity);
        // Numbers outside the range are pulled to its nearest end, and text that is no number
        // leaves the quantity alone. The order matters: "many" and "" keep the 62 typed before
        // them, and the last entry, too big for an int, comes after "0" and so finds a 1.
        foreach (var (typed, quantity) in new[] { ("250", 99), ("-3", 1), ("62", 62), ("many", 62), ("", 62), ("0", 1), ("99999999999", 1) })
        {
            Details.InputEnded_ChosenQuantity(typed);
            Assert.Equal(quantity, Details.ChosenQuantity);
        }
        // 62 pieces cost 496 of the 500 Likes, 63 would cost 504.
        Details.ChosenQuantity = 62;
        Assert.True(MakeButton.Interactable);
        Details.ChosenQuantity = 63;
        Assert.False(MakeButton.Interactable);
    }

    [Fact]
    public void Search_and_price_follow_what_is_typed()
    {
        Open(ShopDefDefines.BASICINGREDIENTSHOP);
        Press("SearchField/TextField");
        // Nobody sees the last space, and many people press Enter although the list is there already.
        Write("wool ");
        Until(static () => Goods.ShownCount == 1);
        Hand.Hold(Key.Enter);
        Frames(2);
        Hand.LetGo(Key.Enter);
        // The letter reaches the field only if Enter has not taken the focus away. The search is
        // now "wool x", which matches nothing.
        Write("x");
        Until(static () => Goods.ShownCount == 0);

        // Removes the x and the space, so that plain "wool" is left.
        Write("\b\b");
        Until(static () => Goods.ShownCount == 1);
        Choose(Wool);
        Press("Quantity/Number");
        Write("63");
        // The click has marked the old number, so "63" replaces it instead of being added to it.
        // That would cost 504 Likes. Without its last digit it is 6, for 48 Likes.
        Assert.Equal((63, false), (Details.ChosenQuantity, MakeButton.Interactable));
        Write("\b");
        Assert.Equal((6, true), (Details.ChosenQuantity, MakeButton.Interactable));
        Hand.Hold(Key.Enter);
        Frames(2);
        Hand.LetGo(Key.Enter);
        // Enter confirms the 6 and the next digit starts a new number. Without that, the field
        // would read 64.
        Write("4");
        Assert.Equal(4, Details.ChosenQuantity);
        // Arrow keys lead from the number to the button.
        foreach (var key in new[] { Key.Enter, Key.RightArrow, Key.RightArrow })
        {
            Hand.Hold(key);
            Frames(2);
            Hand.LetGo(key);
        }
        Assert.Same(MakeButton.SceneObject, Focus.Selected);

        // Types one letter per frame. Backspace is held for a frame and then let go, so that two
        // in a row count as two presses. Letting go after an ordinary letter does no harm.
        static void Write(string text)
        {
            foreach (char letter in text)
            {
                if (letter == '\b')
                    Hand.Hold(Key.Backspace);
                else
                    Hand.Type($"{letter}");
                Frames();
                Hand.LetGo(Key.Backspace);
            }
            Frames();
        }
    }

    [Fact]
    public void A_second_click_buys_nothing()
    {
        Open(ShopDefDefines.BASICINGREDIENTSHOP);
        Choose(Wool);
        // Both calls come in the same frame, before any answer can arrive. The first one has to
        // lock the button by itself.
        Goods.BtnClicked_CraftSelectedItem();
        Goods.BtnClicked_CraftSelectedItem();
        Assert.False(MakeButton.Interactable);
        Until(() => MakeButton.Interactable, what: "the answer");
        Run(0.5f);
        // One piece for 8 Likes: 500 - 8 = 492. The half second before this leaves time for a
        // second purchase to show up, if there was one.
        Assert.Equal((1, 492), (Count(Wool), Me.Likes));
        // The lock must also open again after the answer.
        Goods.BtnClicked_CraftSelectedItem();
        Until(() => Count(Wool) == 2, what: "more wool");
    }

    [Fact]
    public void Whoever_buys_by_keys_can_go_on_buying()
    {
        Open(ShopDefDefines.BASICINGREDIENTSHOP);
        Choose(Wool);
        Focus.SelectByKeys(MakeButton.SceneObject);
        // The second press falls into the time in which the first purchase has no answer yet. The
        // count of 1 further down shows that it bought nothing.
        for (int hasty = 0; hasty < 2; hasty++)
        {
            Hand.Hold(Key.Enter);
            Frames(3);
            Hand.LetGo(Key.Enter);
            Frames(3);
        }
        // Before the popup has opened, the shop still has the keys.
        Until(static () => CoreWindowManager.GetFocusedWindow() is UI_Window_ItemPopup, what: "the new wool");
        Press("UI_Window_ItemPopup/ButtonA");
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        Assert.Same(MakeButton.SceneObject, Focus.Selected);
        // This Enter comes right after the popup has closed, as from somebody who presses once too
        // often. It must not buy a second piece, although the button has the focus again.
        Hand.Hold(Key.Enter);
        Frames(3);
        Hand.LetGo(Key.Enter);
        Run(0.5f);
        Assert.Equal(1, Count(Wool));

        // The shop's answer may come when a message is already open.
        Details.IsWaiting = true;
        Frames();
        UI_Window_OkPopup.OpenWindow(inMessage: "Hello");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
        // The waiting ends while the message has the keys. The shop may not take the focus at this
        // moment, but has to have it at the button once the message is closed.
        Details.IsWaiting = false;
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());
        Assert.Same(MakeButton.SceneObject, Focus.Selected);
    }

    /// <summary>
    /// South picks a thing and moves on to the button, East goes back to the row. A second South
    /// too soon after the first is taken for a double press and ignored.
    /// </summary>
    [Fact]
    public void A_gamepad_leads_from_a_thing_to_its_price_and_back_and_buys_nothing_by_a_double_press()
    {
        ConnectGamepad();
        Open(ShopDefDefines.BASICINGREDIENTSHOP);
        var row = Shop.SceneObject.GetAllInChildren<UI_LazyListItem_CraftableItem_Shop>().Find(static row => row.Data?.defID == Wool)!;
        Focus.SelectByKeys(row.SceneObject);
        Run(1);
        foreach (bool isFirst in new[] { true, false })
        {
            Tap(PadButton.South);
            Assert.Equal((Wool, MakeButton.SceneObject), (Goods.CurrentlySelectedData?.defID, Focus.Selected));
            Run(0.3f);
            Tap(PadButton.South);
            // The second press came about 0.3 seconds after the first. A full second later there
            // are still 500 Likes, so no purchase was on its way.
            Run(1);
            Assert.Equal((500, true), (Me.Likes, Shop.IsOpen));
            Tap(PadButton.East);
            // Going back moves the focus but keeps the choice. The second round shows that South
            // on a thing already chosen leads to the button again and doesn't put it away, as a
            // click would.
            Assert.Equal((Wool, row.SceneObject), (Goods.CurrentlySelectedData?.defID, Focus.Selected));
            Run(1);
        }
        // A click still puts the thing away.
        Assert.True(Hand.Press(row.SceneObject));
        Run(1);
        Assert.Null(Goods.CurrentlySelectedData);
        Focus.SelectByKeys(row.SceneObject);
        Tap(PadButton.South);
        Run(1);
        // After a whole second the same press counts as meant, and buys.
        Tap(PadButton.South);
        Until(static () => Count(Wool) == 1, what: "the wool");
        Until(static () => CoreWindowManager.GetFocusedWindow() is UI_Window_ItemPopup);
        Run(1);
        Tap(PadButton.South);
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        // The first East leads from the button to the list and leaves the shop open, the second
        // one closes it.
        foreach (bool isOpen in new[] { true, false })
        {
            Run(1);
            Tap(PadButton.East);
            Run(1);
            Assert.Equal(isOpen, CoreWindowManager.GetWindow<UI_Window_Shop_Ingredient>().Exists());
        }

        // Holds the button for two frames and leaves two more after letting go, so that each tap
        // is seen as a press of its own.
        static void Tap(PadButton button)
        {
            Hand.Hold(button);
            Frames(2);
            Hand.LetGo(button);
            Frames(2);
        }
    }

    [Fact]
    public void Keys_stay_at_a_thing_that_the_player_cannot_pay()
    {
        OpenClothes();
        Run(0.5f);
        // The comparison with false skips rows without data or without a price, for which the
        // expression is null.
        var row = Shop.SceneObject.GetAllInChildren<UI_LazyListItem_CraftableItem_Shop>()
            .Find(static row => row.Data?.GetComponent<PurchaseableDefComponent>()?.UserHasCraftingRequirements() == false)!;
        Focus.SelectByKeys(row.SceneObject);
        // The second Enter must neither put the thing away nor move on to the button, which is of
        // no use without the means to pay.
        for (int i = 0; i < 2; i++)
        {
            Run(1);
            Press(Key.Enter);
            Assert.Equal((row.Data, row.SceneObject), (Goods.CurrentlySelectedData, Focus.Selected));
        }
    }

    [Fact]
    public void The_back_button_leads_from_a_price_to_the_list_even_if_its_thing_was_scrolled_away()
    {
        OpenClothes();
        Run(0.5f);
        Focus.SelectByKeys(Shop.SceneObject.GetAllInChildren<UI_LazyListItem_CraftableItem_Shop>()
            .Find(static row => row.Data?.GetComponent<PurchaseableDefComponent>()?.UserHasCraftingRequirements() == true)!.SceneObject);
        Press(Key.Enter);
        Assert.Same(MakeButton.SceneObject, Focus.Selected);
        // At the bottom of the list the chosen thing has no row any more, though it is still
        // chosen. Escape therefore can't return to its row and has to find another one.
        Goods.ScrollRect!.VerticalPosition = 0;
        Run(0.5f);
        Assert.False(Goods.CurrentlySelectedItem.Exists());
        Press(Key.Escape);
        Assert.Equal((true, true), (Shop.IsOpen, Focus.Selected.OrNull()?.Get<UI_LazyListItem_CraftableItem_Shop>().Exists()));
    }

    /// <summary>
    /// An order can be filled once, so a second request for it must bring a refusal and a new list,
    /// without disturbing what the player has chosen since.
    /// </summary>
    [Fact]
    public void A_filled_order_leaves_the_list_and_a_late_one_is_refused()
    {
        Open(ShopDefDefines.BLACKMARKET);
        Choose(FirstOrder);
        Assert.False(Shop.SceneObject.FindBelow("LessButton")!.Active);
        // The player has meanwhile filled this order in a second program. This window doesn't know it yet.
        ShopManager.Instance.BuyItem(FirstOrder, ShopDefDefines.BLACKMARKET, 1).FireAndForget();
        // The window asks for the same order after the request above, so the server has already
        // filled it when this one is handled.
        Goods.BtnClicked_CraftSelectedItem();
        string next = Goods.DataItems.First(static order => order.defID != FirstOrder).defID;
        Choose(next);
        Until(() => ErrorText()?.Contains("no longer on offer") == true, what: "the refusal");
        Until(() => !Goods.DataItems.Exists(order => order.defID == FirstOrder), what: "a shorter list");
        Assert.Equal(next, Goods.CurrentlySelectedData?.defID);
        // Filling the order brought 12 Likes, and did so once: 500 + 12.
        Assert.Equal(512, Me.Likes);
    }

    /// <summary>The player gets a body part for each species, but has bought one pair of wings.</summary>
    [Fact]
    public void Bought_wings_are_shown_as_they_were_offered()
    {
        const string gale = "28745", leafWings = "58270", myCreature = "41983";
        EnterMain();
        // The full name is needed because Goods alone means the list property of this class.
        OnServer(() => Part<Tamsel.Server.Goods>().Give(Me.UUID, Tamsel.Server.Goods.Likes, 4000));
        UI_Window_Shop_SkyMerchant_Clothing.OpenWindow(ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(gale));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Shop_SkyMerchant_Clothing>().OrNull() is { IsOpen: true });
        // Wings are not in the bag, so the shop says where they are.
        Assert.Contains(CoreWindowManager.GetWindow<UI_Window_Shop_SkyMerchant_Clothing>()!.SceneObject.GetAllInChildren<KxTextLabel>(),
            static label => label.Text.Contains(LocalizationChartData.GetString(myCreature)));
        CoreWindowManager.GetWindow<UI_Window_Shop_SkyMerchant_Clothing>()!.OnItemCraftInitiated(BaseDef.GetDef(leafWings)!, 1);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, what: "the new wings");
        string[] texts = [.. CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.SceneObject.GetAllInChildren<KxTextLabel>()
            .Select(static label => label.Text)];
        // A count such as " x2" would give away the parts for the other species, though one pair
        // was bought.
        Assert.Contains(texts, static text => text.Contains("Leaf wings") && !text.Contains(" x"));
        Assert.Contains("They grew on a tree that wanted to see more.", texts);
    }

    [Fact]
    public void A_lucky_purchase_shows_both_things()
    {
        OpenDyes();
        // Plays a lucky answer without any purchase. The response names the things by id alone, so
        // the player is told of the things themselves first.
        OnServer((player, items) =>
        {
            var (moss, glow) = (items.Give(player.Uuid, ItemType.Dye, "50001", 3), items.Give(player.Uuid, ItemType.Dye, "50002", 1));
            Tamsel.Server.Items.Tell(player, moss, glow);
            player.Send(XtCmd.ShopBuyItem, new BuyItemResponse([moss.Id], 3) { RareItemIds = [glow.Id], RareItemCount = 1 });
        });
        var sparks = Objects.Find("DyeStage")!.FindBelow("Sparks")!;
        Until(() => sparks.Active, what: "the sparks");
        Run(0.5f);
        var bubble = Shop.SceneObject.FindBelow("Bubble")!.Get<AlphaGroup>()!;
        // The order of events is sparks and bubble first, popup later. While the sparks fly the
        // popup must not exist yet, and when it opens they must be gone.
        Assert.Equal(1, bubble.Alpha);
        Assert.Null(CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>());
        Until(() => CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>().OrNull() is { IsOpen: true }, what: "the popup");
        Assert.False(sparks.Active);
        string[] texts = [.. CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>()!.SceneObject.GetAllInChildren<KxTextLabel>()
            .Select(label => label.Text)];
        Assert.Contains("Moss dye x3", texts);
        Assert.Contains(texts, text => text.Contains("Glow dye"));
        CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>()!.BtnClicked_Ok();
        Until(() => bubble.Alpha == 0, what: "silence");
    }

    [Fact]
    public void The_kettle_shows_the_dye_and_makes_what_was_chosen_at_the_beginning()
    {
        OpenDyes();
        var liquid = Objects.Find("DyeStage")!.FindBelow("Liquid")!;
        Assert.False(liquid.Active);
        Choose("42151");
        Assert.True(liquid.Active);
        Assert.Equal(BaseDef.GetDefComponent<ColorDefComponent>("42151")!.color.Color, liquid.Get<MeshVisual>()!.Material!.Color);
        // The kettle runs for a while before anything is bought. After three seconds there are
        // still 3 coral dyes and 500 Likes, and a change of choice in this time must not change
        // what is made.
        Press("MakeButton");
        Run(3);
        Choose("42152");
        Assert.Equal((3, 500), (Count("42151"), Me.Likes));
        Until(() => Count("42151") == 4, what: "the coral dye");
        // One coral dye was paid with 40 Likes, and the dye chosen later is still at its old
        // count.
        Assert.Equal((1, 460), (Count("42152"), Me.Likes));
    }

    [Fact]
    public void Keys_stay_at_the_button_that_has_started_the_kettle()
    {
        OpenDyes();
        Choose("42151");
        Focus.SelectByKeys(MakeButton.SceneObject);
        Press(Key.Enter);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }, what: "the dye");
        Run(1);
        Press(Key.Enter);
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        Assert.Same(MakeButton.SceneObject, Focus.Selected);
    }

    /// <summary>
    /// The mouse holds the button, which makes its sound, while Enter starts the kettle and hides
    /// it. A hidden button may miss the release of the mouse, so the sound has to end in another
    /// way.
    /// </summary>
    [Fact]
    public void A_held_button_falls_silent_when_a_key_starts_the_kettle()
    {
        OpenDyes();
        Choose("42151");
        Assert.True(Hand.PointAt("MakeButton"));
        Frames();
        Hand.Hold(MouseButton.Left);
        Until(IsHeard, what: "the sound of the button");
        Focus.SelectByKeys(MakeButton.SceneObject);
        Press(Key.Enter);
        Assert.False(MakeButton.SceneObject.Active);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
        Assert.False(IsHeard());

        // False if the event isn't playing, and also if there is nothing that plays sounds.
        static bool IsHeard() => Details.Get<TamselAudioBehaviour>()?.GetInfo("event:/Machines/Craft") is not null;
    }

    [Fact]
    public void The_creature_tries_clothes_on_and_keeps_its_own()
    {
        EnterMain();
        UI_Window_Shop_Clothing.OpenWindow(ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(ShopDefDefines.CLOTHIER));
        // Waits for the stage too, because Worn reads the look that is edited there.
        Until(() => UI_Stage_Avatar.EditedLook is not null && Goods.ShownCount > 0 && Shop.IsOpen);
        // Kept as text, not as a reference: a change to the player's real look would otherwise
        // change both sides of the comparison at the end.
        string own = FieldJson.Write(Me.ActiveAvatarAppearance!);
        string[] Worn() => [.. UI_Stage_Avatar.EditedLook!.clothingItems.Select(worn => worn.ClothingDefComponent!.defID)];
        string[] before = Worn();
        Run(0.5f);
        Choose(Scarf);
        Assert.Contains(Scarf, Worn());
        Choose("42160");
        // Clothes from the creature's own look are left out. What counts is that the scarf tried
        // on before has made room for the next thing.
        Assert.DoesNotContain(Scarf, Worn().Except(before));
        Assert.Contains("42160", Worn());
        // Choosing the same thing again puts it away, and the creature wears what it wore before.
        Choose("42160");
        Assert.Equal(before, Worn());
        Assert.Equal(own, FieldJson.Write(Me.ActiveAvatarAppearance!));
        Press("CloseButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Shop_Clothing>().Exists() && !UI_Stage_Avatar.instance.Exists());
    }

    [Fact]
    public void Filters_ask_what_the_player_owns()
    {
        OpenClothes();
        int all = Goods.ShownCount;
        string canMake = LocalizationChartData.GetString(LocalizationDefDefines.FILTER_CANMAKE);
        Goods.AddFilter(canMake);
        int possible = Goods.ShownCount;
        // The filter must hide something and leave something, or the counts below would prove
        // nothing.
        Assert.InRange(possible, 1, all - 1);
        // With this wool the scarf can be made. It has to join the filtered list by itself,
        // without the filter being set again.
        OnServer((player, items) => Tamsel.Server.Items.Tell(player, items.Give(player.Uuid, ItemType.Ingredient, Wool, 10)));
        Until(() => Goods.ShownCount == possible + 1, what: "the scarf");
        Goods.RemoveFilter(canMake);
        Goods.AddFilter(LocalizationChartData.GetString(LocalizationDefDefines.FILTER_NOTOWNED));
        // The player has four of them.
        Assert.Equal(all - 4, Goods.ShownCount);
    }

    [Fact]
    public void What_was_chosen_stays_chosen_after_a_purchase_while_it_matches_the_filters()
    {
        // It is near the top of the list in every season.
        const string Bedroll = "50326";
        OpenClothes();
        // Gives 90 of everything that any offer costs, so that the bedroll can still be made after
        // two were bought and keeps matching the filter.
        string[] costs = [.. Goods.DataItems.SelectMany(static offer => offer.GetComponent<PurchaseableDefComponent>()!.Cost)
            .Select(static cost => cost.itemDefID).Distinct()];
        OnServer((player, _) =>
        {
            foreach (string cost in costs)
                Tamsel.Server.Items.Tell(player, [.. Part<Tamsel.Server.Goods>().Give(player.Uuid, cost, 90)]);
        });
        Until(() => Array.TrueForAll(costs, static cost => Count(cost) >= 90), what: "the material");
        Goods.AddFilter(LocalizationChartData.GetString(LocalizationDefDefines.FILTER_CANMAKE));
        Run(0.5f);
        Choose(Bedroll);
        Details.ChosenQuantity = 2;
        // Scrolls the bedroll's row away. The choice and the quantity then have to survive the
        // purchase through the data alone.
        Goods.ScrollRect!.VerticalPosition = 0;
        Run(0.5f);
        Assert.Null(Goods.CurrentlySelectedItem);
        int before = Count(Bedroll);
        Press("MakeButton");
        Until(() => Count(Bedroll) == before + 2, what: "the bedrolls");
        Until(() => MakeButton.Interactable, what: "the details");
        Assert.Equal((Bedroll, 2), (Goods.CurrentlySelectedData?.defID, Details.ChosenQuantity));
    }

    /// <summary>
    /// Enter closes the popup and the focus returns to the button. A second Enter shortly after
    /// that was still meant for the popup, so it must not buy, while one after a pause does.
    /// </summary>
    [Theory]
    [InlineData(0.3f)]
    [InlineData(0.5f)]
    public void A_hasty_second_Enter_buys_no_more_after_a_lucky_purchase(float later)
    {
        BuyLuckyScarf();
        int owned = Count(Scarf);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>().OrNull() is { IsOpen: true }, what: "the popup");
        Run(1);
        Press(Key.Enter);
        Run(later);
        Press(Key.Enter);
        Run(2);
        Assert.Equal((owned, MakeButton.SceneObject), (Count(Scarf), Focus.Selected));
        // Whoever wants more presses it again.
        Press(Key.Enter);
        Until(() => Count(Scarf) == owned + 1, what: "another scarf");
    }

    [Fact]
    public void A_lucky_purchase_is_shown_before_the_next_one_and_also_outside_the_shop()
    {
        BuyLuckyScarf();
        Run(1);
        // The scarf is in the bag but its popup is still to come, so the button stays locked.
        // Closing the shop in between must not lose the popup.
        Assert.False(MakeButton.Interactable);
        Press("CloseButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SecretCraftingItemPopup>().OrNull() is { IsOpen: true }, what: "the popup");
    }

    /// <summary>
    /// Buys one scarf with certain luck and returns once it is in the bag. The popup may open
    /// later, so callers wait for it themselves.
    /// </summary>
    private void BuyLuckyScarf()
    {
        OpenClothes();
        OnServer((player, _) =>
        {
            // Things is cast to the dictionary behind it in order to replace one entry. Everything
            // about the scarf but its chance stays as it was.
            var things = (Dictionary<string, Tamsel.Server.ThingKindFacts>)Part<Tamsel.Server.WorldFacts>().Things;
            things[Scarf] = things[Scarf] with { Luck = things[Scarf].Luck! with { Chance = 100 } };
            Tamsel.Server.Items.Tell(player, [.. Part<Tamsel.Server.Goods>().Give(player.Uuid, Wool, 90)]);
        });
        Until(static () => Count(Wool) >= 90, what: "the wool");
        Run(0.5f);
        Choose(Scarf);
        int before = Count(Scarf);
        Focus.SelectByKeys(MakeButton.SceneObject);
        Press(Key.Enter);
        Until(() => Count(Scarf) == before + 1, what: "the scarf");
    }

    [Fact]
    public void Filters_find_wings_by_the_rarity_on_their_badge()
    {
        const string leafWings = "58270", paperWings = "58271", lanternWings = "58272";
        OpenClothes();
        // Replaces the goods with three wings, two of which must remain under the filter.
        Goods.Setup([leafWings, paperWings, lanternWings]);
        Goods.AddFilter(LocalizationChartData.GetString(LocalizationDefDefines.RARITY_RARE));
        Assert.Equal(2, Goods.ShownCount);
    }
}
