/*
 * Opens and closes the large map with the same key and takes pictures of it and of the small one.
 * Each press is a hold, two frames and a release, followed by a wait for the window to open or
 * disappear. At the end it waits until the small map shows a way to the quest.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Looks at the map in the corner and at the large one.</summary>
internal sealed class MapTour : Tour
{
    internal override int Order => 60;

    internal override IEnumerable<Step> Steps()
    {
        yield return new("the map in the corner", () => CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("minimap");
        // Holding and letting go are separate steps with frames between them, so that the game can
        // see the key down before it is up.
        yield return Step.Do("the key of the map", () => Hand.Hold(Key.M));
        yield return Step.Frames(2);
        yield return Step.Do("the key let go", () => Hand.LetGo(Key.M));
        yield return new("the large map", () => CoreWindowManager.GetWindow<UI_Window_ExpandedMinimap>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Picture("map");
        // The same key closes the map again, so this works only while the large map is open.
        yield return Step.Do("the key again", () => Hand.Hold(Key.M));
        yield return Step.Frames(2);
        yield return Step.Do("the key let go", () => Hand.LetGo(Key.M));
        yield return new("the large map to close", () => !CoreWindowManager.GetWindow<UI_Window_ExpandedMinimap>().Exists());
        yield return Step.Frames(20);
        yield return Step.Picture("mapClosed");
        // One mark on the map is enough, but it must meet all conditions at once: its indicator
        // exists and is shown, and its arrow exists and has found a path.
        yield return new("the arrow along the way to the quest", static () => MinimapManager.instance!.minimapBlips.Any(static blip =>
            blip.uiMinimapIndicator.Exists() && blip.uiMinimapIndicator.SceneObject.Active
            && blip.navIndicator.Exists() && blip.navIndicator.HasPath));
        yield return Step.Frames(40);
        yield return Step.Picture("mapArrow");
    }
}
