/// <summary>Shows the progress of a long press as a bar. If the button is released too early, the bar runs back.</summary>
[NotYetUsed("For actions that need a long press. All actions so far need a short one.")]
public class UI_ProgressButton : BehaviourBase
{
    /// <summary>How many times faster the bar runs back than it fills.</summary>
    private const float FallSpeed = 4;

    [Authored] private KxButton? _targetButton;
    [Authored] private Slider? _slider;

    /// <summary>
    /// A bar that was left partly filled when the element was disabled starts empty again.
    /// </summary>
    protected override void OnEnable() => OnLongPressEnd();

    protected override void OnStart()
    {
        if (!_targetButton.Exists())
            return;
        _targetButton.onLongPressProgress.Add(UpdateProgress);
        _targetButton.onLongPressEnd.Add(OnLongPressEnd);
        // A completed press empties the bar at once, through the same handler as the end of a
        // press. Only a cancelled press lets it run back.
        _targetButton.onLongPress.Add(OnLongPressEnd);
        _targetButton.onLongPressCancel.Add(OnLongPressCancel);
    }

    protected override void OnDestroy()
    {
        if (!_targetButton.Exists())
            return;
        _targetButton.onLongPressProgress.Remove(UpdateProgress);
        _targetButton.onLongPressEnd.Remove(OnLongPressEnd);
        _targetButton.onLongPress.Remove(OnLongPressEnd);
        _targetButton.onLongPressCancel.Remove(OnLongPressCancel);
    }

    public void UpdateProgress(float inProgress)
    {
        // The progress is written as it comes, without conversion to the slider's range.
        if (_slider.Exists())
            _slider.Value = inProgress;
    }

    public void OnLongPressEnd()
    {
        if (!_slider.Exists())
            return;
        // A bar still running back would otherwise overwrite the value set below.
        Tweens.Kill(_slider);
        _slider.Value = _slider.Min;
    }

    public void OnLongPressCancel()
    {
        if (!_slider.Exists())
            return;
        float pressSeconds = _targetButton.OrNull()?.LongPressDuration ?? KxButton.GLOBAL_BUTTON_LONGPRESS_DURATION;
        // The time grows with the filled part, so the bar falls at the same speed from any height.
        // On a slider from 0 to 1 with a press of 2 seconds, a bar at 0.5 needs 0.5 * 2 / 4 = 0.25
        // seconds.
        float seconds = (_slider.Value - _slider.Min) * pressSeconds / FallSpeed;
        Tweens.To(_slider, static slider => slider.Value, static (slider, value) => slider.Value = value, _slider.Min, seconds)
            .Eased(Ease.Linear);
    }
}
