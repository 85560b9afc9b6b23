using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Operates the program through the same devices as a user: for scripted players and tests. Like a user, it can't press
/// elements that are hidden, covered or disabled, or that ignore presses.
/// </summary>
public static class Hand
{
    /// <summary>
    /// Presses the button, field or other clickable element with this name. A path may leave out steps:
    /// "UI_Window_Login/Submit" finds the button anywhere inside the window.
    /// </summary>
    /// <returns>False if no such element can be pressed now.</returns>
    public static bool Press(string name) => PressAny<IPointerClick>(name) || PressAny<IPointerDown>(name);

    private static bool PressAny<T>(string name) where T : class, IComponent
    {
        foreach (var target in Objects.All<T>())
        {
            if (MatchesPath(target.SceneObject, name) && Press(target.SceneObject))
                return true;
        }
        return false;
    }

    /// <inheritdoc cref="Press(string)"/>
    public static bool Press(SceneObject target)
    {
        if (PressablePoint(target) is not { } point)
            return false;
        // Scripts press one thing after another, faster than any user. They mean each press.
        Modules.Interface.Pointers.EndDoubleClick();
        Devices.Send(InputEvent.MouseTo(point));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        return true;
    }

    /// <summary>Moves the mouse onto an element, without pressing.</summary>
    /// <returns>False if no element with this name can be reached now.</returns>
    public static bool PointAt(string name)
    {
        foreach (var target in Objects.All<IPointerEnter>())
        {
            if (!MatchesPath(target.SceneObject, name) || PressablePoint(target.SceneObject) is not { } point)
                continue;
            Devices.Send(InputEvent.MouseTo(point));
            return true;
        }
        return false;
    }

    /// <summary>Moves the mouse to a point of the window, whatever is there.</summary>
    public static void PointAt(Vector2 point) => Devices.Send(InputEvent.MouseTo(point));

    public static void Hold(MouseButton button) => Devices.Send(InputEvent.MouseDown(button));
    public static void LetGo(MouseButton button) => Devices.Send(InputEvent.MouseUp(button));

    /// <summary>Types text into the selected field.</summary>
    public static void Type(string text) => Devices.Send(InputEvent.Typed(text));

    public static void Hold(Key key) => Devices.Send(InputEvent.KeyDown(key));
    public static void LetGo(Key key) => Devices.Send(InputEvent.KeyUp(key));

    private const int Pad = 990;

    /// <summary>Moves a stick or trigger of the script's own gamepad, which is connected at its first use.</summary>
    public static void Push(PadAxis axis, float value) => Devices.Send(InputEvent.PadMove(OwnPad, axis, value));

    /// <summary>Moves the pointer towards a point with the right stick, in places where that steers it. Call this in each frame.</summary>
    /// <returns>Whether the pointer is there. The stick is released then.</returns>
    public static bool SteerTo(Vector2 point)
    {
        var way = point - Mouse.Position;
        bool isThere = way.Length() < 12;
        // Near the point, the stick is tilted less.
        way = isThere ? default : way.Normalized() * Math.Clamp(way.Length() / 200, 0.3f, 1);
        Push(PadAxis.RightX, way.X);
        Push(PadAxis.RightY, way.Y);
        return isThere;
    }

    public static void Hold(PadButton button) => Devices.Send(InputEvent.PadDown(OwnPad, button));
    public static void LetGo(PadButton button) => Devices.Send(InputEvent.PadUp(OwnPad, button));

    private static int OwnPad
    {
        get
        {
            if (!Gamepads.All.Any(static pad => pad.Id == Pad))
                Devices.Send(InputEvent.PadAdded(Pad, "Hand"));
            return Pad;
        }
    }

    private static bool MatchesPath(SceneObject target, string name)
    {
        string[] steps = name.Split('/');
        if (target.Name != steps[^1])
            return false;
        int left = steps.Length - 1;
        for (var at = target.Parent; at is not null && left > 0; at = at.Parent)
        {
            if (at.Name == steps[left - 1])
                left--;
        }
        return left == 0;
    }

    /// <summary>The point in the window where a press reaches the target; null if the target is disabled or covered.</summary>
    private static Vector2? PressablePoint(SceneObject target)
    {
        if (!target.Active || target.Get<Widget>() is { CanBeUsed: false } or { TakesPresses: false })
            return null;
        var center = target.Transform is Rect rect ? rect.ToWorld(new Vector3(rect.Area.Center, 0)) : target.Transform.Position;
        var canvas = target.GetInParents<Canvas>();
        var camera = canvas is null ? Camera.Main : canvas.Camera;
        var point = camera is null ? center : camera.WorldToScreen(center);
        var place = new Vector2(point.X, point.Y);
        return Pointers.FirstHit(place).Object is { } hit && hit.IsBelowOrSame(target) ? place : null;
    }
}
