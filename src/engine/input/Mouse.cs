using System.Numerics;

namespace Tamsel.Engine;

public enum MouseButton { Left, Right, Middle, Back, Forward }

/// <summary>The mouse. On a touch screen, the first finger moves it and holds its left button.</summary>
public static class Mouse
{
    private const float PointsPerAxisUnit = 20;
    private const float AxisPerNotch = 0.1f;

    internal static readonly ButtonStates Buttons = new(5);

    /// <summary>In points from the window's lower left corner. Doesn't change while the cursor is locked.</summary>
    public static Vector2 Position { get; internal set; }

    /// <summary>The movement in this frame, in points. Also reported while the cursor is locked.</summary>
    public static Vector2 Delta { get; internal set; }

    /// <summary>Steps of the wheel in this frame: x to the right, y away from the user.</summary>
    public static Vector2 Wheel { get; internal set; }

    /// <summary>The movement in the range of a gamepad stick: 20 points per frame are 1.</summary>
    public static Vector2 Axes => Delta / PointsPerAxisUnit;

    /// <summary>The wheel in the range of a gamepad stick: one step is 0.1.</summary>
    public static float WheelAxis => Wheel.Y * AxisPerNotch;

    /// <summary>True while a finger moves the mouse. Code that handles touches itself should ignore the mouse then.</summary>
    public static bool FollowsTouch { get; internal set; }

    public static bool IsHeld(MouseButton button) => Buttons.IsHeld((int)button);
    public static bool WasPressed(MouseButton button) => Buttons.WasPressed((int)button);
    public static bool WasReleased(MouseButton button) => Buttons.WasReleased((int)button);

    public static bool AnyHeld => Buttons.HeldCount > 0;
    public static bool AnyPressed => Buttons.AnyPressed;
}
