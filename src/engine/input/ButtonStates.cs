namespace Tamsel.Engine;

/// <summary>Which buttons of a device are held, and which changed in this frame.</summary>
internal sealed class ButtonStates(int count)
{
    private readonly bool[] _held = new bool[count];
    private readonly int[] _pressedAt = new int[count];
    private readonly int[] _releasedAt = new int[count];
    private int _lastPress;

    internal int Count => _held.Length;
    internal int HeldCount { get; private set; }
    internal bool AnyPressed => _lastPress == Clock.FrameCount && _lastPress > 0;

    internal bool IsHeld(int button) => (uint)button < (uint)_held.Length && _held[button];
    internal bool WasPressed(int button) => ChangedNow(_pressedAt, button);
    internal bool WasReleased(int button) => ChangedNow(_releasedAt, button);

    /// <param name="frames">The frame of each button's last change; 0 if there was none.</param>
    private static bool ChangedNow(int[] frames, int button) =>
        (uint)button < (uint)frames.Length && frames[button] == Clock.FrameCount && frames[button] > 0;

    /// <returns>False if the button was in this state already.</returns>
    internal bool Set(int button, bool held)
    {
        if ((uint)button >= (uint)_held.Length || _held[button] == held)
            return false;
        _held[button] = held;
        HeldCount += held ? 1 : -1;
        (held ? _pressedAt : _releasedAt)[button] = Clock.FrameCount;
        if (held)
            _lastPress = Clock.FrameCount;
        return true;
    }

    internal void Clear()
    {
        Array.Clear(_held);
        Array.Clear(_pressedAt);
        Array.Clear(_releasedAt);
        HeldCount = _lastPress = 0;
    }
}
