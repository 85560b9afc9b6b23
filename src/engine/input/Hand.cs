using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Uses the program as a person does, through the same devices: for scripted players and tests. It can press only what a
/// person could: nothing hidden, covered or disabled.
/// </summary>
public static class Hand
{
    /// <summary>
    /// Presses a button, a field or whatever else answers to the pointer and has this name. A path need not be whole: "UI_Window_Login/Submit" finds the button
    /// wherever it lies in the window.
    /// </summary>
    /// <returns>False while there is none that can be pressed.</returns>
    public static bool Press(string name) => PressAny<IPointerClick>(name) || PressAny<IPointerDown>(name);

    private static bool PressAny<T>(string name) where T : class, IComponent
    {
        foreach (var target in Objects.All<T>())
        {
            if (IsCalled(target.SceneObject, name) && Press(target.SceneObject))
                return true;
        }
        return false;
    }

    /// <inheritdoc cref="Press(string)"/>
    public static bool Press(SceneObject target)
    {
        if (PlaceOf(target) is not { } point)
            return false;
        Devices.Send(InputEvent.MouseTo(point));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        return true;
    }

    /// <summary>Lets the pointer rest on an element.</summary>
    /// <returns>False while there is none of that name that it could reach.</returns>
    public static bool PointAt(string name)
    {
        foreach (var target in Objects.All<IPointerEnter>())
        {
            if (!IsCalled(target.SceneObject, name) || PlaceOf(target.SceneObject) is not { } point)
                continue;
            Devices.Send(InputEvent.MouseTo(point));
            return true;
        }
        return false;
    }

    /// <summary>Types into what has the focus.</summary>
    public static void Type(string text) => Devices.Send(InputEvent.Typed(text));

    public static void Hold(Key key) => Devices.Send(InputEvent.KeyDown(key));
    public static void LetGo(Key key) => Devices.Send(InputEvent.KeyUp(key));

    private const int Pad = 990;

    /// <summary>Moves a stick or a trigger of a gamepad, which is there from the first use on.</summary>
    public static void Push(PadAxis axis, float value) => Devices.Send(InputEvent.PadMove(OwnPad, axis, value));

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

    private static bool IsCalled(SceneObject target, string name)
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

    /// <summary>The point of the window where a press reaches the target; none if something else would feel it.</summary>
    private static Vector2? PlaceOf(SceneObject target)
    {
        if (!target.Active || target.Get<Widget>() is { CanBeUsed: false })
            return null;
        var center = target.Transform is Rect rect ? rect.ToWorld(new Vector3(rect.Area.Center, 0)) : target.Transform.Position;
        var canvas = target.GetInParents<Canvas>();
        var camera = canvas is null ? Camera.Main : canvas.Camera;
        var point = camera is null ? center : camera.WorldToScreen(center);
        var place = new Vector2(point.X, point.Y);
        return Pointers.FirstHit(place).Object is { } hit && hit.IsBelowOrSame(target) ? place : null;
    }
}
