/*
 * Opens the inventory, puts on a piece of clothing, dyes it, looks at an ingredient and closes the
 * inventory to see the dressed creature. TryColors runs in the middle, because it starts from the
 * open inventory with the clothing still chosen, and it comes back to the inventory that Steps
 * then closes. Waits on windows and stages keep a press from coming too early, and fixed numbers
 * of frames pass before the pictures.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Opens the inventory, puts clothes on and tries colours.</summary>
internal sealed class InventoryTour : Tour
{
    internal override int Order => 300;

    internal override IEnumerable<Step> Steps()
    {
        // The paths below follow the class name, so renaming the window class changes them too.
        const string inventory = nameof(UI_Window_Inventory);
        yield return Step.Press($"{nameof(UI_Window_HUD)}/InventoryButton");
        yield return new("the inventory", () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Press($"{inventory}/TabClothing");
        yield return Step.Frames(30);
        yield return Step.Press($"{inventory}/Clothing/ItemCell");
        yield return Step.Frames(60);
        yield return Step.Press($"{inventory}/PutOnButton");
        yield return Step.Frames(30);
        yield return Step.Picture("inventory");
        foreach (var step in TryColors())
            yield return step;
        yield return Step.Press($"{inventory}/CloseButton");
        yield return Step.Frames(20);
        yield return Step.Picture("bag-closed");
        // The avatar must be built again and wear at least one piece. A missing avatar or an empty
        // list keeps the step waiting.
        yield return new("clothes on the creature",
            () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built, AttachedClothingItems.Count: > 0 });
        yield return Step.Frames(30);
        yield return Step.Picture("dressed");
    }

    private static IEnumerable<Step> TryColors()
    {
        const string editor = nameof(UI_Window_EditItem);
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/DyeButton");
        yield return new("the item editor", () => CoreWindowManager.GetWindow<UI_Window_EditItem>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Press($"{editor}/Color2");
        yield return Step.Frames(40);
        yield return Step.Press($"{editor}/DyeCell");
        yield return Step.Frames(40);
        yield return Step.Picture("dyes");
        // The item alone, then on the creature again.
        yield return Step.Press($"{editor}/TryOnToggle");
        // The same toggle leads both ways, so IsShowingAvatar is what tells which view the stage
        // has reached.
        yield return new("the item alone", () => UI_Stage_3DItem.instance.OrNull() is { IsShowingAvatar: false });
        yield return Step.Frames(60);
        yield return Step.Picture("dyes-alone");
        yield return Step.Press($"{editor}/TryOnToggle");
        // The loading blocker must have faded too before ApplyButton is pressed.
        yield return new("the creature on the stage", () => UI_Stage_3DItem.instance.OrNull() is { IsShowingAvatar: true }
            && !UI_LoadingBlocker.instance!.IsVisibleOrFading);
        yield return Step.Press($"{editor}/ApplyButton");
        // ApplyButton only brings up a question. YesButton answers it, and the editor is gone when
        // that is done.
        yield return new("the question", () => CoreWindowManager.GetWindow<UI_Window_DyeConfirmation>().OrNull() is { IsOpen: true });
        yield return Step.Frames(20);
        yield return Step.Picture("dyeing");
        yield return Step.Press($"{nameof(UI_Window_DyeConfirmation)}/YesButton");
        yield return new("the inventory again", () => !CoreWindowManager.GetWindow<UI_Window_EditItem>().Exists());
        yield return Step.Frames(40);
        yield return Step.Picture("dyed");
        // Comes last, because choosing an ingredient takes the choice away from the clothing that
        // DyeButton needs.
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/TabIngredients");
        yield return Step.Frames(40);
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/Ingredients/ItemCell");
        yield return Step.Frames(60);
        yield return Step.Picture("ingredient");
    }
}
