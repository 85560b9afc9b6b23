public class UI_SettingsPanel_Help : BehaviourBase
{
    [Authored] private Toggle _overlays;
    [Authored] private Toggle _tooltips;

    protected override void OnEnable()
    {
        var settings = GameSettingsManager.instance;
        if (!settings.Exists())
            return;
        _overlays.SetSilently(settings.HelpOverlaysOn);
        _tooltips.SetSilently(settings.TooltipsOn);
    }

    [Callable]
    public void OnOverlaysChanged(bool inIsOn) => GameSettingsManager.instance!.HelpOverlaysOn = inIsOn;

    [Callable]
    public void OnTooltipsChanged(bool inIsOn) => GameSettingsManager.instance!.TooltipsOn = inIsOn;
}
