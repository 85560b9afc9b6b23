/// <summary>The game's standard slider. Parts of it can look different while it is disabled.</summary>
public class KxTamselSlider : Slider
{
    [Authored] private List<UI_ToggleButtonGraphic.ToggleGraphic> _toggleGraphics = [];
    [Authored] private List<UI_ToggleButtonGraphic.ToggleCanvasGroup> _toggleGroups = [];
    [Authored] private List<UI_ToggleButtonGraphic.ToggleUIEffect> _toggleEffects = [];

    /// <summary>
    /// The parts follow after the base class has shown the state. They animate at their own speed,
    /// as instant isn't passed on to them.
    /// </summary>
    protected override void ShowState(WidgetState state, bool instant)
    {
        base.ShowState(state, instant);
        Refresh(state);
    }

    /// <summary>
    /// A slider has no "on" or "off", so graphics and groups are told "on" and only the disabled
    /// flag varies.
    /// </summary>
    public virtual void Refresh(WidgetState inState)
    {
        bool isDisabled = inState == WidgetState.Disabled;
        foreach (var graphic in _toggleGraphics)
            graphic.OnToggle(true, isDisabled);
        foreach (var group in _toggleGroups)
            group.OnToggle(true, isDisabled);
        // Effects know no disabled state, so "disabled" is passed as "off". An inverted effect
        // thus appears while the slider is disabled.
        foreach (var effect in _toggleEffects)
            effect.OnToggle(!isDisabled);
    }
}
