using System.Numerics;

namespace Tamsel.Engine;

public enum MouseButton { Left, Right, Middle, Back, Forward }

/// <summary>The mouse. On a touch screen, the first finger moves it and holds its left button.</summary>
public static class Mouse
{
    private const float PointsPerAxisUnit = 20;
    private const float AxisPerNotch = 0.1f;

    internal static readonly ButtonStates Buttons = new(5);

    private static readonly Vector2[] _pressPlaces = new Vector2[Buttons.Count], _releasePlaces = new Vector2[Buttons.Count];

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

    /// <summary>Where the button was pressed last. In a long frame, the mouse may have moved on since.</summary>
    public static Vector2 PressPlace(MouseButton button) => _pressPlaces[(int)button];

    /// <summary>Where the button was released last.</summary>
    public static Vector2 ReleasePlace(MouseButton button) => _releasePlaces[(int)button];

    /// <returns>False if the button was in this state already.</returns>
    internal static bool Set(MouseButton button, bool held)
    {
        if (!Buttons.Set((int)button, held))
            return false;
        (held ? _pressPlaces : _releasePlaces)[(int)button] = Position;
        return true;
    }

    public static bool AnyHeld => Buttons.HeldCount > 0;
    public static bool AnyPressed => Buttons.AnyPressed;
}
