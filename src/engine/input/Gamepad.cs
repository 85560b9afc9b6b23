using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Buttons are named by position, not by their labels: South is the lowest of the four on the right.</summary>
public enum PadButton
{
    South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down, Left, Right,
}

/// <summary>Sticks go from -1 to 1 (right and up are positive), triggers from 0 to 1.</summary>
public enum PadAxis { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger }

/// <summary>One gamepad. After it is unplugged, all its values stay at rest. Plugged in again, it becomes a new object.</summary>
public sealed class Gamepad
{
    private const float DeadZone = 0.12f;

    private readonly float[] _axes = new float[6];
    private readonly float[] _before = new float[6];
    internal readonly ButtonStates Buttons = new(15);

    internal Gamepad(int id, string name) => (Id, Name) = (id, name);

    public int Id { get; }
    public string Name { get; }
    public bool IsConnected { get; internal set; } = true;

    public bool IsHeld(PadButton button) => Buttons.IsHeld((int)button);
    public bool WasPressed(PadButton button) => Buttons.WasPressed((int)button);
    public bool AnyPressed => Buttons.AnyPressed;
    public bool WasReleased(PadButton button) => Buttons.WasReleased((int)button);

    public float Axis(PadAxis axis) => Read(_axes, axis);
    public Vector2 LeftStick => Stick(_axes, PadAxis.LeftX);
    public Vector2 RightStick => Stick(_axes, PadAxis.RightX);

    /// <summary>The axis in the last frame.</summary>
    internal float AxisBefore(PadAxis axis) => Read(_before, axis);

    private static float Read(float[] axes, PadAxis axis) => axis switch
    {
        PadAxis.LeftX or PadAxis.RightX => Stick(axes, axis).X,
        PadAxis.LeftY or PadAxis.RightY => Stick(axes, axis - 1).Y,
        _ => axes[(int)axis],
    };

    /// <summary>Ignores small tilts, because a released stick never rests exactly in the middle.</summary>
    private static Vector2 Stick(float[] axes, PadAxis x)
    {
        var tilt = new Vector2(axes[(int)x], axes[(int)x + 1]);
        float length = tilt.Length();
        return length <= DeadZone ? Vector2.Zero : tilt * ((length - DeadZone) / (1 - DeadZone) / length);
    }

    internal void BeginFrame() => _axes.CopyTo(_before, 0);

    internal bool SetAxis(int axis, float value)
    {
        if ((uint)axis >= (uint)_axes.Length)
            return false;
        _axes[axis] = Math.Clamp(value, -1, 1);
        return true;
    }

    internal void Rest()
    {
        for (int i = 0; i < Buttons.Count; i++)
            Buttons.Set(i, false);
        Array.Clear(_axes);
    }

    public override string ToString() => Name;
}
