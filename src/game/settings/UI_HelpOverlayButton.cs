/// <summary>A button that is there while the player wants help on the screen.</summary>
public class UI_HelpOverlayButton : BehaviourBase
{
    // Switched off, it must still learn when it is wanted again.
    protected override void OnStart()
    {
        CoreMessageManager.AddListener<GameSettingsManager.HelpOverlaysSettingChangedMessage>(OnSettingChanged);
        Refresh();
    }

    protected override void OnDestroy() => CoreMessageManager.RemoveListener<GameSettingsManager.HelpOverlaysSettingChangedMessage>(OnSettingChanged);

    private void OnSettingChanged(GameSettingsManager.HelpOverlaysSettingChangedMessage message) => Refresh();

    public void Refresh()
    {
        if (!Core.IsResetting)
            SceneObject.SetActive(GameSettingsManager.instance.OrNull()?.HelpOverlaysOn ?? false);
    }
}
