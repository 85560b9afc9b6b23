/*
 * Dyes clothes through the editor and the bag as a player would, and also sends dye requests
 * straight to the server. The window tests press buttons, then poll with Until, because colours,
 * quantities and pictures change only some time after a press. The helpers look up the windows and
 * items anew on each use, so a test may close and reopen the editor between calls. Areas are
 * counted from 0 in code, while the buttons are named from Color1.
 */
using Tamsel.Server;

namespace Tamsel.Items.Tests;

public class DyeTests : ItemsTest
{
    private const string Hat = "42160", Scarf = "42159", Coral = "42151", Leaf = "42153";

    private static Item Owned(string defID) => Me.Inventory.GetItemByDefId(defID)!;
    private static UI_Window_EditItem Editor => CoreWindowManager.GetWindow<UI_Window_EditItem>()!;
    private static ColorableItemComponent Colors => Owned(Scarf).GetComponent<ColorableItemComponent>()!;
    private static HSVColor ColorOf(string dye) => BaseDef.GetDefComponent<ColorDefComponent>(dye)!.color;
    /// <summary>
    /// This is the panel's own count, which already leaves out dyes placed on areas but not yet
    /// paid for. It can therefore be lower than the item's quantity.
    /// </summary>
    private static int Left(string dye) => Editor.SceneObject.GetInChildren<UI_EditItemPanel_Dyes>()!.GetAvailableDyeCount(Owned(dye));
    private static HSVColor? Target(int area) => Editor.SceneObject.GetAllInChildren<UI_ColorChannelTab>()[area].TargetColor;

    /// <summary>
    /// Needs an open bag whose current tab lists the item, since Single throws when no row or more
    /// than one matches.
    /// </summary>
    private static Texture? PictureOf(string defID) =>
        CoreWindowManager.GetWindow<UI_Window_Inventory>()!.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>()
            .Single(row => row.Data == Owned(defID)).SceneObject.GetInChildren<UI_ItemImage>()!.iconImage.Texture;

    private static void Choose(string dye) =>
        Editor.SceneObject.GetAllInChildren<UI_LazyListItem_EditItemDye>().Single(row => row.Data == Owned(dye)).Button!.Click();

    /// <summary>
    /// Returns only when both the window and the 3D stage are there, with a second more to settle.
    /// </summary>
    private void Edit()
    {
        UI_Window_EditItem.OpenWindow(Owned(Scarf));
        Until(() => CoreWindowManager.GetWindow<UI_Window_EditItem>().OrNull() is { IsOpen: true } && UI_Stage_3DItem.instance.Exists());
        Run(1);
    }

