namespace Tamsel.Engine;

/// <summary>What a mouse can steer an action with: buttons, and axes on the scale of <see cref="Mouse.Axes"/>.</summary>
public enum MouseInput { None, Left, Right, Middle, Back, Forward, MoveX, MoveY, Wheel }

/// <summary>What a gamepad can steer an action with.</summary>
public enum PadInput
{
    None,
    South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down, Left, Right,
    LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger,
}

/// <summary>One key, button or axis that steers one action. It may be changed while the game runs.</summary>
[Authored]
public sealed class Binding
{
    public int Action;

    // One of these says what it is bound to; its map says to which device that belongs.
    public Key Key;
    public MouseInput Mouse;
    public PadInput Pad;

    /// <summary>An element of a custom controller.</summary>
    public int Element = -1;

    /// <summary>It moves the action's axis down instead of up, and does not count as pressing it.</summary>
    public bool Negative;

    public bool Enabled = true;

    /// <summary>It gives more than on and off.</summary>
    public bool IsAxis => Mouse >= MouseInput.MoveX || Pad >= PadInput.LeftX;

    internal Binding Copy() => (Binding)MemberwiseClone();
}
