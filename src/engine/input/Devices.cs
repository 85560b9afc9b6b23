using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// What people do with keyboard, mouse, screen and gamepads. Everything arrives through <see cref="Send"/> and takes effect
/// at the start of the next frame, so a test or scripted player is no different from a person.
/// </summary>
public static class Devices
{
    private static readonly List<InputEvent> _sent = [];
    private static readonly List<InputEvent> _now = [];
    private static int? _leadingFinger;
    private static Vector2? _hand; // where the mouse would be if the cursor were not locked; none while it is elsewhere

    /// <summary>What happened since the last frame, in order. For those to whom the order matters: text fields, clicks.</summary>
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(_now);

    /// <summary>A key, or a button of mouse or gamepad, is held.</summary>
    public static bool AnyHeld => Keyboard.AnyHeld || Mouse.AnyHeld || AnyPad(pressed: false);

    /// <summary>A key, or a button of mouse or gamepad, went down in this frame.</summary>
    public static bool AnyPressed => Keyboard.AnyPressed || Mouse.AnyPressed || AnyPad(pressed: true);

    public static void Send(InputEvent happened) => _sent.Add(happened);

    /// <summary>The next movement goes on from here.</summary>
    internal static Vector2 PutHandAt(Vector2 point)
    {
        _hand = point;
        return point;
    }

    internal static void BeginFrame()
    {
        _now.Clear();
        Mouse.Delta = Mouse.Wheel = Vector2.Zero;
        Touches.BeginFrame();
        Gamepads.BeginFrame();
        // Handlers of gamepads that come or go may send more: that is for the next frame.
        int count = _sent.Count;
        for (int i = 0; i < count; i++)
            Apply(_sent[i]);
        _sent.RemoveRange(0, count);
    }

    internal static void Clear()
    {
        _sent.Clear();
        _now.Clear();
        _leadingFinger = null;
        _hand = null;
        Mouse.Position = Mouse.Delta = Mouse.Wheel = Vector2.Zero;
        Mouse.FollowsTouch = false;
        Keyboard.Keys.Clear();
        Mouse.Buttons.Clear();
        Touches.Clear();
        Gamepads.Clear();
    }

    private static void Apply(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputEventKind.KeyDown:
                bool fresh = Keyboard.Keys.Set(e.Code, true);
                Note(e with { IsRepeat = !fresh, Modifiers = Keyboard.Modifiers });
                break;
            case InputEventKind.KeyUp:
                if (Keyboard.Keys.Set(e.Code, false))
                    Note(e with { Modifiers = Keyboard.Modifiers });
                break;
            case InputEventKind.Text or InputEventKind.Composition:
                Note(e);
                break;
            case InputEventKind.MouseMove:
                Mouse.FollowsTouch = false;
                MoveMouse(e);
                break;
            case InputEventKind.MouseDown or InputEventKind.MouseUp:
                Mouse.FollowsTouch = false;
                if (e.Place is { } place && !Cursor.IsLocked)
                    Mouse.Position = PutHandAt(place);
                if (Mouse.Buttons.Set(e.Code, e.Kind == InputEventKind.MouseDown))
                    Note(e with { Place = Mouse.Position, Modifiers = Keyboard.Modifiers });
                break;
            case InputEventKind.Wheel:
                Mouse.Wheel += e.Wheel;
                Note(e with { Place = Mouse.Position, Modifiers = Keyboard.Modifiers });
                break;
            case InputEventKind.TouchDown or InputEventKind.TouchMove or InputEventKind.TouchUp:
                ApplyTouch(e);
                break;
            case InputEventKind.PadAdded:
                if (Gamepads.Add(e.Device, e.Text ?? ""))
                    Note(e);
                break;
            case InputEventKind.PadRemoved:
                if (Gamepads.Remove(e.Device))
                    Note(e);
                break;
            case InputEventKind.PadDown or InputEventKind.PadUp:
                if (Gamepads.Find(e.Device)?.Buttons.Set(e.Code, e.Kind == InputEventKind.PadDown) == true)
                    Note(e);
                break;
            case InputEventKind.PadAxis:
                if (Gamepads.Find(e.Device)?.SetAxis(e.Code, e.Value) == true)
                    Note(e);
                break;
            case InputEventKind.Focus:
                if (e.Code == 0)
                    LetGo();
                Note(e);
                Attention.SetFocused(e.Code != 0);
                break;
        }
    }

    private static void Note(in InputEvent e) => _now.Add(e);

    private static void MoveMouse(in InputEvent e)
    {
        var from = _hand ?? e.Place ?? Mouse.Position;
        var movement = e.Movement ?? e.Position - from;
        var to = e.Place ?? from + movement;
        Mouse.Delta += movement;
        if (!Cursor.IsLocked)
            Mouse.Position = to;
        // Who leaves the window here and comes back there has not moved across it.
        _hand = Mouse.AnyHeld || Cursor.IsLocked || Screen.Area.Contains(to) ? to : null;
        Note(e with { Place = Mouse.Position, Movement = movement });
    }

    private static void ApplyTouch(in InputEvent e)
    {
        var before = Touches.PositionOf(e.Device);
        var position = e.Place ?? before ?? default;
        bool counts = e.Kind switch
        {
            InputEventKind.TouchDown => Touches.Down(e.Device, position),
            InputEventKind.TouchMove => Touches.Move(e.Device, position),
            _ => Touches.Up(e.Device),
        };
        if (!counts)
            return;
        Note(e with { Place = position, Movement = position - (before ?? position) });

        if (e.Kind == InputEventKind.TouchDown && _leadingFinger is null)
        {
            _leadingFinger = e.Device;
            Mouse.FollowsTouch = true;
            Mouse.Position = PutHandAt(position);
            Mouse.Buttons.Set((int)MouseButton.Left, true);
        }
        else if (_leadingFinger == e.Device)
        {
            Mouse.Delta += position - Mouse.Position;
            Mouse.Position = PutHandAt(position);
            if (e.Kind != InputEventKind.TouchUp)
                return;
            _leadingFinger = null;
            Mouse.Buttons.Set((int)MouseButton.Left, false);
        }
    }

    /// <summary>Their release would go to another window, and they would stay held here.</summary>
    private static void LetGo()
    {
        for (int key = 0; key < Keyboard.Keys.Count; key++)
        {
            if (Keyboard.Keys.IsHeld(key))
                Apply(InputEvent.KeyUp((Key)key));
        }
        for (int button = 0; button < Mouse.Buttons.Count; button++)
        {
            if (Mouse.Buttons.IsHeld(button) && _leadingFinger is null)
                Apply(InputEvent.MouseUp((MouseButton)button));
        }
        foreach (var pad in Gamepads.All)
            pad.Rest();
    }

    private static bool AnyPad(bool pressed)
    {
        for (int i = 0; i < Gamepads.All.Count; i++)
        {
            var buttons = Gamepads.All[i].Buttons;
            if (pressed ? buttons.AnyPressed : buttons.HeldCount > 0)
                return true;
        }
        return false;
    }
}