    [Fact]
    public void Areas_get_new_colors_once_the_player_agrees()
    {
        EnterMain();
        // Kept for two later checks: saying no must leave this colour, and undyeing must bring it
        // back.
        var own = Colors.GetColor(1);
        Edit();
        // The first area is selected when the editor opens, so this coral goes there and the next
        // one goes to the second area. Of three corals one is left.
        Choose(Coral);
        Press("Color2");
        Run(0.3f);
        Choose(Coral);
        Assert.Equal(1, Left(Coral));
        // Selecting an area again doesn't change its dye.
        Press("Color1");
        Run(0.3f);
        Assert.Equal((ColorOf(Coral), ColorOf(Coral)), (Target(0), Target(1)));
        // Leaf takes the place of coral on the first area, which frees one coral: 1 + 1 = 2. One
        // of twelve leaves is used, so 11 remain.
        Choose(Leaf);
        Assert.Equal((2, 11), (Left(Coral), Left(Leaf)));

        Press("ApplyButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_DyeConfirmation>().OrNull() is { IsOpen: true });
        Press("NoButton");
        Run(0.5f);
        // The answer was no, so the item still has its old colour although the editor shows the
        // chosen ones.
        Assert.Equal(own, Colors.GetColor(1));
        Press("ApplyButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_DyeConfirmation>().OrNull() is { IsOpen: true });
        Press("YesButton");
        // The condition also asserts on each poll. Of twelve leaves one is placed, so the label
        // must read 11 both before and after the server takes it; subtracting the placed one from
        // the reduced quantity would show 10.
        Until(() =>
        {
            // The dyes are subtracted only once while the window closes.
            if (CoreWindowManager.GetWindow<UI_Window_EditItem>().Exists())
                Assert.All(Editor.SceneObject.GetAllInChildren<UI_LazyListItem_EditItemDye>().Where(static row => row.Data == Owned(Leaf)),
                    static row => Assert.Equal("11", row.SceneObject.FindBelow("Number")!.Get<KxTextLabel>()!.Text));
            return Colors.GetColor(0).Equals(ColorOf(Leaf)) && Colors.GetColor(1).Equals(ColorOf(Coral));
        }, what: "new colours");
        // Awaited apart from the colours, so the test does not depend on both changes arriving
        // together.
        Until(() => Owned(Coral).GetComponent<QuantityItemComponent>()!.value == 2
            && Owned(Leaf).GetComponent<QuantityItemComponent>()!.value == 11, what: "fewer dyes");

        // Going back to the scarf's original colour is free.
        Until(() => !CoreWindowManager.GetWindow<UI_Window_EditItem>().Exists() && !UI_Stage_3DItem.instance.Exists());
        // The old window and stage had to be gone first, or the wait inside Edit could be met by
        // the ones still closing.
        Edit();
        Press("Color2/UndyeButton");
        Run(0.5f);
        Press("ApplyButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_DyeConfirmation>().OrNull() is { IsOpen: true });
        Press("YesButton");
        Until(() => Colors.GetColor(1).Equals(own), what: "the old colour");
        Assert.Equal(2, Owned(Coral).GetComponent<QuantityItemComponent>()!.value);
    }

    [Fact]
    public void The_bag_shows_new_colors_and_says_when_dyeing_has_failed()
    {
        EnterMain();
        UI_Window_Inventory.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        // Gives the first piece worn by the creature on the stage, or null while there is no
        // creature or it has no info yet.
        ActorInfoClothingItem? Shown() => UI_Stage_3DItem.instance!.SpinTarget.SceneObject.GetInChildren<ActorBase>()
            .OrNull()?.Info?.clothingItems.FirstOrDefault();
        Press("TabClothing");
        Run(0.5f);
        CoreWindowManager.GetWindow<UI_Window_Inventory>()!.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>()
            .Single(row => row.Data == Owned(Scarf)).Button!.Click();
        Until(() => Shown() is not null, what: "the scarf on the creature");
        // Goes from the bag to the confirmed dye, but does not wait for the outcome. Callers do
        // that, because one dye succeeds and the other fails.
        void Dye(string dye)
        {
            Press("DyeButton");
            Until(() => CoreWindowManager.GetWindow<UI_Window_EditItem>().OrNull() is { IsOpen: true });
            Run(0.5f);
            Choose(dye);
            Press("ApplyButton");
            Run(0.5f);
            Press("YesButton");
        }
        // Remembered so that the new picture can be told from the old one, which may stay in the
        // row for a while.
        var first = PictureOf(Scarf);
        Dye(Leaf);
        Until(() => !CoreWindowManager.GetWindow<UI_Window_EditItem>().Exists());
        // Asserted without a wait: the stage must wear the new colour as soon as the editor is
        // gone, even if the item itself gets it later.
        Assert.Equal(ColorOf(Leaf), Shown()!.ClothingColor1HSV);
        Until(() => Colors.GetColor(0).Equals(ColorOf(Leaf)), what: "new colours");
        Until(() => PictureOf(Scarf) is RenderTarget now && now != first, what: "a picture of the dyed scarf");
        Assert.Equal(ColorOf(Leaf), Shown()!.ClothingColor1HSV);

        // The dye is gone, but the client does not know it yet.
        OnServer((player, items) => items.Remove(items.Find(player.Uuid, Owned(Coral).Id)!));
        // The client still lists the coral, so it can be chosen and sent, and it is the server
        // that turns it down.
        Dye(Coral);
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true }, what: "the message");
        // The creature must be back in leaf, the last colour that was really applied, and not keep
        // the coral that was tried on.
        Assert.Equal(ColorOf(Leaf), Shown()!.ClothingColor1HSV);
    }

    [Fact]
    public void The_creature_on_the_stage_can_go_and_come_while_clothes_are_dyed()
    {
        EnterMain();
        var cover = new SceneObject("Cover", UI_CanvasRoot.instance!.PopupCanvas.SceneObject, rect: true).Add<AlphaGroup>();
        new SceneObject("Blocker").Add<UI_LoadingBlocker>(blocker => blocker.mainCanvasGroup = cover);
        UI_Window_Inventory.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        // Null means that no creature with info is on the stage, which the waits below tell apart
        // from a creature that wears something.
        List<ActorInfoClothingItem>? Worn() =>
            UI_Stage_3DItem.instance!.SpinTarget.SceneObject.GetInChildren<ActorBase>().OrNull()?.Info?.clothingItems;
        void Tap(string button)
        {
            Press(button);
            Run(0.5f);
        }
        Tap("TabClothing");
        // The order matters: the scarf is picked last, so the dye button below opens the editor
        // for it and not for the hat.
        foreach (string piece in new[] { Hat, Scarf })
        {
            CoreWindowManager.GetWindow<UI_Window_Inventory>()!.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>()
                .Single(row => row.Data == Owned(piece)).Button!.Click();
            Until(() => Worn() is { Count: > 0 }, what: "the piece on the creature");
            Tap("PutOnButton");
        }
        Tap("DyeButton");
        Until(() => Editor.IsOpen);
        // Turning the preview off and on makes the creature come back, and it must wear both
        // pieces, not only the one being dyed.
        Editor.ToggleBtnClicked_ShowAvatarPreview(false);
        Run(0.5f);
        Editor.ToggleBtnClicked_ShowAvatarPreview(true);
        Until(() => Worn() is { Count: 2 }, what: "the creature in all that was put on");

        // With the preview off there is no creature in the editor when the dye is applied, so the
        // bag has to bring it back while the answer is on its way.
        Editor.ToggleBtnClicked_ShowAvatarPreview(false);
        Choose(Leaf);
        Tap("ApplyButton");
        // The server answers while the bag still builds the creature.
        Press("YesButton");
        Until(() => Colors.GetColor(0).Equals(ColorOf(Leaf)) && Worn() is not null, what: "the creature and the new colours");
        Run(0.5f);
        // The look is read after a change of tab, so the new colour has to outlast that as well.
        Tap("TabFurniture");
        Assert.Equal(ColorOf(Leaf), Worn()!.Single(static piece => piece.clothingItemDefID == Scarf).ClothingColor1HSV);
    }

    [Fact]
    public void The_server_refuses_what_the_player_does_not_have()
    {
        Enter();
        var before = Colors.GetColor(0);
        string scarf = Owned(Scarf).Id, sky = Owned("42152").Id;
        // Sends the request without any window, so the client's own checks in the editor cannot
        // stop it first.
        void Refused(string item, string[] dyes, int[] areas)
        {
            InventoryXtHandler.RequestDyeItem(item, dyes, areas, []);
            Assert.False(Await(CoreMessageManager.AwaitMessage<ItemDyeResponse>(5000))!.Success);
        }
        // These three ask for two dyes where the player has one, offer a currency item as a dye,
        // and name an area that the scarf lacks.
        Refused(scarf, [sky, sky], [0, 1]);
        Refused(scarf, [Owned("2327").Id], [0]);
        Refused(scarf, [sky], [4]);
        // The armchair has only one area.
        Refused(Owned("42162").Id, [sky], [1]);
        // A refusal must cost nothing: the scarf keeps its colour and the single dye is still
        // there.
        Assert.Equal((before, 1), (Colors.GetColor(0), Owned("42152").GetComponent<QuantityItemComponent>()!.value));
    }
}
