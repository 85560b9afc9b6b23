// The button's look in each state. The engine's own transition between states runs as well.
public partial class TamselButton
{
    /// <summary>
    /// Only the change of size takes this time. The angle, colours and fades take the set's
    /// animationDuration, so the size can finish earlier or later than they do.
    /// </summary>
    private const float ScaleSeconds = 0.25f;

    /// <summary>
    /// Without a set, ShowState ends after the engine's own part, so the size, angle, toggle groups
    /// and toggle graphics stay as they are too.
    /// </summary>
    [Authored] private UI_ButtonColorSet? _colorSet;

    /// <summary>If true, the button isn't highlighted under the pointer, only while it is selected. For buttons with a UI_SelectOnHover.</summary>
    [Authored] private bool _marksOnlySelection;
    [Authored] private List<Graphic> _bgGraphics = [];
    [Authored] private List<UI_ColorizedIcon> _icons = [];
    [Authored] private List<KxTextLabel> _textElements = [];

    /// <summary>Changes its size and angle while the button is highlighted.</summary>
    [Authored] private Transform? _targetTransform;
    [Authored] private bool _useOverrideRotation;
    /// <summary>
    /// Degrees added to the target's original angle, in place of the set's rotationOffset, if
    /// _useOverrideRotation is true.
    /// </summary>
    [Authored] private float _overrideRotation = 1;
    [Authored] private List<ToggleGroup> _toggleGroups = [];
    [Authored] private List<ToggleGraphic> _toggleGraphics = [];

    /// <summary>
    /// The target's size and angle at rest, read once in OnCreate. Pop works from these and not
    /// from the current values, so a highlight that is interrupted halfway doesn't add up with the
    /// next one.
    /// </summary>
    private float _originalScale = 1;
    private float _originalRotation;

    /// <summary>A group that is only visible while the button is on or, if inverted, while it is off.</summary>
    [Authored]
    public class ToggleGroup
    {
        public AlphaGroup? canvasGroup;
        public bool inverted;
    }

    /// <summary>An image with one sprite for "on" and another for "off".</summary>
    [Authored]
    public class ToggleGraphic
    {
        public Graphic? graphic;
        public Sprite? spriteOn;
        public Sprite? spriteOff;

        /// <summary>
        /// Accepts only a Picture or a Shape; any other graphic, or none, logs an error. A missing
        /// sprite is assigned as null.
        /// </summary>
        internal void Show(bool isOn)
        {
            var sprite = (isOn ? spriteOn : spriteOff).OrNull();
            if (graphic.OrNull() is Picture image)
                image.Sprite = sprite;
            else if (graphic.OrNull() is Shape rectangle)
                rectangle.Sprite = sprite;
            else
                Dbg.LogError("Toggle Graphic does not have an Image or Rectangle assigned", graphic);
        }
    }

    public UI_ButtonColorSet? colorSet => _colorSet.OrNull();

    protected override void OnCreate()
    {
        if (!_targetTransform.Exists())
            return;
        _originalScale = _targetTransform.LocalScale.X;
        _originalRotation = _targetTransform.LocalAngles.Z;
    }

    /// <summary>Replaces the colour set and updates the colours at once.</summary>
    [NotYetUsed("Templates name the colours of their buttons.")]
    public void OverrideColorset(UI_ButtonColorSet inOverrideColorSet, bool inIsLocked)
    {
        _colorSet = inOverrideColorSet;
        _isLocked = inIsLocked;
        ShowState(WidgetState.Normal, instant: true);
    }

