/// <summary>
/// Sets the camera's sensitivity and whether it is inverted. The handlers write to
/// GameSettingsManager, where a change counts at once but waits for ApplySettings to be stored. The
/// slider is filled once at the start, the check box each time the panel is enabled.
/// </summary>
public class UI_SettingsPanel_Controls : BehaviourBase
{
    /// <summary>Goes from 1 to 100 percent, because these numbers come back from the server as they were chosen.</summary>
    [Authored] private Slider _sensitivity;
    [Authored] private KxTextLabel _sensitivityText;
    [Authored] private SwitchRow _invertCamera = new();

    protected override void OnStart()
    {
        if (!GameSettingsManager.instance.Exists())
            return;
        // Rounds because the cast below cuts off fractions: with a maximum of 100, a sensitivity
        // of 0.37 must show as 37, not 36.
        _sensitivity.SetSilently(MathF.Round(_sensitivity.Max * GameSettingsManager.instance.CameraSensitivity));
        _sensitivityText.Text = ((int)_sensitivity.Value).ToString();
    }

    protected override void OnEnable()
    {
        if (GameSettingsManager.instance.Exists())
            _invertCamera.Show(GameSettingsManager.instance.InvertCamera);
    }

    [Callable]
    public void OnSensitivityChanged(float inValue)
    {
        GameSettingsManager.instance!.CameraSensitivity = inValue / _sensitivity.Max;
        _sensitivityText.Text = ((int)inValue).ToString();
    }

    [Callable]
    public void OnInvertChanged(bool inIsOn)
    {
        GameSettingsManager.instance!.InvertCamera = inIsOn;
        _invertCamera.Show(inIsOn);
    }

    [Callable]
    public void BtnClicked_Hotkeys() => UI_Window_Hotkeys.OpenWindow();
}
