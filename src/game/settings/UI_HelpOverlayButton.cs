/// <summary>Shows the button for help only if the player's settings say so.</summary>
public class UI_HelpOverlayButton : BehaviourBase
{
    // Listens until it is destroyed, not only while it is active: an inactive button must learn when to show again.
    protected override void OnStart()
    {
        this.Listen<GameSettingsManager.HelpOverlaysSettingChangedMessage>(OnSettingChanged);
        Refresh();
    }

    private void OnSettingChanged(GameSettingsManager.HelpOverlaysSettingChangedMessage message) => Refresh();

    public void Refresh()
    {
        if (!Core.IsResetting)
            SceneObject.SetActive(GameSettingsManager.instance.OrNull()?.HelpOverlaysOn ?? false);
    }
}
