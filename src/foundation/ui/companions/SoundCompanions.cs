// Sounds of controls.

/// <summary>Says whether a button was switched on or off.</summary>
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

/// <summary>Sounds when a slider is taken and when it is let go.</summary>
public class UI_SliderSoundPlayer : BehaviourBase, IPointerDown, IPointerUp
{
    [Authored] private TamselAudioEmitter? _sliderStartSound;
    [Authored] private TamselAudioEmitter? _sliderEndSound;

    // The names have always been the wrong way round, and content relies on it.
    public void OnPointerDown(PointerEvent pointer) => _sliderEndSound.OrNull()?.Play();

    public void OnPointerUp(PointerEvent pointer) => _sliderStartSound.OrNull()?.Play();
}
