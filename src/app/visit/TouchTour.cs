/*
 * Tries out the stick, the jump button and the turning of the view, with the left mouse button as
 * the finger. Each part presses, waits for an effect on the avatar or the camera, and lets go
 * before the next begins, as there is only one pointer. The touch controls are switched on first
 * and off at the end, so that what follows gets the mouse back. Middle finds the controls and also
 * tells whether they are shown.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Walks, jumps and looks around with the controls of phones. The mouse plays the fingers.</summary>
internal sealed class TouchTour : Tour
{
    internal override int Order => 905;

    private static Vector3 _start;
    private static float _view;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Do("the touch controls", static () => TouchTrial.IsOn = true);
        yield return new("the stick", static () => Middle("Stick") is not null);
        yield return Step.Frames(20);
        yield return Step.Picture("touch");
        // The finger must go down in the middle before it moves: the stick is pushed by the
        // distance dragged, here 60 pixels. The position is noted first, to measure the walk from.
        yield return Step.Do("a finger on the stick", static () =>
        {
            _start = Creature.Position;
            Hand.PointAt(Middle("Stick")!.Value);
            Hand.Hold(MouseButton.Left);
            Hand.PointAt(Middle("Stick")!.Value + new Vector2(0, 60));
        });
        yield return new("a few steps", static () => Vector3.Distance(Creature.Position, _start) > 1);
        yield return Step.Do("the finger off the stick", static () => Hand.LetGo(MouseButton.Left));
        yield return Step.Frames(5);
        yield return Step.Do("a finger on the jump button", static () =>
        {
            Hand.PointAt(Middle("Jump")!.Value);
            Hand.Hold(MouseButton.Left);
        });
        yield return new("the jump", static () => !Avatar_Local.instance!.IsGrounded);
        yield return Step.Do("the finger off the button", static () => Hand.LetGo(MouseButton.Left));
        // The avatar must have landed before the view is tried.
        yield return new("the ground", static () => Avatar_Local.instance!.IsGrounded);
        yield return Step.Do("a finger on the view", static () =>
        {
            _view = Camera.Main!.Transform.Angles.Y;
            Hand.PointAt(Screen.Size / 2);
            Hand.Hold(MouseButton.Left);
        });
        int moved = 0;
        // Drags 6 pixels further at each check, up to 300 at the 50th, so that the move looks like
        // a finger's and not like a leap. DeltaAngle copes with the full circle: from 355 to 6
        // degrees is a turn of 11, which is enough.
        yield return new("another view", () =>
        {
            Hand.PointAt(Screen.Size / 2 + new Vector2(Math.Min(++moved * 6, 300), 0));
            return MathF.Abs(Maths.DeltaAngle(Camera.Main!.Transform.Angles.Y, _view)) > 10;
        });
        yield return Step.Do("the mouse", static () =>
        {
            Hand.LetGo(MouseButton.Left);
        });
        yield return Step.Frames(3);
        yield return Step.Do("the mouse again", static () => TouchTrial.IsOn = false);
        yield return new("no touch controls", static () => Middle("Stick") is null);
    }

    private static Transform Creature => Avatar_Local.instance!.Transform;

    /// <summary>The middle of a control on the screen. Null while it is hidden.</summary>
    private static Vector2? Middle(string control)
    {
        // A missing control and an inactive one both give null, which the first and last waits of
        // the tour rely on.
        if (Objects.Find("TouchControls")?.Find($"Controls/{control}") is not { Active: true } found)
            return null;
        var rect = (Rect)found.Transform;
        // The centre is relative to the control itself. Its world position then serves as the
        // screen position, without the camera.
        var point = rect.ToWorld(new Vector3(rect.Area.Center, 0));
        return new Vector2(point.X, point.Y);
    }
}
