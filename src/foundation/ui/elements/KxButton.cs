using Kx.Waiters;

/// <summary>Raised in each frame of a press, with its progress: 1 means that it has become a long press.</summary>
[Authored]
public class ProgressEvent : WiredEvent<float>;

/// <summary>
/// A button with events for long presses. After a click on any button, all buttons ignore clicks for a moment. A double click counts as one:
/// its second press must not turn a page that nobody has read.
/// </summary>
public class KxButton : Button
{
    public const float GLOBAL_BUTTON_LONGPRESS_DURATION = 0.5f;
    public const float GLOBAL_BUTTON_COOLDOWN = 0.25f;

    /// <summary>Seconds that players need to notice a window that they haven't asked for. Its animation takes part of them.</summary>
    private const double SecondsToNotice = 0.6;

    private static double _timeOfLastButtonPress, _ignoresPressesUntil, _ignoresKeysUntil;
    private static int _frameOfLastButtonPress = -1;

    [Authored] private ProgressEvent _onLongPressProgress = new();
    [Authored] private WiredEvent _onLongPressCancel = new();
    [Authored] private WiredEvent _onLongPress = new();
    [Authored] private WiredEvent _onLongPressStay = new();
    [Authored] private WiredEvent _onLongPressEnd = new();

    /// <summary>Seconds until a press counts as long. 0 or less for the usual duration.</summary>
    [Authored] private float _customLongPressDuration = -1;

    /// <summary>Whether each of several quick clicks counts.</summary>
    [Authored] private bool _ignorePressCooldown;

    /// <summary>False for a moment after a click on any button, and while <see cref="IgnoresPresses"/> is true.</summary>
    public static bool AcceptsClicks => !IgnoresPresses && _timeOfLastButtonPress + GLOBAL_BUTTON_COOLDOWN <= Clock.RealTime;

    /// <summary>Whether the player has pressed a button in this frame. What opens now is probably the answer.</summary>
    public static bool IsPressedNow => _frameOfLastButtonPress == Clock.FrameCount;

    /// <summary>True for a moment after <see cref="IgnoreHastyPresses"/>. Clicks, keys and gamepads then press no button.</summary>
    public static bool IgnoresPresses => Clock.RealTime < _ignoresPressesUntil;

    /// <summary>
    /// True while keys press no button: the player can't have read yet what they would press. Clicks and the back button may already count.
    /// </summary>
    public static bool IgnoresKeys => IgnoresPresses || Clock.RealTime < _ignoresKeysUntil;

    public override bool TakesPresses => !IgnoresPresses && !IsBeingAnswered;

    /// <summary>
    /// True while the last click on this button has asked for a message or question that is still loading. On slow machines, the second click of a
    /// double click comes during that time, and would ask again.
    /// </summary>
    private bool IsBeingAnswered => _frameOfPress == _frameOfLastButtonPress && CoreWindowManager.IsMessageComing;

    /// <summary>
    /// Makes all buttons ignore presses for a moment. Call this when buttons appear where the player is still pressing something, such as at the
    /// end of a game. It isn't needed for messages and queued windows.
    /// </summary>
    public static void IgnoreHastyPresses(double seconds = SecondsToNotice) =>
        _ignoresPressesUntil = Math.Max(_ignoresPressesUntil, Clock.RealTime + seconds);

    /// <summary>
    /// Makes all buttons ignore keys and gamepads until a moment after the last press, or until the player selects another button. The window
    /// manager calls this whenever another panel gets the focus.
    /// </summary>
    /// <param name="isMessage">Whether a message has come or gone. Players have to notice that, so the moment begins only now.</param>
    internal static void IgnoreHastyKeys(bool isMessage) =>
        _ignoresKeysUntil = Math.Max(_ignoresKeysUntil, (isMessage ? Clock.RealTime : _timeOfLastButtonPress) + SecondsToNotice);

    /// <summary>On slow machines, a second click can come while the window of the first one still fades out. It must do nothing.</summary>
    protected bool IsInClosingWindow => GetInParents<UI_Window>().OrNull() is { IsClosing: true };

    private int _frameOfPress;
    private bool _wasLongPressed;
    private bool _isStartingLongPress;
    private bool _isBeingLongPressed;
    private float _longPressCurrentDuration;

