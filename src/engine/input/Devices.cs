using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// The input of keyboard, mouse, touch screen and gamepads. All events arrive through <see cref="Send"/> and take effect at
/// the start of the next frame, whether they come from a user, a test or a scripted player.
/// </summary>
public static class Devices
{
    private static readonly List<InputEvent> _nextEvents = [];
    private static readonly List<InputEvent> _events = [];
    private static int? _leadingFinger;
    private static Vector2? _unlockedPosition; // where the mouse would be if the cursor weren't locked; null while it is outside of the window

    /// <summary>The input events of this frame, in order. For code that depends on their order, such as text fields.</summary>
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(_events);

    /// <summary>True while any key, mouse button or gamepad button is held.</summary>
    public static bool AnyHeld => Keyboard.AnyHeld || Mouse.AnyHeld || AnyPad(pressed: false);

    /// <summary>True if any key, mouse button or gamepad button was pressed in this frame.</summary>
    public static bool AnyPressed => Keyboard.AnyPressed || Mouse.AnyPressed || AnyPad(pressed: true);

    /// <summary>
    /// Tells which keys open something to write in. After a long frame, what was typed after them can have arrived together with them. It waits for
    /// the next frame, when the text field is selected.
    /// </summary>
    public static Func<Key, bool>? OpensText { get; set; }

    public static void Send(InputEvent happened) => _nextEvents.Add(happened);

    /// <summary>Sets the position from which the next mouse movement is measured.</summary>
    internal static Vector2 SetUnlockedPosition(Vector2 point)
    {
        _unlockedPosition = point;
        return point;
    }

    internal static void BeginFrame()
    {
        _events.Clear();
        Mouse.Delta = Mouse.Wheel = Vector2.Zero;
        Touches.BeginFrame();
        Gamepads.BeginFrame();
        // Listeners to gamepads that come or go may send more events. Those wait for the next frame.
        int count = CountForFrame();
        for (int i = 0; i < count; i++)
        {
            try
            {
                Apply(_nextEvents[i]);
            }
            catch (Exception exception)
            {
                // A listener has failed. If this ended the loop, the same events would come again in every frame.
                Log.Exception(exception);
            }
        }
        _nextEvents.RemoveRange(0, count);
    }

    /// <summary>How many of the events take effect now.</summary>
    private static int CountForFrame()
    {
        Key? opener = null;
        for (int i = 0; i < _nextEvents.Count && !Typing.IsOn; i++)
        {
            if (_nextEvents[i].Kind != InputEventKind.KeyDown)
                continue;
            var key = _nextEvents[i].Key;
            if (opener is not null && key != opener)
                return i;
            if (OpensText?.Invoke(key) == true)
                opener = key;
        }
        return _nextEvents.Count;
    }

    internal static void Clear()
    {
        _nextEvents.Clear();
        _events.Clear();
        _leadingFinger = null;
        _unlockedPosition = null;
        OpensText = null;
        Mouse.Position = Mouse.Delta = Mouse.Wheel = Vector2.Zero;
        Mouse.FollowsTouch = false;
        MouseFingers.Clear();
        Keyboard.Keys.Clear();
        Mouse.Buttons.Clear();
        Touches.Clear();
        Gamepads.Clear();
    }

    private static void Apply(InputEvent e)
    {
        if (MouseFingers.Translate(e, Apply))
            return;
        switch (e.Kind)
        {
            case InputEventKind.KeyDown:
                bool isNewPress = Keyboard.Keys.Set(e.Code, true);
                Report(e with { IsRepeat = !isNewPress, Modifiers = Keyboard.Modifiers });
                if (Typing.IsOn && e.Character != default)
                    Apply(InputEvent.Typed($"{e.Character}"));
                break;
            case InputEventKind.KeyUp:
                if (Keyboard.Keys.Set(e.Code, false))
                    Report(e with { Modifiers = Keyboard.Modifiers });
                break;
            case InputEventKind.Text or InputEventKind.Composition:
                Typing.NoteText();
                Report(e);
                break;
            case InputEventKind.MouseMove:
                Mouse.FollowsTouch = false;
                MoveMouse(e);
                break;
            case InputEventKind.MouseDown or InputEventKind.MouseUp:
                Mouse.FollowsTouch = false;
                if (e.Place is { } place && !Cursor.IsLocked)
                    Mouse.Position = SetUnlockedPosition(place);
                if (Mouse.Set(e.MouseButton, e.Kind == InputEventKind.MouseDown))
                    Report(e with { Place = Mouse.Position, Modifiers = Keyboard.Modifiers });
                break;
            case InputEventKind.Wheel:
                Mouse.Wheel += e.Wheel;
                Report(e with { Place = Mouse.Position, Modifiers = Keyboard.Modifiers });
                break;
            case InputEventKind.TouchDown or InputEventKind.TouchMove or InputEventKind.TouchUp:
                ApplyTouch(e);
                break;
            case InputEventKind.PadAdded:
                if (Gamepads.Add(e.Device, e.Text ?? ""))
                    Report(e);
                break;
            case InputEventKind.PadRemoved:
                if (Gamepads.Remove(e.Device))
                    Report(e);
                break;
            case InputEventKind.PadDown or InputEventKind.PadUp:
                if (Gamepads.Find(e.Device)?.Buttons.Set(e.Code, e.Kind == InputEventKind.PadDown) == true)
                    Report(e);
                break;
            case InputEventKind.PadAxis:
                if (Gamepads.Find(e.Device)?.SetAxis(e.Code, e.Value) == true)
                    Report(e);
                break;
            case InputEventKind.Focus:
                if (e.Code == 0)
                    ReleaseAll();
                Report(e);
                Attention.SetFocused(e.Code != 0);
                break;
        }
    }

    private static void Report(in InputEvent e) => _events.Add(e);

    private static void MoveMouse(in InputEvent e)
    {
        var from = _unlockedPosition ?? e.Place ?? Mouse.Position;
        var movement = e.Movement ?? e.Position - from;
        var to = e.Place ?? from + movement;
        Mouse.Delta += movement;
        if (!Cursor.IsLocked)
            Mouse.Position = to;
        // Forget the position outside of the window: a mouse that enters elsewhere has not moved across the window.
        _unlockedPosition = Mouse.AnyHeld || Cursor.IsLocked || Screen.Area.Contains(to) ? to : null;
        Report(e with { Place = Mouse.Position, Movement = movement });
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
        Report(e with { Place = position, Movement = position - (before ?? position) });

        if (e.Kind == InputEventKind.TouchDown && _leadingFinger is null)
        {
            _leadingFinger = e.Device;
            Mouse.FollowsTouch = true;
            Mouse.Position = SetUnlockedPosition(position);
            Mouse.Set(MouseButton.Left, true);
        }
        else if (_leadingFinger == e.Device)
        {
            Mouse.Delta += position - Mouse.Position;
            Mouse.Position = SetUnlockedPosition(position);
            if (e.Kind != InputEventKind.TouchUp)
                return;
            _leadingFinger = null;
            Mouse.Set(MouseButton.Left, false);
        }
    }

    /// <summary>
    /// Releases everything that is held. Needed when the window loses focus: the system tells another window about the real
    /// release, and the keys would stay held here.
    /// </summary>
    private static void ReleaseAll()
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
