using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Lets the mouse play the fingers on a touch screen, to try touch controls without one. The left button is one finger. The right one is
/// two fingers that mirror each other around the middle of the window, for pinching. The middle one is two fingers side by side.
/// </summary>
public static class MouseFingers
{
    private const float Gap = 80;

    private static MouseButton? _held;
    private static Vector2 _place;

    public static bool IsOn { get; set; }

    /// <summary>Turns an event of the mouse into those of fingers.</summary>
    /// <returns>False if the event is none of the mouse.</returns>
    internal static bool Translate(in InputEvent e, Action<InputEvent> apply)
    {
        if (!IsOn || e.Kind is not (InputEventKind.MouseMove or InputEventKind.MouseDown or InputEventKind.MouseUp))
            return false;
        _place = e.Place ?? _place + (e.Movement ?? Vector2.Zero);
        if (e.Kind == InputEventKind.MouseDown && _held is null)
        {
            _held = e.MouseButton;
            apply(InputEvent.TouchDown(0, _place));
            if (_held != MouseButton.Left)
                apply(InputEvent.TouchDown(1, Second));
        }
        else if (e.Kind == InputEventKind.MouseUp && e.MouseButton == _held)
        {
            apply(InputEvent.TouchUp(0));
            apply(InputEvent.TouchUp(1));
            _held = null;
        }
        else if (_held is not null)
        {
            apply(InputEvent.TouchMove(0, _place));
            apply(InputEvent.TouchMove(1, Second));
        }
        return true;
    }

    private static Vector2 Second => _held == MouseButton.Right ? Screen.Size - _place : _place + new Vector2(Gap, 0);

    internal static void Clear() => (_held, IsOn) = (null, false);
}
