/// <summary>
/// Gives each privacy control its current level at the start, with a callback that writes the
/// player's choice into GameSettingsManager. Voice chat is set up apart, because its level must be
/// loaded first. The statistics switch works with AnalyticsManager, so it is shown even when there
/// are no settings.
/// </summary>
public class UI_SettingsPanel_Privacy : BehaviourBase
{
    [Authored] private UI_SettingsControl_Privacy? _sanctuary;
    [Authored] private UI_SettingsControl_Privacy? _trading;
    [Authored] private UI_SettingsControl_Privacy? _goToPlayer;
    [Authored] private UI_SettingsControl_Privacy? _voiceChat;
    [Authored] private SwitchRow _statistics = new();

    protected override void OnStart()
    {
        _statistics.Show(!AnalyticsManager.IsOptedOut);
        var settings = GameSettingsManager.instance;
        if (!settings.Exists())
            return;
        _sanctuary.OrNull()?.Setup(settings.SanctuaryPrivacy, level => settings.SanctuaryPrivacy = level);
        _trading.OrNull()?.Setup(settings.TradingPrivacy, level => settings.TradingPrivacy = level);
        _goToPlayer.OrNull()?.Setup(settings.GoToPlayerPrivacy, level => settings.GoToPlayerPrivacy = level);
        if (_voiceChat.Exists() && _voiceChat.SceneObject.Active)
            SetupVoiceChat(settings, _voiceChat).FireAndForget();
    }

    [Callable]
    public void OnStatisticsChanged(bool inIsOn)
    {
        // The flag is the opposite of the switch: on stores false, off stores true.
        AnalyticsManager.IsOptedOut = !inIsOn;
        _statistics.Show(inIsOn);
    }

    private static async Task SetupVoiceChat(GameSettingsManager settings, UI_SettingsControl_Privacy control)
    {
        await settings.LoadVoiceChatPrivacy();
        // The control may have been destroyed during the wait.
        if (control.Exists())
            control.Setup(settings.VoiceChatPrivacy, level => settings.VoiceChatPrivacy = level);
    }
}