    /// <summary>
    /// Also runs when the switch changes while the state stays the same, as IsOn and
    /// SetIsOnNoNotify pass the current State. That is why everything that depends on _isOn is
    /// updated here.
    /// </summary>
    protected override void ShowState(WidgetState state, bool instant)
    {
        base.ShowState(state, instant);
        if (!_colorSet.Exists())
            return;
        // End the animation of the previous state, or it would overwrite the new colours.
        Tweens.Kill(this);
        // Pressed and Selected highlight in any case; _marksOnlySelection affects only the state
        // under the pointer.
        bool isHighlighted = state is WidgetState.Pressed or WidgetState.Selected || state == WidgetState.Highlighted && !_marksOnlySelection;
        var colors = _colorSet.Of(state == WidgetState.Disabled, isHighlighted, _isOn);
        // 0 makes Tint and Fade set their values directly, without an animation.
        float seconds = instant ? 0 : _colorSet.animationDuration;
        foreach (var graphic in _bgGraphics)
            Tint(graphic, colors.Background, seconds);
        foreach (var text in _textElements)
            Tint(text, colors.Text, seconds);
        foreach (var icon in _icons)
        {
            // Checked here because this overload of Tint, unlike the one for graphics, uses its
            // icon unchecked.
            if (icon.Exists())
                Tint(icon, colors.Icon1, colors.Icon2, seconds);
        }
        Pop(isHighlighted, instant, _colorSet);
        foreach (var group in _toggleGroups)
            Fade(group, seconds);
        foreach (var graphic in _toggleGraphics)
            graphic?.Show(_isOn);
    }

    private void Tint(Graphic? graphic, Color color, float seconds)
    {
        if (!graphic.Exists())
            return;
        if (seconds > 0)
            Start(graphic.TweenColor(color, seconds));
        else
            graphic.Color = color;
    }

    private void Tint(UI_ColorizedIcon icon, Color color1, Color color2, float seconds)
    {
        if (seconds <= 0)
        {
            icon.Color1 = color1;
            icon.Color2 = color2;
            return;
        }
        // Each colour needs its own animation. Both get the same id from Start, so they are ended
        // together.
        Start(Tweens.To(icon, static i => i.Color1, static (i, color) => i.Color1 = color, color1, seconds));
        Start(Tweens.To(icon, static i => i.Color2, static (i, color) => i.Color2 = color, color2, seconds));
    }

    private void Pop(bool isHighlighted, bool instant, UI_ButtonColorSet set)
    {
        if (!_targetTransform.Exists())
            return;
        // With an original scale of 1 and a set scale of 0.95, the highlighted size is 0.95, and
        // the next state without a highlight leads back to 1.
        float scale = isHighlighted ? _originalScale * set.scale : _originalScale;
        float highlightedRotation = _useOverrideRotation ? _overrideRotation : set.rotationOffset;
        float rotation = isHighlighted ? highlightedRotation : 0;
        // Replaces only Z. An original angle of 10 with an offset of 5 gives 15 while highlighted,
        // and 10 otherwise.
        var angles = _targetTransform.LocalAngles with { Z = _originalRotation + rotation };
        if (instant)
        {
            _targetTransform.LocalScale = new Vector3(scale);
            _targetTransform.LocalAngles = angles;
            return;
        }
        Start(_targetTransform.TweenScale(scale, ScaleSeconds));
        Start(_targetTransform.TweenLocalRotation(angles, set.animationDuration));
    }

    private void Fade(ToggleGroup? group, float seconds)
    {
        if (group?.canvasGroup.OrNull() is not { } shown)
            return;
        // On and not inverted, or off and inverted, gives true; the other two cases give false.
        bool visible = _isOn != group.inverted;
        // Switches at once, not at the end of the fade, so a group that is fading out no longer
        // blocks the pointer.
        shown.BlocksPointer = visible;
        if (seconds > 0)
            Start(shown.TweenAlpha(visible ? 1 : 0, seconds));
        else
            shown.Alpha = visible ? 1 : 0;
    }

    /// <summary>
    /// Every animation of this class must start here: the id is what lets ShowState end it when the
    /// next state comes. Unscaled time keeps it running while the game's time is slowed or stopped.
    /// </summary>
    private void Start(Tween tween) => tween.On(TweenTime.Unscaled).WithId(this);
}
