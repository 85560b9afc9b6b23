/// <summary>Shows the frames per second.</summary>
public class UI_FPSLabel : BehaviourBase
{
    [Authored] private Label _fpsText;
    [Authored] private float _fpsUpdateInterval = 0.1f;

    private FrameRateMeter? _meter;

    protected override void OnUpdate()
    {
        // While time stands still, nothing is counted and the label keeps its last text.
        if (Clock.TimeScale <= 0)
            return;
        // Created on the first counted update with the interval of that moment; later changes to
        // the field have no effect.
        _meter ??= new FrameRateMeter { Interval = _fpsUpdateInterval };
        float last = _meter.Rate;
        if (_meter.Count() && _meter.Rate != last)
            _fpsText.Text = $"FPS: {_meter.Rate:F0}";
    }
}