    public ProgressEvent onLongPressProgress => _onLongPressProgress;

    /// <summary>Raised if the button is released before the press becomes a long one.</summary>
    public WiredEvent onLongPressCancel => _onLongPressCancel;
    /// <summary>Raised when the press has lasted long enough.</summary>
    public WiredEvent onLongPress => _onLongPress;

    /// <summary>Raised in each frame after <see cref="onLongPress"/>, until the button is released.</summary>
    public WiredEvent onLongPressStay => _onLongPressStay;
    /// <summary>Raised when the button is released after a long press.</summary>
    public WiredEvent onLongPressEnd => _onLongPressEnd;

    public float LongPressDuration => _customLongPressDuration > 0 ? _customLongPressDuration : GLOBAL_BUTTON_LONGPRESS_DURATION;

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (!IsOn || !CanBeUsed)
            return;
        if (_wasLongPressed)
            _wasLongPressed = false;
        else if (TakesPresses && (_ignorePressCooldown || AcceptsClicks && pointer.ClickCount % 2 == 1))
            DoClick(pointer);
    }

    /// <summary>
    /// False while buttons ignore keys and gamepads. When a press has asked for a question, a hasty second one must not ask it again.
    /// </summary>
    public static bool AcceptsKeys
    {
        get
        {
            // Nobody has read a message behind the loading screen, nor just after it.
            if (CoreLoadingManager.ProgressScreenIsVisible)
                IgnoreHastyPresses();
            return !IgnoresKeys && !CoreWindowManager.IsMessageComing;
        }
    }

    public override void OnSubmit()
    {
        if (AcceptsKeys)
            base.OnSubmit();
    }

    /// <summary>Players who select a button themselves know what Enter will press, so it works at once.</summary>
    public override void OnMove(MoveDirection direction)
    {
        _ignoresKeysUntil = 0;
        base.OnMove(direction);
    }

    public virtual void DoClick(PointerEvent eventData)
    {
        if (IsInClosingWindow)
            return;
        _timeOfLastButtonPress = Clock.RealTime;
        _frameOfLastButtonPress = _frameOfPress = Clock.FrameCount;
        base.OnPointerClick(eventData);
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        // The last long press may have ended beside the button, without a click.
        _wasLongPressed = false;
        if (Interactable)
        {
            _longPressCurrentDuration = 0;
            WaitController.CancelWaitersWithID(this);
            _isStartingLongPress = true;
            WaitController.DoAfterWait(LongPressDuration, BeginLongPress).SetID(this);
        }
        base.OnPointerDown(pointer);
    }

    private void BeginLongPress()
    {
        _onLongPress.Invoke();
        // A slow press is a click too, except on buttons where a long press does something else.
        _wasLongPressed = _onLongPress.HasListeners;
        _isStartingLongPress = false;
        _isBeingLongPressed = true;
    }

    protected override void OnUpdate()
    {
        if (_isBeingLongPressed)
            _onLongPressStay.Invoke();
        else if (_isStartingLongPress)
        {
            _longPressCurrentDuration += Clock.DeltaTime;
            _onLongPressProgress.Invoke(_longPressCurrentDuration / LongPressDuration);
        }
    }

    public override void OnPointerUp(PointerEvent pointer)
    {
        EndLongPress();
        base.OnPointerUp(pointer);
    }

    public override void OnPointerExit(PointerEvent pointer)
    {
        EndLongPress();
        base.OnPointerExit(pointer);
    }

    private void EndLongPress()
    {
        if (!_isBeingLongPressed && !_isStartingLongPress)
            return;
        WaitController.CancelWaitersWithID(this);
        var ended = _isBeingLongPressed ? _onLongPressEnd : _onLongPressCancel;
        _isBeingLongPressed = _isStartingLongPress = false;
        ended.Invoke();
    }

    protected override void OnDisable()
    {
        if (_isStartingLongPress)
            WaitController.CancelWaitersWithID(this);
        _isStartingLongPress = _isBeingLongPressed = false;
    }

    /// <summary>Drops the references to the button's sprites, so that they can be unloaded.</summary>
    public void ClearAssetReferences() => Sprites = default;
}
