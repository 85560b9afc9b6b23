namespace Tamsel.Engine;

/// <summary>What a mouse binding can read: a button, or an axis in the range of <see cref="Mouse.Axes"/>.</summary>
public enum MouseInput { None, Left, Right, Middle, Back, Forward, MoveX, MoveY, Wheel }

/// <summary>What a gamepad binding can read.</summary>
public enum PadInput
{
    None,
    South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down, Left, Right,
    LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger,
}

/// <summary>Binds one key, button or axis to one action. May be changed while the game runs.</summary>
[Authored]
public sealed class Binding
{
    public int Action;

    // Only one of these is used: the one for the device of the binding's map.
    public Key Key;
    public MouseInput Mouse;
    public PadInput Pad;

    /// <summary>The number of an element of a custom controller.</summary>
    public int Element = -1;

    /// <summary>The binding moves the action's axis down instead of up, and doesn't count as pressing the action.</summary>
    public bool Negative;

    public bool Enabled = true;

    /// <summary>True for axes, false for buttons.</summary>
    public bool IsAxis => Mouse >= MouseInput.MoveX || Pad >= PadInput.LeftX;

    internal Binding Copy() => (Binding)MemberwiseClone();
}
