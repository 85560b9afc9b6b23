/// <summary>Plays one sound when a button is switched on and another when it is switched off.</summary>
public class UI_ToggleSoundPlayer : BehaviourBase
{
    [Authored] private TamselButton? _button;
    [Authored] private TamselAudioInfo? _audioInfoOn;
    [Authored] private TamselAudioInfo? _audioInfoOff;

    protected override void OnCreate()
    {
        _button = _button.OrNull() ?? Get<TamselButton>();
        if (_button.Exists())
            _button.toggleEvent.Add(OnToggle);
    }

    protected override void OnDestroy()
    {
        if (_button.Exists())
            _button.toggleEvent.Remove(OnToggle);
    }

    public void OnToggle(bool inIsOn) => (inIsOn ? _audioInfoOn : _audioInfoOff)?.Play(SceneObject);
}
