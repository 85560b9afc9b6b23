public class UI_SettingsPanel_Privacy : BehaviourBase
{
    [Authored] private UI_SettingsControl_Privacy? _sanctuary;
    [Authored] private UI_SettingsControl_Privacy? _trading;
    [Authored] private UI_SettingsControl_Privacy? _goToPlayer;
    [Authored] private UI_SettingsControl_Privacy? _voiceChat;

    protected override void OnStart()
    {
        var settings = GameSettingsManager.instance;
        if (!settings.Exists())
            return;
        _sanctuary.OrNull()?.Setup(settings.SanctuaryPrivacy, level => settings.SanctuaryPrivacy = level);
        _trading.OrNull()?.Setup(settings.TradingPrivacy, level => settings.TradingPrivacy = level);
        _goToPlayer.OrNull()?.Setup(settings.GoToPlayerPrivacy, level => settings.GoToPlayerPrivacy = level);
        _voiceChat.OrNull()?.Setup(settings.VoiceChatPrivacy, level => settings.VoiceChatPrivacy = level);
    }
}
