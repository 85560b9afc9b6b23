public class UI_SettingsPanel_Chat : BehaviourBase
{
    [Authored] private Toggle _bubbles;
    [Authored] private Toggle _filter;

    protected override void OnEnable()
    {
        var settings = GameSettingsManager.instance;
        if (!settings.Exists())
            return;
        _bubbles.SetSilently(settings.ChatBubblesOn);
        _filter.SetSilently(settings.ChatIsFiltered);
    }

    [Callable]
    public void OnBubblesChanged(bool inIsOn) => GameSettingsManager.instance!.ChatBubblesOn = inIsOn;

    [Callable]
    public void OnFilterChanged(bool inIsOn) => GameSettingsManager.instance!.ChatIsFiltered = inIsOn;

    [Callable]
    public void BtnClicked_FilterInfo() => UI_Window_ChatFilterInfo.OpenWindow();
}
