using Kx.Waiters;

/// <summary>Raised while a press goes on, with the share of its time that has passed.</summary>
[Authored]
public class ProgressEvent : WiredEvent<float>;

/// <summary>A button that tells of long presses. All buttons share one pause after a click, so that two of them never answer to one impulse.</summary>
public class KxButton : Button
{
    public const float GLOBAL_BUTTON_LONGPRESS_DURATION = 0.5f;
    public const float GLOBAL_BUTTON_COOLDOWN = 0.25f;

    private static double _timeOfLastButtonPress;

    [Authored] private ProgressEvent _onLongPressProgress = new();
    [Authored] private WiredEvent _onLongPressCancel = new();
    [Authored] private WiredEvent _onLongPress = new();
    [Authored] private WiredEvent _onLongPressStay = new();
    [Authored] private WiredEvent _onLongPressEnd = new();

    /// <summary>0 and less for the usual one.</summary>
    [Authored] private float _customLongPressDuration = -1;
    [Authored] private bool _ignorePressCooldown;

    private bool _wasLongPressed;
    private bool _isStartingLongPress;
    private bool _isBeingLongPressed;
    private float _longPressCurrentDuration;

    public ProgressEvent onLongPressProgress => _onLongPressProgress;

    /// <summary>Let go too early.</summary>
    public WiredEvent onLongPressCancel => _onLongPressCancel;
    public WiredEvent onLongPress => _onLongPress;

    /// <summary>Each frame after <see cref="onLongPress"/>, until it is let go.</summary>
    public WiredEvent onLongPressStay => _onLongPressStay;
    public WiredEvent onLongPressEnd => _onLongPressEnd;

    public float LongPressDuration => _customLongPressDuration > 0 ? _customLongPressDuration : GLOBAL_BUTTON_LONGPRESS_DURATION;

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (!IsOn || !CanBeUsed)
            return;
        if (_wasLongPressed)
            _wasLongPressed = false;
        else if (_ignorePressCooldown || _timeOfLastButtonPress + GLOBAL_BUTTON_COOLDOWN <= Clock.RealTime)
            DoClick(pointer);
    }

    public virtual void DoClick(PointerEvent eventData)
    {
        _timeOfLastButtonPress = Clock.RealTime;
        base.OnPointerClick(eventData);
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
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
        _wasLongPressed = true;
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

    /// <summary>Lets go of the sprites of its states, so that they can be unloaded.</summary>
    public void ClearAssetReferences() => Sprites = default;
}
