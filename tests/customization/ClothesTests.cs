/*
 * Plays through the clothes page of the creature window and compares several copies of one look:
 * the one being edited, the rows of the list, the player's own saved look and the one that the
 * server stores. A typical test enters the main scene, opens the window, taps buttons and closes
 * it, and then checks which copies have changed. Actions passed to OnServer change items there,
 * and the client hears of them later, so the tests wait with Until before they look. Edits reach
 * the saved copies when the page changes or the window closes.
 */
using Tamsel.Server;

namespace Tamsel.Customization.Tests;

public class ClothesTests : ItemsTest
{
    private const string Window = nameof(UI_Window_CreatureCustomization);
    /// <summary>
    /// These are def IDs, which name a kind of clothing. A player can own many items of one kind,
    /// and each has its own Id.
    /// </summary>
    private const string Scarf = "42159", Hat = "42160", Glasses = "42161", Socks = "42169";

    /// <summary>
    /// There is no edited look until the stage has loaded, so this is valid after Open.
    /// </summary>
    private static ActorInfo Edited => UI_Stage_Avatar.EditedLook!;
    /// <summary>
    /// The order is the order of putting on, and the assertions rely on it.
    /// </summary>
    private static string[] Worn => [.. Edited.clothingItems.Select(static worn => worn.clothingItemDefID)];
    /// <summary>
    /// Single fails unless exactly one clothes list is on, so the clothes page has to be showing.
    /// </summary>
    private static UI_LazyItemList_ClothingInfo List => Objects.All<UI_LazyItemList_ClothingInfo>().Single(static list => list.IsOn);

    /// <summary>
    /// The result is null when the player has no such piece, in spite of the type.
    /// </summary>
    private static Item Owned(string defId) => Me.Inventory.GetItemByDefId(defId)!;

    /// <summary>
    /// Finds a piece only while its row exists. Rows out of view are not there, so a long list has
    /// to be scrolled first.
    /// </summary>
    private static UI_LazyListItem_ClothingInfo Row(string defId) =>
        List.SceneObject.GetAllInChildren<UI_LazyListItem_ClothingInfo>().Single(row => row.Data?.item.defID == defId);

    /// <summary>
    /// Sorts the rows as the player reads them, from top to bottom and then from left to right. Y
    /// grows upwards, hence the minus. Pieces out of view are missing here.
    /// </summary>
    private static string[] Shown => [.. List.SceneObject.GetAllInChildren<UI_LazyListItem_ClothingInfo>()
        .OrderBy(static row => -row.Rect.Position.Y).ThenBy(static row => row.Rect.Position.X).Select(static row => row.Data!.item.defID!)];

