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
/// One action of a user on a device. Events of the system, of tests and of scripted players all have this form and are sent
/// through <see cref="Devices.Send"/>.
/// </summary>
public readonly record struct InputEvent
{
    public required InputEventKind Kind { get; init; }

    /// <summary>The number of the finger, from 0, or of the gamepad.</summary>
    public int Device { get; init; }

    /// <summary>The number of the key, button or axis. For focus events: 1 when gained, 0 when lost.</summary>
    public int Code { get; init; }

    /// <summary>The new value of an axis.</summary>
    public float Value { get; init; }

    /// <summary>The pointer's position in points. Null means that it hasn't moved.</summary>
    public Vector2? Place { get; init; }

    /// <summary>The pointer's movement in points. Null means that it follows from the position.</summary>
    public Vector2? Movement { get; init; }

    /// <summary>Steps of the wheel: x to the right, y away from the user.</summary>
    public Vector2 Wheel { get; init; }

    /// <summary>The typed text, the unfinished text of an input method, or the name of a gamepad.</summary>
    public string? Text { get; init; }

    /// <summary>The part of an unfinished text that the input method highlights, in characters.</summary>
    public Range Marked { get; init; }

    /// <summary>The character on the key in the user's layout, in lower case. For shortcuts. Keys such as arrows have none.</summary>
    public char Letter { get; init; }

    /// <summary>
    /// The character that the key types, for keys pressed while no text field was selected. The system sends text only to selected ones, and a long
    /// frame can select one after the press.
    /// </summary>
    public char Character { get; init; }

    /// <summary>True for the repeated events of a key that is held down. Set by <see cref="Devices"/>.</summary>
    public bool IsRepeat { get; init; }

    /// <summary>True if the system has taken the finger for a gesture of its own. What it has touched isn't clicked then.</summary>
    public bool IsCanceled { get; init; }

    /// <summary>The modifier keys held during the event. Set by <see cref="Devices"/>.</summary>
    public KeyModifiers Modifiers { get; init; }

    public Key Key => (Key)Code;
    public MouseButton MouseButton => (MouseButton)Code;
    public PadButton PadButton => (PadButton)Code;
    public PadAxis PadAxis => (PadAxis)Code;
    public Vector2 Position => Place ?? default;

    public static InputEvent KeyDown(Key key, char letter = default) =>
        new() { Kind = InputEventKind.KeyDown, Code = (int)key, Letter = letter != default ? letter : LetterOf(key) };

    public static InputEvent KeyUp(Key key) => new() { Kind = InputEventKind.KeyUp, Code = (int)key };

    /// <summary>Text for the selected text field. Key events alone type nothing.</summary>
    public static InputEvent Typed(string text) => new() { Kind = InputEventKind.Text, Text = text };

    /// <summary>The unfinished text of an input method. An empty text ends it.</summary>
    public static InputEvent Composing(string text, Range marked = default) =>
        new() { Kind = InputEventKind.Composition, Text = text, Marked = marked };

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
    public static InputEvent PadMove(int pad, PadAxis axis, float value) =>
        new() { Kind = InputEventKind.PadAxis, Device = pad, Code = (int)axis, Value = value };

    /// <summary>The window has gained or lost the keyboard focus. Losing it releases everything that is held.</summary>
    public static InputEvent Focus(bool focused) => new() { Kind = InputEventKind.Focus, Code = focused ? 1 : 0 };

    private static char LetterOf(Key key) => key is >= Key.A and <= Key.Z ? (char)('a' + (key - Key.A)) : default;
}
