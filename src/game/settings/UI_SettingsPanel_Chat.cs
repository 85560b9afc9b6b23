/// <summary>
/// Shows and changes the settings for chat bubbles and the chat filter. Each time the panel is
/// enabled, it reads both from GameSettingsManager. A click changes the setting there at once, but
/// only ApplySettings sends it to the server.
/// </summary>
public class UI_SettingsPanel_Chat : BehaviourBase
{
    [Authored] private SwitchRow _bubbles = new();
    [Authored] private SwitchRow _filter = new();

    protected override void OnEnable()
    {
        var settings = GameSettingsManager.instance;
        if (!settings.Exists())
            return;
        _bubbles.Show(settings.ChatBubblesOn);
        _filter.Show(settings.ChatIsFiltered);
    }

    [Callable]
    public void OnBubblesChanged(bool inIsOn)
    {
        GameSettingsManager.instance!.ChatBubblesOn = inIsOn;
        _bubbles.Show(inIsOn);
    }

    [Callable]
    public void OnFilterChanged(bool inIsOn)
    {
        GameSettingsManager.instance!.ChatIsFiltered = inIsOn;
        _filter.Show(inIsOn);
    }

    [Callable]
    public void BtnClicked_FilterInfo() => UI_Window_ChatFilterInfo.OpenWindow();
}
