/*
 * Switches the game to a gamepad, opens the map of all lands with it, points at a button there,
 * and goes back to the world. Tap plays a whole button press, and PointAt steers the pointer until
 * it reaches a named button. Each press waits until the right window or the world takes the input,
 * since a press sent too early would go elsewhere.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Points at things with a gamepad, as on the map of all lands.</summary>
internal sealed class GamepadTour : Tour
{
    internal override int Order => 906;

    internal override IEnumerable<Step> Steps()
    {
        // A push of zero moves nothing, but is enough input from a pad to bring up the question
        // awaited next.
        yield return Step.Do("a gamepad", static () => Hand.Push(PadAxis.LeftX, 0));
        yield return new("the question whether to use it",
            static () => CoreWindowManager.GetFocusedWindow() is UI_Window_ControllerChangedPrompt { IsOpen: true } && KxButton.AcceptsKeys);
        foreach (var step in Tap(PadButton.South))
            yield return step;
        yield return VisitorLegs.KeysOfTheWorld;
        foreach (var step in Tap(PadButton.LeftShoulder))
            yield return step;
        yield return PointAt("WorldMapButton");
        yield return Step.Picture("gamepad");
        foreach (var step in Tap(PadButton.RightShoulder))
            yield return step;
        yield return new("the map of all lands",
            static () => CoreWindowManager.GetWindow<UI_Window_QuickTravel>().OrNull() is { IsOpen: true } && Focus.TakesKeys);
        yield return Step.Frames(40);
        yield return PointAt("HomeButton");
        yield return Step.Picture("gamepad-map");
        foreach (var step in Tap(PadButton.East))
            yield return step;
        yield return new("the world again", static () => !CoreWindowManager.GetWindow<UI_Window_QuickTravel>().Exists());
        yield return VisitorLegs.KeysOfTheWorld;
    }

    /// <summary>
    /// The button stays down for 3 frames, so the press spans several updates, and 15 more frames
    /// leave time for its effect.
    /// </summary>
    private static IEnumerable<Step> Tap(PadButton button)
    {
        yield return Step.Do($"{button} down", () => Hand.Hold(button));
        yield return Step.Frames(3);
        yield return Step.Do($"{button} up", () => Hand.LetGo(button));
        yield return Step.Frames(15);
    }

    /// <summary>Moves the pointer with the right stick, until it is on a button.</summary>
    private static Step PointAt(string button) => new($"the pointer on {button}", () =>
    {
        // Looked up again at each check, so a button that is still moving is followed. Its centre
        // is turned from the rectangle's own coordinates into world ones, and the step ends when
        // SteerTo returns true.
        var rect = (Rect)Objects.Find(button)!.Transform;
        var place = rect.ToWorld(new Vector3(rect.Area.Center, 0));
        return Hand.SteerTo(new Vector2(place.X, place.Y));
    });
}
