using System.Numerics;

namespace Tamsel.Engine;

public enum InputEventKind
{
    KeyDown, KeyUp, Text, Composition,
    MouseMove, MouseDown, MouseUp, Wheel,
    TouchDown, TouchMove, TouchUp,
    PadAdded, PadRemoved, PadDown, PadUp, PadAxis,
    Focus,
}

/// <summary>
/// One thing that a person did with a device. The system's events, tests and scripted players all take this form and go
/// through <see cref="Devices.Send"/>.
/// </summary>
public readonly record struct InputEvent
{
    public required InputEventKind Kind { get; init; }

    /// <summary>Which finger, from 0, or which gamepad.</summary>
    public int Device { get; init; }

    /// <summary>Which key, button or axis.</summary>
    public int Code { get; init; }

    /// <summary>Of an axis.</summary>
    public float Value { get; init; }

    /// <summary>Where the pointer is, in points. None sent: where it was.</summary>
    public Vector2? Place { get; init; }

    /// <summary>By how much it moved, in points. None sent: from where it was.</summary>
    public Vector2? Movement { get; init; }

    /// <summary>Turns of the wheel: x to the right, y away from the person.</summary>
    public Vector2 Wheel { get; init; }

    /// <summary>What was typed, what an input method is composing, or the name of a gamepad.</summary>
    public string? Text { get; init; }

    /// <summary>The part of a composition that the input method marks, in characters.</summary>
    public Range Marked { get; init; }

    /// <summary>What the key stands for in the person's layout, in lower case; for shortcuts. None for keys such as arrows.</summary>
    public char Letter { get; init; }

    /// <summary>The key was held so long that it counts as pressed again. Filled in by <see cref="Devices"/>.</summary>
    public bool IsRepeat { get; init; }

    /// <summary>What was held with the key. Filled in by <see cref="Devices"/>.</summary>
    public KeyModifiers Modifiers { get; init; }

    public Key Key => (Key)Code;
    public MouseButton MouseButton => (MouseButton)Code;
    public PadButton PadButton => (PadButton)Code;
    public PadAxis PadAxis => (PadAxis)Code;
    public Vector2 Position => Place ?? default;

    public static InputEvent KeyDown(Key key, char letter = default) =>
        new() { Kind = InputEventKind.KeyDown, Code = (int)key, Letter = letter != default ? letter : LetterOf(key) };

    public static InputEvent KeyUp(Key key) => new() { Kind = InputEventKind.KeyUp, Code = (int)key };

    /// <summary>Characters that reach a text field. Pressing a key alone types nothing.</summary>
    public static InputEvent Typed(string text) => new() { Kind = InputEventKind.Text, Text = text };

    /// <summary>An input method shows what it has so far; an empty text ends it.</summary>
    public static InputEvent Composing(string text, Range marked = default) => new() { Kind = InputEventKind.Composition, Text = text, Marked = marked };

    public static InputEvent MouseTo(Vector2 point) => new() { Kind = InputEventKind.MouseMove, Place = point };
    public static InputEvent MouseBy(Vector2 movement) => new() { Kind = InputEventKind.MouseMove, Movement = movement };
    public static InputEvent MouseDown(MouseButton button) => new() { Kind = InputEventKind.MouseDown, Code = (int)button };
    public static InputEvent MouseUp(MouseButton button) => new() { Kind = InputEventKind.MouseUp, Code = (int)button };
    public static InputEvent Turn(Vector2 wheel) => new() { Kind = InputEventKind.Wheel, Wheel = wheel };

    public static InputEvent TouchDown(int finger, Vector2 point) => new() { Kind = InputEventKind.TouchDown, Device = finger, Place = point };
    public static InputEvent TouchMove(int finger, Vector2 point) => new() { Kind = InputEventKind.TouchMove, Device = finger, Place = point };
    public static InputEvent TouchUp(int finger) => new() { Kind = InputEventKind.TouchUp, Device = finger };

    public static InputEvent PadAdded(int pad, string name) => new() { Kind = InputEventKind.PadAdded, Device = pad, Text = name };
    public static InputEvent PadRemoved(int pad) => new() { Kind = InputEventKind.PadRemoved, Device = pad };
    public static InputEvent PadDown(int pad, PadButton button) => new() { Kind = InputEventKind.PadDown, Device = pad, Code = (int)button };
    public static InputEvent PadUp(int pad, PadButton button) => new() { Kind = InputEventKind.PadUp, Device = pad, Code = (int)button };
    public static InputEvent PadMove(int pad, PadAxis axis, float value) => new() { Kind = InputEventKind.PadAxis, Device = pad, Code = (int)axis, Value = value };

    /// <summary>The window gets the keys, or no longer does; then all that is held counts as let go.</summary>
    public static InputEvent Focus(bool focused) => new() { Kind = InputEventKind.Focus, Code = focused ? 1 : 0 };

    private static char LetterOf(Key key) => key is >= Key.A and <= Key.Z ? (char)('a' + (key - Key.A)) : default;
}