    private void Open()
    {
        UI_Window_CreatureCustomization.OpenWindow();
        // The look and the window become ready independently, and a tap before both are there
        // would find no page.
        Until(() => UI_Stage_Avatar.EditedLook is not null && UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true },
            what: "the creature");
        Run(0.5f);
        Tap("ClothesTab");
    }

    /// <summary>Presses a button and waits, because buttons ignore a second click that follows too soon.</summary>
    private void Tap(string name)
    {
        Press($"{Window}/{name}");
        Run(0.5f);
    }

    private void Close(string button)
    {
        Tap(button);
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        // A closed window doesn't mean a finished save. Stored would still return the old look if
        // it were read before the server's answer.
        Until(() => !Me.ActiveAvatarLookItem!.IsUnsaved, what: "the server's word");
    }

    /// <summary>
    /// Takes the item away on the server and tells the player. The Id comes from the client's
    /// inventory, so the client must still have the piece, and callers wait until it is gone there.
    /// </summary>
    private void Sell(string defId) => OnServer((player, items) =>
    {
        var sold = items.Find(player.Uuid, Owned(defId).Id)!;
        items.Remove(sold);
        Tamsel.Server.Items.TellRemoved(player, sold.Id);
    });

    /// <summary>What the server tells other players about the creature.</summary>
    private ActorInfo Stored()
    {
        string look = "";
        // The look travels as text and is read into a new object, so the result shares nothing
        // with the client's copies. It is a snapshot; waiting for a change means calling this
        // again.
        OnServer((player, _) => look = player.Look!.ToJsonString());
        return FieldJson.Read<ActorInfo>(look);
    }

    [Fact]
    public void Clothes_are_put_on_with_a_click_and_stay_on()
    {
        // The player has something that an author has removed from the content. The list leaves it out.
        OnServer(() =>
        {
            // This comes before entering, so the unknown piece is already among the first items
            // that the client loads.
            Part<Tamsel.Server.Items>().Add(Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid, ItemType.Clothing, "999999", []);
        });
        EnterMain();
        Open();
        ExpectErrors("Def not found for item defId='999999'");
        Assert.All(Shown, static defId => Assert.NotNull(defId));
        Tap("Clothing_StrawHat");
        Tap("Clothing_Scarf");
        Assert.Equal([Hat, Scarf], Worn);
        // The same click takes a piece off again. So does the button below it.
        Tap("Clothing_StrawHat");
        Assert.Equal([Scarf], Worn);
        // The button acts on the piece that was chosen last, the hat. It is added at the end, so
        // the order is now scarf, hat.
        Tap("WearButton");
        Assert.Equal([Scarf, Hat], Worn);
        // Until the window closes, the clothes exist only in the edited look.
        Assert.Empty(Me.ActiveAvatarAppearance!.clothingItems);
        Close("DoneButton");
        Assert.Equal([Scarf, Hat], Stored().clothingItems.Select(static worn => worn.clothingItemDefID));
    }

    [Fact]
    public void Cancelling_drops_clothes_and_shape_together()
    {
        EnterMain();
        string before = Me.ActiveAvatarAppearance!.BodyColor1HSV.Color.ToHex();
        Open();
        Tap("Clothing_StrawHat");
        // Changing the page saves the look, so the server has to hear of the old one again.
        Tap("BodyTab");
        Edited.BodyColor1HSV = new HSVColor(0.6f, 0.5f, 0.5f);
        Tap("ClothesTab");
        // Without this wait the test could pass although the server had never heard of the hat,
        // and nothing would prove that the old look was sent again.
        Until(() => Stored().clothingItems.Count == 1, what: "the hat on the server");
        Tap("CancelButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true }, what: "the question");
        // This cancels the question, not the changes: the window stays open with the hat on. The
        // second time the changes are discarded.
        Press($"{nameof(UI_Window_ApplyCreatureChanges)}/CancelButton");
        Run(0.5f);
        Assert.Equal([Hat], Worn);
        Tap("CancelButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true }, what: "the question again");
        Press($"{nameof(UI_Window_ApplyCreatureChanges)}/DiscardButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        // The server and the client's own copy get the old look back at different times, so each
        // has its own wait.
        Until(() => Stored().clothingItems.Count == 0, what: "the old look on the server");
        Until(() => Me.ActiveAvatarAppearance!.clothingItems.Count == 0, what: "the old clothes");
        Assert.Equal(before, Me.ActiveAvatarAppearance!.BodyColor1HSV.Color.ToHex());

        // Nothing has changed now, so nobody is asked.
        Open();
        // Close never answers a question. If one appeared, the window would stay open and the wait
        // in Close would fail.
        Close("CancelButton");
    }

    [Fact]
    public void Cancelling_also_drops_what_was_saved_under_a_name()
    {
        EnterMain();
        Open();
        Tap("Clothing_StrawHat");
        // Calls the handler instead of pressing a button. The names window is then closed again
        // without a name, and the hat must still count as a change that can be discarded.
        UI_Window_CreatureCustomization.Current!.BtnClicked_SaveLook();
        Until(() => CoreWindowManager.GetWindow<UI_Window_SaveAvatarLook>().OrNull() is { IsOpen: true }, what: "the names");
        UI_Window_SaveAvatarLook.CloseWindow();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_SaveAvatarLook>().Exists(), what: "the closed names");
        Tap("CancelButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true }, what: "the question");
        Press($"{nameof(UI_Window_ApplyCreatureChanges)}/DiscardButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        Assert.Empty(Me.ActiveAvatarAppearance!.clothingItems);
    }

    [Fact]
    public void Cancelling_brings_the_first_creature_back()
    {
        EnterMain();
        Open();
        // Remembers the first creature's class, because the edited look belongs to another
        // creature after the next taps.
        string fox = Edited.actorClassDefID;
        Tap("CreaturesTab");
        Tap("CreatureCell");
        Until(() => UI_Stage_Avatar.EditedLook is { } look && look.actorClassDefID != fox, what: "the cat");
        Tap("ClothesTab");
        Tap("Clothing_StrawHat");
        Tap("CancelButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true }, what: "the question");
        Press($"{nameof(UI_Window_ApplyCreatureChanges)}/DiscardButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        Assert.Equal((fox, fox), (Me.ActiveAvatarAppearance!.actorClassDefID, Stored().actorClassDefID));
        // The hat was put on the second creature. Going back to the first must not leave it in the
        // other look.
        var looks = Me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>().Where(static look => look.IsPrimaryLook);
        Assert.All(looks, static look => Assert.Empty(look.info.clothingItems));
    }

    [Fact]
    public void Others_see_the_new_colors_of_clothes_that_were_dyed_for_another_creature()
    {
        EnterMain();
        // Picks the main look of a creature that isn't active, so its clothes are saved without
        // the window.
        var cat = Me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>()
            .First(static look => look.IsPrimaryLook && look != Me.ActiveAvatarLookItem);
        cat.info.AddClothingItem(Owned(Scarf));
        Assert.True(Await(cat.SaveAndApply()));
        OnServer((player, items) =>
        {
            var scarf = items.Find(player.Uuid, Owned(Scarf).Id)!;
            // A JSON node can have one parent only, so the second colour has to be cloned before
            // it can be stored as the first as well.
            scarf.Components["Colorable"]!["color1HSV"] = scarf.Components["Colorable"]!["color2HSV"]!.DeepClone();
            items.Save(scarf);
            // Save changes the server's item, and Tell lets the player's client know. The wait
            // below depends on the message.
            Tamsel.Server.Items.Tell(player, scarf);
        });
        var colors = Owned(Scarf).GetComponent<ColorableItemComponent>()!;
        // Equal colours are the sign that the dye has arrived. The look was saved before that,
        // with the old colour.
        Until(() => colors.color1HSV == colors.color2HSV, what: "the dyed scarf");
        Open();
        // The list shows the cat in its new colours.
        Tap("CreaturesTab");
        Tap("CreatureCell");
        Until(() => Me.ActiveAvatarLookItem == cat, what: "the cat");
        Close("DoneButton");
        var worn = Assert.Single(Stored().clothingItems);
        // The stored look must carry the new colour although nobody touched the scarf in the
        // window.
        Assert.Equal(worn.ClothingColor2HSV, worn.ClothingColor1HSV);
    }

    [Fact]
    public void Colors_are_free_to_try_but_only_dyes_stay()
    {
        EnterMain();
        // The colour before any dye. Further down it tells when the dye has arrived, which works
        // because the scarf's two colours differ.
        var own = Owned(Scarf).GetComponent<ColorableItemComponent>()!.color1HSV;
        Open();
        Tap("Clothing_Scarf");
        var details = Objects.All<UI_LazyListItemDetailPanel_ClothingInfo>().Single(static panel => panel.IsOn);
        var hint = details.SceneObject.FindBelow("Trying")!;
        Assert.False(hint.Active);
        Tap("Details/First");
        var tried = new HSVColor(0.5f, 0.8f, 0.9f);
        details.ClothingColor1 = tried;
        Assert.True(hint.Active);
        Assert.Equal(tried, Edited.clothingItems[0].ClothingColor1HSV);
        // Trying changes the edited look but not the item, since the player hasn't paid with a
        // dye.
        Assert.Equal(own, Owned(Scarf).GetComponent<ColorableItemComponent>()!.color1HSV);

        // When a lost connection returns, the server sends all items again.
        var refresh = LoginHelper.RefreshItems();
        Until(() => refresh.IsCompleted, what: "all items");
        // Fresh items bring the scarf's own colour along. It must not replace the tried one,
        // neither on the creature nor in the row.
        Assert.Equal((tried, tried), (Edited.clothingItems[0].ClothingColor1HSV, Row(Scarf).Data!.color1HSV));

        // A dye that the server confirms shows at once, on the creature as in the list.
        OnServer((player, items) =>
        {
            var scarf = items.Find(player.Uuid, Owned(Scarf).Id)!;
            scarf.Components["Colorable"]!["color1HSV"] = scarf.Components["Colorable"]!["color2HSV"]!.DeepClone();
            items.Save(scarf);
            Tamsel.Server.Items.Tell(player, scarf);
        });
        Until(() => Owned(Scarf).GetComponent<ColorableItemComponent>()!.color1HSV != own, what: "the dyed scarf");
        string dyed = Owned(Scarf).GetComponent<ColorableItemComponent>()!.color1HSV.Color.ToHex();
        Run(0.5f);
        // A real dye wins over a tried colour. Both places show it, and the hint about trying
        // disappears.
        Assert.Equal(dyed, Edited.clothingItems[0].ClothingColor1HSV.Color.ToHex());
        Assert.Equal(dyed, Row(Scarf).Data!.color1HSV.Color.ToHex());
        Assert.False(hint.Active);
        // Tries once more right before closing, so that Done has something to drop. The dyed
        // colour has to remain in both saved copies.
        details.ClothingColor1 = tried;
        Close("DoneButton");
        Assert.Equal(dyed, Me.ActiveAvatarAppearance!.clothingItems[0].ClothingColor1HSV.Color.ToHex());
        Assert.Equal(dyed, Stored().clothingItems[0].ClothingColor1HSV.Color.ToHex());
    }

    [Fact]
    public void A_piece_that_the_player_loses_comes_off_at_once()
    {
        EnterMain();
        Open();
        Tap("Clothing_StrawHat");
        // The player gets another one and sells it again.
        int Count() => Owned(Hat).GetComponent<QuantityItemComponent>()?.value ?? 1;
        // The first round gives a second hat and the next one takes it away. The player still has
        // one after that, so it must stay on the creature.
        foreach (int change in new[] { 1, -1 })
        {
            int before = Count();
            OnServer((player, items) => Tamsel.Server.Items.Tell(player, items.Give(player.Uuid, ItemType.Clothing, Hat, change)));
            Until(() => Count() == before + change, what: "the other hat");
        }
        Run(0.5f);
        Assert.Equal([Hat], Worn);
        // Now the last hat goes, and the creature has to lose it without a click.
        Sell(Hat);
        Until(() => Worn.Length == 0, what: "the bare head");
        Run(0.5f);
        Assert.DoesNotContain(Hat, Shown);
        Close("DoneButton");
        Assert.Empty(Stored().clothingItems);
    }

    [Fact]
    public void A_saved_look_comes_without_the_pieces_that_were_sold_since()
    {
        EnterMain();
        Open();
        Tap("Clothing_StrawHat");
        Tap("Clothing_Scarf");
        var look = Me.ActiveAvatarLookItem!;
        // Puts the worn hat and scarf into the look that is saved next, since edits don't reach it
        // by themselves at this point.
        Edited.CopyOver(look.info);
        // A look fits into an empty slot of the same creature class that isn't a main look.
        var place = Me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>()
            .First(place => place is { IsPrimaryLook: false, IsEmpty: true } && place.ActorClassDefID == Edited.actorClassDefID);
        Assert.True(Await(look.SaveLookToSlot(place, "For 100 % sun")));
        // Takes everything off, so that clothes on the creature later can only come from the saved
        // look.
        Tap("ClearButton");
        // The hat is sold while it exists in the saved look but not on the creature.
        Sell(Hat);
        Until(() => Me.Inventory.GetItemByDefId(Hat) is null, what: "the sale");

        Tap("LooksTab");
        Tap("LookCell");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        // Enter keeps what the player has shaped.
        Assert.Equal("NoButton", Focus.Selected.OrNull()?.Name);
        Press($"{nameof(UI_Window_YesNoPopup)}/YesButton");
        Until(() => Worn.Length > 0, what: "the saved look");
        // The saved look names both pieces, but loading it leaves out the one that the player no
        // longer owns.
        Assert.Equal([Scarf], Worn);
        Close("DoneButton");
        Assert.Equal([Scarf], Stored().clothingItems.Select(static worn => worn.clothingItemDefID));
    }

    [Fact]
    public void A_wardrobe_with_300_pieces_shows_only_what_is_in_view()
    {
        EnterMain();
        OnServer((player, items) =>
        {
            for (int i = 0; i < 300; i++)
                Tamsel.Server.Items.Tell(player, items.Add(player.Uuid, ItemType.Clothing, Scarf, Amount(1)));
        });
        // More than 300, because the player had clothes before.
        Until(() => Me.Inventory.GetAllOfType(ItemType.Clothing).Count() > 300, what: "the scarves");
        Open();
        Run(0.5f);
        int Rows() => List.SceneObject.GetAllInChildren<UI_LazyListItem_ClothingInfo>().Count;
        // Over 300 pieces need at most 40 rows. A list that made a row for each piece would fail
        // here.
        Assert.InRange(Rows(), 9, 40);
        List.ScrollRect!.ScrollToBottom();
        Run(0.5f);
        // The lower limit is smaller, since the last line needn't be full.
        Assert.InRange(Rows(), 3, 40);
        // The socks come last in the list, so their button exists only after scrolling to the end.
        Tap("Clothing_Socks");
        Assert.Equal([Socks], Worn);
    }

    [Fact]
    public void Details_and_tried_colors_stay_while_clothes_come_and_go_out_of_view()
    {
        EnterMain();
        OnServer((player, items) =>
        {
            // The hats stand behind the scarf in the list and push it out of view when the list is
            // scrolled down.
            for (int i = 0; i < 60; i++)
                Tamsel.Server.Items.Tell(player, items.Add(player.Uuid, ItemType.Clothing, Hat, Amount(1)));
        });
        Until(() => Me.Inventory.GetAllOfType(ItemType.Clothing).Count() > 60, what: "the hats");
        Open();
        Tap("Clothing_Scarf");
        var details = Objects.All<UI_LazyListItemDetailPanel_ClothingInfo>().Single(static panel => panel.IsOn);
        details.ClothingColor1 = new HSVColor(0.5f, 0.8f, 0.9f);
        // The choice is kept as data. The row that showed it disappears below, so
        // CurrentlySelectedItem becomes null while this object has to stay the same.
        var chosen = List.CurrentlySelectedData;
        List.ScrollRect!.ScrollToBottom();
        Run(0.5f);
        Assert.Null(List.CurrentlySelectedItem);
        // One piece goes and another comes while the chosen row is out of view. The list has to
        // take in both without losing the choice or the tried colour.
        Sell(Glasses);
        OnServer((player, items) => Tamsel.Server.Items.Tell(player, items.Add(player.Uuid, ItemType.Clothing, "50309", Amount(1))));
        Until(() => Me.Inventory.GetItemByDefId("50309") is not null, what: "the bow tie");
        List.ScrollRect.ScrollToTop();
        Run(0.5f);
        Assert.Contains("50309", Shown);
        Assert.DoesNotContain(Glasses, Shown);
        Assert.True(details.IsOn);
        Assert.Equal((chosen, new HSVColor(0.5f, 0.8f, 0.9f)), (List.CurrentlySelectedData, details.ClothingColor1));
        Assert.Equal([Scarf], Worn);
    }

    [Fact]
    public void Clothes_stay_on_while_the_body_changes()
    {
        EnterMain();
        Open();
        Tap("Clothing_StrawHat");
        var creature = UI_Stage_Avatar.instance!.CurrentLook!.actor!;
        // The cuff hangs on the ears themselves, so it has to move to the new ones.
        Edited.AddClothingItem(ColorableItemComponent.CreateFromDef(CraftableItemChartData.GetDefsWithComponent<ActorClothingDefComponent>()
            .Single(static piece => piece.defName == "Clothing_EarCuff").def).item);
        // Leaves out pieces whose model isn't loaded or no longer exists, so the length tells how
        // many are really there.
        SceneObject[] Models() =>
            [.. creature.AttachedClothingItems.Select(static piece => piece.instanceObject.OrNull()).OfType<SceneObject>()];
        Until(() => Models().Length == 2, what: "the hat and the cuff");
        // Keeps the model objects themselves. Loading the same clothes again would make other
        // objects and fail the comparisons below.
        var worn = Models();

        string before = Edited.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.EARS)!.bodyPartDefID;
        // Looks for other ears of the same creature class; ears with the same ID would change
        // nothing.
        Edited.SetBodyPart(CraftableItemChartData.GetDefsWithComponent<ActorBodyPartDefComponent>().First(part => part.defID != before
            && part.actorClassDef.DefID == Edited.actorClassDefID && part.bodyPartNodeDefID == ActorBodyPartNodeDefDefines.EARS));
        SceneObject? Ears() => creature.AttachedBodyParts
            .Single(static part => part.bodyPartNode.defID == ActorBodyPartNodeDefDefines.EARS).instanceObject;
        var old = Ears();
        Until(() =>
        {
            // The assertion stands inside the condition, so it runs at each check. Clothes that
            // vanish for a moment and come back are noticed too.
            Assert.Equal(worn, Models());
            // The old ears must be gone and the look must have finished its refresh. Either one
            // alone could be true too early.
            return !old.Exists() && !Edited.IsRefreshingDirty;
        }, what: "the new ears");
        Run(0.5f);
        Assert.Equal(worn, Models());
        Assert.All(worn, static model => Assert.True(model.Active));
    }

    [Fact]
    public void A_piece_without_a_place_on_the_body_stays_off()
    {
        EnterMain();
        Open();
        // The def is shared by all hats, so the wrong joint name would stay for other tests if the
        // finally block didn't put the old one back.
        var place = Owned(Hat).GetDefComponent<ActorClothingDefComponent>()!.AttachNodeDefComponent!;
        string joint = place.jointName;
        place.jointName = "no joint";
        try
        {
            Tap("Clothing_StrawHat");
            var details = Objects.All<UI_LazyListItemDetailPanel_ClothingInfo>().Single(static panel => panel.IsOn);
            // The click chooses the hat and explains why it doesn't fit, but doesn't put it on.
            // The button below refuses as well.
            Assert.True(details.SceneObject.FindBelow("Misfit")!.Active);
            Tap("WearButton");
            Assert.Empty(Worn);
        }
        finally
        {
            place.jointName = joint;
        }
        // With the joint back, the same button works, so nothing but the missing place kept the
        // hat off.
        Tap("WearButton");
        Assert.Equal([Hat], Worn);
    }

    [Fact]
    public void The_list_is_searched_and_sorted()
    {
        EnterMain();
        Open();
        Assert.Equal([Scarf, Glasses, Hat, Socks], Shown);
        Tap("Clothing_Scarf");
        // The word for worn pieces has to be complete, in any case of letters: "equip" finds
        // nothing. An empty search brings the whole list back in its first order.
        foreach (var (search, expected) in new (string, string[])[]
            { ("EQUIPPED", [Scarf]), ("equip", []), ("hat", [Hat]), ("", [Scarf, Glasses, Hat, Socks]) })
        {
            List.SetSearch(search);
            Run(0.5f);
            Assert.Equal(expected, Shown);
        }
        List.SetOrder(1);
        Run(0.5f);
        Assert.Equal([Glasses, Socks, Hat, Scarf], Shown);
        // A filter is named by the word that the player sees, so it is looked up in the current
        // language.
        string worn = LocalizationChartData.GetString(LocalizationDefDefines.FILTER_EQUIPPED);
        List.AddFilter(worn);
        Run(0.5f);
        Assert.Equal([Scarf], Shown);
    }

    [Fact]
    public void The_shop_takes_the_place_of_the_window_and_gives_it_back()
    {
        EnterMain();
        Open();
        Tap("Clothing_StrawHat");
        float height = PlayerCamera.instance!.CachedCamera!.Transform.Position.Y;
        Tap("ShopButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Clothing>().OrNull() is { IsOpen: true }, what: "the shop");
        var window = UI_Window_CreatureCustomization.Current!;
        // The window isn't closed but hidden, so it still holds the edited look while the shop is
        // open.
        Assert.False(window.canvas!.Enabled);
        OnServer((player, items) =>
        {
            // Dyes the hat and gives a bow tie behind the hidden window. One message carries both
            // items.
            var hat = items.Find(player.Uuid, Owned(Hat).Id)!;
            hat.Components["Colorable"]!["color1HSV"] = hat.Components["Colorable"]!["color2HSV"]!.DeepClone();
            items.Save(hat);
            Tamsel.Server.Items.Tell(player, hat, items.Give(player.Uuid, ItemType.Clothing, "50309", 1));
        });
        Until(() => Me.Inventory.GetItemByDefId("50309") is not null, what: "the bow tie");
        Run(0.5f);
        Press($"{nameof(UI_Window_Shop_Clothing)}/CloseButton");
        Until(() => window.canvas!.Enabled, what: "the window");
        // Two frames are too few for a camera flight to end, so a wrong start would still show in
        // the height.
        Frames(2);
        // The camera doesn't fly from one stage to the other.
        Assert.Equal(height, PlayerCamera.instance!.CachedCamera!.Transform.Position.Y, 1f);
        // The window shows again before the shop has gone and the creature has loaded. A missing
        // loading blocker counts as an invisible one.
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Shop_Clothing>().Exists() && UI_Stage_Avatar.EditedLook is not null
            && UI_LoadingBlocker.instance.OrNull()?.IsVisible != true, what: "the creature again");
        Assert.True(window.canvas.Enabled);
        Run(0.5f);
        // The hat was dyed meanwhile.
        Assert.Equal(Edited.clothingItems[0].ClothingColor2HSV, Edited.clothingItems[0].ClothingColor1HSV);
        Close("DoneButton");
        // The dye from the time in the shop must reach the server's look too, not just the edited
        // one.
        Assert.Equal(Stored().clothingItems[0].ClothingColor2HSV, Stored().clothingItems[0].ClothingColor1HSV);

        Open();
        Tap("Clothing_BowTie");
        Assert.Equal([Hat, "50309"], Worn);
        Close("DoneButton");
        // After the last close the stage is unloaded and the HUD is visible again. A visit to the
        // shop must leave neither behind.
        Assert.Null(Scenes.Find("AvatarStage"));
        Assert.False(HideHUDCommand.Hidden);
    }

    /// <summary>The server ends the connection of players who send too many decals.</summary>
    [Fact]
    public void A_creature_with_too_many_decals_can_still_be_saved_after_leaving()
    {
        EnterMain();
        Open();
        // 31 decals are more than the game accepts without asking, so Apply leads to a second
        // question.
        for (int i = 0; i < 31; i++)
            Edited.AddDecal(CraftableItemChartData.GetDefWithDefID("40462")!);
        Tap("CancelButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true }, what: "the question");
        Press($"{nameof(UI_Window_ApplyCreatureChanges)}/ApplyButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question about too many decals");
        Press($"{nameof(UI_Window_YesNoPopup)}/YesButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        // Another save gets its answer only while the connection lives, so this shows that the
        // server hasn't ended it.
        Assert.True(Await(Me.ActiveAvatarLookItem!.SaveAndApply()));
    }

    /// <summary>Changing the page has saved the look already, so closing saves nothing more.</summary>
    [Fact]
    public void Keeping_the_changes_keeps_no_colors_that_were_only_tried()
    {
        EnterMain();
        string own = Owned(Scarf).GetComponent<ColorableItemComponent>()!.color1HSV.Color.ToHex();
        Open();
        Tap("Clothing_Scarf");
        Objects.All<UI_LazyListItemDetailPanel_ClothingInfo>().Single(static panel => panel.IsOn).ClothingColor1 = new HSVColor(0.5f, 0.8f, 0.9f);
        Tap("BodyTab");
        // Waits until the scarf is stored and nothing is unsaved. From here on closing finds no
        // open change, and the tried colour must already have been kept out of the save.
        Until(() => Stored().clothingItems.Count == 1 && !Me.ActiveAvatarLookItem!.IsUnsaved, what: "the saved scarf");
        Tap("CancelButton");
        // The question still comes, because the look differs from the one at opening even though
        // it is saved.
        Until(() => CoreWindowManager.GetWindow<UI_Window_ApplyCreatureChanges>().OrNull() is { IsOpen: true }, what: "the question");
        Press($"{nameof(UI_Window_ApplyCreatureChanges)}/ApplyButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        Assert.Equal(own, Me.ActiveAvatarAppearance!.clothingItems[0].ClothingColor1HSV.Color.ToHex());
    }
}
