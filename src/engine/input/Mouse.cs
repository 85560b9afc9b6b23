using System.Numerics;

namespace Tamsel.Engine;

public enum MouseButton { Left, Right, Middle, Back, Forward }

/// <summary>The mouse. Where there are fingers, the first one moves it and holds its left button.</summary>
public static class Mouse
{
    private const float PointsPerAxisUnit = 20;
    private const float AxisPerNotch = 0.1f;

    internal static readonly ButtonStates Buttons = new(5);

    /// <summary>In points from the window's lower left corner. Stays while the cursor is locked.</summary>
    public static Vector2 Position { get; internal set; }

    /// <summary>Movement of this frame in points; goes on while the cursor is locked.</summary>
    public static Vector2 Delta { get; internal set; }

    /// <summary>Notches of the wheel in this frame: x to the right, y away from the person.</summary>
    public static Vector2 Wheel { get; internal set; }

    /// <summary>The movement on the scale of a stick: 20 points in a frame count 1.</summary>
    public static Vector2 Axes => Delta / PointsPerAxisUnit;

    /// <summary>The wheel on the scale of a stick: a notch counts 0.1.</summary>
    public static float WheelAxis => Wheel.Y * AxisPerNotch;

    /// <summary>A finger stands for the mouse. Its touch events come too: whoever handles those leaves the mouse alone.</summary>
    public static bool FollowsTouch { get; internal set; }

    public static bool IsHeld(MouseButton button) => Buttons.IsHeld((int)button);
    public static bool WasPressed(MouseButton button) => Buttons.WasPressed((int)button);
    public static bool WasReleased(MouseButton button) => Buttons.WasReleased((int)button);

    public static bool AnyHeld => Buttons.HeldCount > 0;
    public static bool AnyPressed => Buttons.AnyPressed;
}
