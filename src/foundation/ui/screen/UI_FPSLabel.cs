/// <summary>Shows the frames per second.</summary>
public class UI_FPSLabel : BehaviourBase
{
    [Authored] private Label _fpsText;
    [Authored] private float _fpsUpdateInterval = 0.1f;

    private float _fps;
    private float _lastFPS;
    private float _fpsAccumulator;
    private int _fpsFrames;
    private float _fpsTimeleft;

    protected override void OnUpdate()
    {
        if (Clock.TimeScale <= 0 || Clock.DeltaTime <= 0)
            return;
        _fpsTimeleft -= Clock.DeltaTime;
        _fpsAccumulator += Clock.TimeScale / Clock.DeltaTime;
        _fpsFrames++;
        if (_fpsTimeleft > 0)
            return;
        _fps = (_fpsAccumulator / _fpsFrames + _fps) * 0.5f;
        if (_fps != _lastFPS)
        {
            _fpsText.Text = $"FPS: {(int)_fps}";
            _lastFPS = _fps;
        }
        _fpsAccumulator = 0;
        _fpsFrames = 0;
        _fpsTimeleft = _fpsUpdateInterval;
    }
}
