/*
 * Drives the designer windows the way a player would: picks a character from the list, dresses it
 * in the customization window and closes that window. The test taps controls by their path, waits
 * until the windows report their state, and then reads the look that is being edited. That look
 * must change, while the character's definition and the player's own appearance stay as they were.
 */
namespace Tamsel.Devtools.Tests;

public class DesignerTests : ItemsTest
{
    private const string Window = nameof(UI_Window_CreatureCustomization);

    private void Tap(string name)
    {
        // The half second lets the window react before the next step looks at it.
        Press(name);
        Run(0.5f);
    }

    [Fact]
    public void Designers_dress_a_character_and_nothing_is_saved()
    {
        EnterMain();
        string own = FieldJson.Write(Me.ActiveAvatarAppearance!);
        UI_Window_DesignerNPCSelector.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_DesignerNPCSelector>().OrNull() is { IsOpen: true }, what: "the list of characters");
        Run(0.5f);
        var list = Objects.All<UI_LazyItemList_NPCDef>().Single();
        // The later checks count on exactly one piece in the definition: one is worn at first, two
        // after the bedroll, and the definition still holds one at the end. First throws if no
        // character fits.
        var def = list.DataItems.First(static one => one.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo.clothingItems.Count == 1);
        list.SetSearch(def.defName);
        Run(0.5f);
        Tap($"{nameof(UI_Window_DesignerNPCSelector)}/{def.defName}");
        Until(() => UI_Stage_Avatar.EditedLook is not null
            && UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true, IsDesignerMode: true }, what: "the character");
        Assert.False(CoreWindowManager.GetWindow<UI_Window_DesignerNPCSelector>().OrNull() is { IsOpenOrOpening: true });
        Run(0.5f);
        Tap($"{Window}/ClothesTab");

        // What the character wears comes with its colours, and only once. All other clothes are there, too.
        var rows = Objects.All<UI_LazyItemList_ClothingInfo>().Single(static clothes => clothes.IsOn).DataItems;
        var look = UI_Stage_Avatar.EditedLook!;
        var worn = Assert.Single(look.clothingItems);
        Assert.Equal(worn.ClothingColor1HSV, Assert.Single(rows, row => row.item.defID == worn.clothingItemDefID).color1HSV);
        Assert.Equal(look.ClassDefComponent!.NPCClothingItems.Count, rows.Count);
        Tap($"{Window}/Clothing_Bedroll");
        Assert.Equal(2, look.clothingItems.Count);
        // The colours appear once a piece of clothing is chosen for them.
        var colors = Objects.All<UI_Control_CreatureColor>().Single(static one => one.SceneObject.Name == "ClothingColors");
        Assert.False(colors.GetInChildren<UI_Control_HSVSliders>().Exists());
        Tap($"{Window}/Clothing_Bedroll/EditButton");
        var chosen = UI_Window_CreatureCustomization.Current!.DesignerEditClothingTarget!;
        Assert.Equal(chosen.ClothingColor1HSV, colors.GetInChildren<UI_Control_HSVSliders>()!.HSVColor);
        Tap($"{Window}/DoneButton");
        Until(() => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        // This would be 2 if the window had edited the definition's own list.
        Assert.Single(def.GetComponent<ActorInfoDefComponent>()!.serializedActorInfo.clothingItems);
        Assert.Equal(own, FieldJson.Write(Me.ActiveAvatarAppearance!));
    }
}
