/// <summary>
/// Fills both switches from GameSettingsManager each time the panel is enabled. A change by the
/// player is written to the settings at once, and the row is then shown again with the same value.
/// </summary>
public class UI_SettingsPanel_Help : BehaviourBase
{
    [Authored] private SwitchRow _overlays = new();
    [Authored] private SwitchRow _tooltips = new();

    protected override void OnEnable()
    {
        var settings = GameSettingsManager.instance;
        if (!settings.Exists())
            return;
        _overlays.Show(settings.HelpOverlaysOn);
        _tooltips.Show(settings.TooltipsOn);
    }

    [Callable]
    public void OnOverlaysChanged(bool inIsOn)
    {
        GameSettingsManager.instance!.HelpOverlaysOn = inIsOn;
        _overlays.Show(inIsOn);
    }

    [Callable]
    public void OnTooltipsChanged(bool inIsOn)
    {
        GameSettingsManager.instance!.TooltipsOn = inIsOn;
        _tooltips.Show(inIsOn);
    }
}
