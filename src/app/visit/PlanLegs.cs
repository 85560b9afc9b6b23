/*
 * Leads the visitor through the build window, the house window and the window that saves a look,
 * as one lazy run of steps that must be played in order. The further room is planned and then
 * dropped through the yes/no popup. Waits between the windows make sure that one is gone before
 * the HUD is pressed for the next.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plans a further room for the home, and keeps a look of it.</summary>
internal static class PlanLegs
{
    /// <summary>
    /// The window class names are the first half of the button paths, so renaming a class changes
    /// the paths with it.
    /// </summary>
    private const string Plan = nameof(UI_Window_Shop_SanctuaryExpansions), Keep = nameof(UI_Window_SaveSanctuaryLook);

    private const string Houses = nameof(UI_Window_HouseCustomization);

    /// <summary>
    /// Holds only when the window is open, the stage has the right house and the loading blocker
    /// exists but is hidden. A missing stage or blocker counts as not ready.
    /// </summary>
    private static Step HouseShown(string what, Func<UI_Stage_House, bool> isRight) => new(what, () =>
        CoreWindowManager.GetWindow<UI_Window_HouseCustomization>().OrNull() is { IsOpen: true }
        && UI_Stage_House.instance.OrNull() is { } stage && isRight(stage) && UI_LoadingBlocker.instance.OrNull() is { IsVisible: false });

    internal static IEnumerable<Step> Steps()
    {
        yield return Step.Press($"{nameof(UI_Window_SanctuaryHUD)}/BuildButton");
        yield return new("the plan", static () => CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>().OrNull() is { IsOpen: true });
        yield return Step.Press($"{Plan}/Room1");
        yield return Step.Frames(15);
        yield return Step.Press($"{Plan}/AddRoom");
        yield return new("a plan to apply", static () => SanctuaryController.instance!.HasModifications());
        yield return Step.Frames(15);
        yield return Step.Picture("home-plan");
        // The likes are for the shops, so the visitor thinks better of it.
        yield return Step.Press($"{Plan}/CloseButton");
        yield return Step.Press($"{nameof(UI_Window_YesNoPopup)}/YesButton");
        yield return new("the room again", static () => !CoreWindowManager.GetWindow<UI_Window_Shop_SanctuaryExpansions>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());

        // A look at the next home. It isn't bought either.
        yield return Step.Press($"{nameof(UI_Window_SanctuaryHUD)}/HouseButton");
        yield return HouseShown("the visitor's house", static stage => stage.SanctuaryLook is not null);
        yield return Step.Press($"{Houses}/ShowButton");
        // The visitor's own house has a look and this one has none, so the house shown before
        // can't pass for it.
        yield return HouseShown("another house", static stage => stage.SanctuaryLook is null);
        yield return Step.Picture("home-houses");
        yield return Step.Press($"{Houses}/CloseButton");
        yield return new("the room after the houses", static () => !CoreWindowManager.GetWindow<UI_Window_HouseCustomization>().Exists());

        yield return Step.Do("a look to keep", UI_Window_SaveSanctuaryLook.OpenForMyHome);
        yield return Step.Press($"{Keep}/HomeLookCell");
        yield return Step.Frames(15);
        yield return Step.Do("a name to type", static () => Hand.Type("Summer"));
        yield return Step.Frames(5);
        yield return Step.Press($"{Keep}/SaveButton");
        // Waits for the window to be gone, which shows that the save button has done its work.
        yield return new("the look", static () => !CoreWindowManager.GetWindow<UI_Window_SaveSanctuaryLook>().Exists());
        yield return Step.Frames(10);
    }
}
