using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Buttons by their place: South is the lowest of the four on the right, whatever letter it bears.</summary>
public enum PadButton
{
    South, East, West, North, Back, Guide, Start, LeftStick, RightStick, LeftShoulder, RightShoulder, Up, Down, Left, Right,
}

/// <summary>Sticks go from -1 to 1, right and up; triggers from 0 to 1.</summary>
public enum PadAxis { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger }

/// <summary>One gamepad. After it was unplugged it stays at rest for good; plugged in again it is a new one.</summary>
public sealed class Gamepad
{
    private readonly float[] _axes = new float[6];
    internal readonly ButtonStates Buttons = new(15);

    internal Gamepad(int id, string name) => (Id, Name) = (id, name);

    public int Id { get; }
    public string Name { get; }
    public bool IsConnected { get; internal set; } = true;

    public bool IsHeld(PadButton button) => Buttons.IsHeld((int)button);
    public bool WasPressed(PadButton button) => Buttons.WasPressed((int)button);
    public bool WasReleased(PadButton button) => Buttons.WasReleased((int)button);

    public float Axis(PadAxis axis) => _axes[(int)axis];
    public Vector2 LeftStick => new(Axis(PadAxis.LeftX), Axis(PadAxis.LeftY));
    public Vector2 RightStick => new(Axis(PadAxis.RightX), Axis(PadAxis.RightY));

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
