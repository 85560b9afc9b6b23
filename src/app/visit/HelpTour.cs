/*
 * Switches help on, looks at the card over the inventory, turns the pages about gliding,
 * highlights parts of the HUD one after the other and opens the overlay of the HUD. Opened and
 * Closed build the waits between these parts from the type of a window, whose name is also its
 * name for the window manager. GameTutorialController.IsOn is static and outlives the tour, so it
 * is cleared again on the way.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Reads the help cards about the inventory and about gliding. Help cards are off in all other tours.</summary>
internal sealed class HelpTour : Tour
{
    private const string Popup = nameof(UI_Window_TutorialPopup), Gliding = nameof(UI_Window_GlideTutorial);

    internal override int Order => 320;

    private static Step Opened<T>() where T : UI_Window =>
        new(typeof(T).Name, static () => CoreWindowManager.GetWindow<T>().OrNull() is { IsOpen: true });

    /// <summary>
    /// A window that is still loading counts as open, so this does not pass in the gap before it
    /// appears.
    /// </summary>
    private static Step Closed<T>() where T : UI_Window => new("its end", static () => !CoreWindowManager.ExistsOrIsLoading(typeof(T).Name));

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Do("help", static () => GameTutorialController.IsOn = true);
        yield return Step.Press($"{nameof(UI_Window_HUD)}/InventoryButton");
        yield return Opened<UI_Window_TutorialPopup>();
        yield return Step.Frames(20);
        yield return Step.Picture("help-chest");
        // The card makes room for the buttons of what the player chooses.
        yield return Step.Press($"{nameof(UI_Window_Inventory)}/TabClothing");
        yield return Step.Frames(20);
        // Takes the first item cell below the inventory, so the tab must have been filled by now.
        yield return Step.Do("a piece of clothing", static () =>
            Hand.Press(CoreWindowManager.GetWindow<UI_Window_Inventory>()!.GetInChildren<UI_LazyListItem_ItemInventory>()!.SceneObject));
        yield return Step.Frames(40);
        yield return Step.Picture("help-chest-chosen");
        yield return Step.Press($"{Popup}/NextButton");
        yield return Closed<UI_Window_TutorialPopup>();
        yield return Step.Do("the chest to close", static () => CoreWindowManager.CloseWindow<UI_Window_Inventory>());
        yield return Closed<UI_Window_Inventory>();
        // The scripted player may have no wings yet.
        yield return Step.Do("help about wings", static () => CalmMoment.Open<UI_Window_GlideTutorial>());
        // The scripted player may not have met anybody yet, nor looked around. What comes unasked would wait for that.
        yield return Step.Do("no more help", static () =>
        {
            GameTutorialController.IsOn = false;
            Objects.First<UI_FirstSteps>().OrNull()?.BtnClicked_Close();
        });
        yield return Opened<UI_Window_GlideTutorial>();
        // The third press is the one that ends the card, and the wait after the loop depends on
        // it.
        for (int page = 1; page <= 3; page++)
        {
            yield return Step.Frames(10);
            yield return Step.Picture($"help-gliding-{page}");
            yield return Step.Press($"{Gliding}/NextButton");
        }
        yield return Closed<UI_Window_GlideTutorial>();
        // GetValues sorts by value, so Skip(1) leaves out NONE only as long as NONE has the
        // smallest value. A part added to the enum gets its picture without a change here.
        foreach (var part in Enum.GetValues<OnboardingHighlightTargetId>().Skip(1))
        {
            yield return Step.Do("a part of the HUD", () => UI_Window_OnboardingHighlighter.Highlight(part));
            yield return Opened<UI_Window_OnboardingHighlighter>();
            yield return Step.Frames(15);
            yield return Step.Picture($"help-{part}");
        }
        // Asking for NONE is what takes the highlighter away, and the next wait needs that.
        yield return Step.Do("the HUD as it was", static () => UI_Window_OnboardingHighlighter.Highlight(OnboardingHighlightTargetId.NONE));
        yield return Closed<UI_Window_OnboardingHighlighter>();
        yield return Step.Press($"{nameof(UI_Window_HUD)}/HelpOverlayButton");
        yield return Opened<UI_Window_HUDTutorialOverlay>();
        yield return Step.Frames(15);
        yield return Step.Picture("help-hud");
        yield return Step.Press($"{nameof(UI_Window_HUDTutorialOverlay)}/Shade");
        yield return Closed<UI_Window_HUDTutorialOverlay>();
    }
}
