/// <summary>
/// A mouse button for decorating. Presses on the interface don't count. Only one of the two buttons can count as held: a press of one ends that
/// of the other.
/// </summary>
internal sealed class DecoratingButton(MouseButton button)
{
    /// <summary>Longer presses on furniture move or turn it, shorter ones only select it.</summary>
    internal const float HoldTime = 0.15f;

    private bool _isDown;
    private SanctuaryObjectBase? _pressed;

    internal bool IsPressed { get; private set; }
    internal bool IsHeld { get; private set; }
    internal bool IsReleased { get; private set; }

    /// <summary>Where the mouse was when the button was last in use, and how far it has moved since the frame before.</summary>
    internal Vector3 Position { get; private set; }

    /// <inheritdoc cref="Position"/>
    internal Vector3 Delta { get; private set; }

    /// <summary>Seconds since the press on the selected furniture; -1 after any other press.</summary>
    internal float HoldTimer { get; private set; } = -1;

    /// <summary>The furniture that was pressed. Null as soon as the press ends.</summary>
    internal SanctuaryObjectBase? Pressed => _pressed.OrNull();

    /// <summary>Whether the press was long enough to move or turn the furniture.</summary>
    internal bool IsLong => HoldTimer > HoldTime;

    /// <summary>Where the mouse is. If the button was pressed or released in this frame, where that was: the mouse may have gone on since.</summary>
    internal Vector2 Place { get; private set; }

    private Vector3 MousePoint => new(Place, 0);

    /// <summary>Reads the button. Call this once in each frame.</summary>
    /// <param name="isTouchingUI">Whether the mouse is over the interface.</param>
    /// <param name="isInterrupted">Whether the other button was pressed.</param>
    internal void Read(bool isTouchingUI, bool isInterrupted)
    {
        IsPressed = !isTouchingUI && !isInterrupted && Mouse.WasPressed(button);
        // A tap on a touchpad, or a click during a long frame, can begin and end in the same frame. It must not count as held afterwards.
        IsReleased = (_isDown || IsPressed) && (isInterrupted || !Mouse.IsHeld(button));
        IsHeld = _isDown && !isInterrupted && Mouse.IsHeld(button);
        _isDown = (_isDown || IsPressed) && !IsReleased;
        Place = IsPressed ? Mouse.PressPlace(button) : Mouse.WasReleased(button) ? Mouse.ReleasePlace(button) : Mouse.Position;
    }

    internal void ResetTimer() => HoldTimer = -1;

    /// <summary>Follows the mouse while the button is in use.</summary>
    /// <param name="selected">The furniture that a press in this frame was on.</param>
    internal void Follow(SanctuaryObjectBase? selected)
    {
        if (IsPressed)
            (Delta, Position, _pressed) = (Vector3.Zero, MousePoint, selected);
        else if (IsHeld)
        {
            (Delta, Position) = (Position - MousePoint, MousePoint);
            if (Pressed.Exists())
                HoldTimer = MathF.Max(HoldTimer, 0) + Clock.UnscaledDeltaTime; // DeltaTime is limited, so slow frames would count too little
        }
        if (IsReleased)
            (Delta, _pressed) = (Vector3.Zero, null);
    }

    /// <summary>Counts a drag that began in the interface as one of furniture.</summary>
    internal void TakeOver(SanctuaryObjectBase dragged) =>
        (_isDown, _pressed, HoldTimer, Position) = (true, dragged, 2 * HoldTime, MousePoint);

    /// <summary>Holds another piece of furniture instead of the one that was pressed.</summary>
    internal void HoldInstead(SanctuaryObjectBase other) => _pressed = other;

    /// <summary>Ends the press. The player must press again before the button does anything.</summary>
    internal void LetGo() => (_isDown, _pressed, HoldTimer) = (false, null, -1);
}
