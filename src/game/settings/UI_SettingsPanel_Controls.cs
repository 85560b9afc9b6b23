public class UI_SettingsPanel_Controls : BehaviourBase
{
    [Authored] private Slider _sensitivity;
    [Authored] private KxTextLabel _sensitivityText;
    [Authored] private Toggle _invertCamera;

    protected override void OnStart()
    {
        if (!GameSettingsManager.instance.Exists())
            return;
        // The stored share is rounded, so the number may come out a little below the one that was chosen.
        float chosen = Maths.Lerp(_sensitivity.Min, _sensitivity.Max, GameSettingsManager.instance.CameraSensitivity);
        _sensitivity.SetSilently(MathF.Round(chosen));
        _sensitivityText.Text = ((int)_sensitivity.Value).ToString();
    }

    protected override void OnEnable()
    {
        if (GameSettingsManager.instance.Exists())
            _invertCamera.SetSilently(GameSettingsManager.instance.InvertCamera);
    }

    [Callable]
    public void OnSensitivityChanged(float inValue)
    {
        GameSettingsManager.instance!.CameraSensitivity = _sensitivity.Share;
        _sensitivityText.Text = ((int)inValue).ToString();
    }

    [Callable]
    public void OnInvertChanged(bool inIsOn) => GameSettingsManager.instance!.InvertCamera = inIsOn;

    [Callable]
    public void BtnClicked_Hotkeys() => UI_Window_Hotkeys.OpenWindow();
}
