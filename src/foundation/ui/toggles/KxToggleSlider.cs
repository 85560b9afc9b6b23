/// <summary>A switch with a handle that slides between "off" and "on".</summary>
public class KxToggleSlider : Widget, IPointerClick, ISubmit
{
    public enum ToggleTransition { None = 0, Fade = 1 }

    [Authored]
    public class ToggleEvent : WiredEvent<bool>;

    /// <summary>
    /// Only for the fade of graphic. The handle and the content take _tweenDuration.
    /// </summary>
    private const float FadeSeconds = 0.1f;

    /// <summary>
    /// With None, a change of value skips the slide and the colour change too, not just the fade.
    /// </summary>
    public ToggleTransition toggleTransition = ToggleTransition.Fade;

    /// <summary>Visible while the switch is on.</summary>
    public Graphic? graphic;

    /// <summary>Raised after each change, whether by the player or by code.</summary>
    public ToggleEvent onValueChanged = new();

    [Authored] private bool _isOn;
    [Authored] private Rect? _handleRect;
    [Authored] private Rect? _contentRect;
    [Authored] private Graphic? _contentGraphic;
    [Authored] private Color _contentColorOff = Color.White;
    [Authored] private Color _contentColorOn = Color.White;
    [Authored] private float _tweenDuration = 0.25f;

    // Heard when the player uses the switch.
    [Authored] private TamselAudioInfo? _soundOn;
    [Authored] private TamselAudioInfo? _soundOff;

    public bool isOn { get => _isOn; set => Set(value); }
    public float TweenDuration => _tweenDuration;
    public Rect? handleRect { get => _handleRect; set => Change(ref _handleRect, value); }
    public Rect? ContentRect { get => _contentRect; set => Change(ref _contentRect, value); }
    public Graphic? ContentGrpahic { get => _contentGraphic; set => Change(ref _contentGraphic, value); }
    public Color ContentColorOff { get => _contentColorOff; set => Change(ref _contentColorOff, value); }
    public Color ContentColorOn { get => _contentColorOn; set => Change(ref _contentColorOn, value); }

    /// <summary>
    /// Setters for parts and colours come through here. An equal value returns early, so it doesn't
    /// cut off a running slide. A different one takes effect at once, and a slide in progress jumps
    /// to its end.
    /// </summary>
    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        UpdateSliderVisuals(instant: true);
    }

    public void Set(bool value) => Set(value, sendCallback: true);

    /// <summary>
    /// Setting the present value does nothing, so a listener that sets the same value again causes
    /// no endless loop. With sendCallback false, the switch still moves, but onValueChanged isn't
    /// raised.
    /// </summary>
    public void Set(bool value, bool sendCallback)
    {
        if (_isOn == value)
            return;
        // Stored first, because PlayEffect reads it to find the end position, and listeners may
        // read isOn.
        _isOn = value;
        PlayEffect(toggleTransition == ToggleTransition.None);
        if (sendCallback)
            onValueChanged.Invoke(value);
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            SwitchOver();
    }

    public void OnSubmit() => SwitchOver();

    /// <summary>
    /// Clicks and submits both end here. The base.IsOn in the check belongs to Widget and is not
    /// this switch's own isOn.
    /// </summary>
    private void SwitchOver()
    {
        if (!base.IsOn || !CanBeUsed)
            return;
        // The sound is chosen after the change, so it fits the new value. Since sounds are played
        // only here, a change made by code is silent.
        Set(!_isOn);
        (_isOn ? _soundOn : _soundOff)?.Play(SceneObject);
    }

    protected override void OnEnable() => PlayEffect(instant: true);

    /// <summary>A switch often gets its value just after it was made. Players shouldn't see it slide there.</summary>
    protected override void OnStart() => PlayEffect(instant: true);

    /// <summary>
    /// The graphic is faded here and not in UpdateSliderVisuals, so a new colour or handle doesn't
    /// touch it.
    /// </summary>
    public void PlayEffect(bool instant)
    {
        graphic.OrNull()?.FadeTo(_isOn ? 1 : 0, instant ? 0 : FadeSeconds);
        UpdateSliderVisuals(instant);
    }

    public void UpdateSliderVisuals(bool instant)
    {
        // A click during the animation reverses it.
        Tweens.Kill(this);
        // A _tweenDuration of 0 also leads to the instant branches below.
        float seconds = instant ? 0 : _tweenDuration;
        Slide(_handleRect, seconds);
        Slide(_contentRect, seconds);
        if (!_contentGraphic.Exists())
            return;
        var color = _isOn ? _contentColorOn : _contentColorOff;
        if (seconds > 0)
            _contentGraphic.TweenColor(color, seconds).WithId(this);
        else
            _contentGraphic.Color = color;
    }

    /// <summary>
    /// The animation starts from the part's present anchor. If a switch is clicked again when its
    /// handle is at 0.6, the handle goes back from 0.6 to 0 and takes the full duration for it.
    /// </summary>
    private void Slide(Rect? part, float seconds)
    {
        if (!part.Exists())
            return;
        float end = _isOn ? 1 : 0;
        if (seconds > 0)
            Tweens.To(part, static p => p.AnchorMin.X, static (p, x) => SetAnchors(p, x), end, seconds).WithId(this);
        else
            SetAnchors(part, end);
    }

    /// <summary>
    /// Both anchors share one x while y runs from 0 to 1, so the part moves sideways and stays tied
    /// to the full height of its parent. Halfway, they are (0.5, 0) and (0.5, 1).
    /// </summary>
    private static void SetAnchors(Rect part, float x)
    {
        part.AnchorMin = new Vector2(x, 0);
        part.AnchorMax = new Vector2(x, 1);
    }
}
