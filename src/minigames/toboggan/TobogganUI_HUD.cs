/// <summary>Shows hits and time during a run, and darkens the picture while a stuck sled is put back.</summary>
public class TobogganUI_HUD : BehaviourBase
{
    public Label scoreText;
    public Label timeText;

    /// <summary>Covers the whole picture.</summary>
    public Graphic resetFade;

    /// <summary>Says what to do and which keys to press.</summary>
    [Authored] private SceneObject _help;
    [Authored] private Label _helpText;
    [Authored] private Label _keysText;

    private int _shownTenths = -1;

    protected override void OnCreate() => this.Listen<ControlDeviceChangedMessage>(_ => ShowKeys());

    public void UpdateScoreText()
    {
        var game = TobogganGameManager.instance!;
        scoreText.Text = $"{game.koboldsDestroyed}/{game.requiredKobolds}";
    }

    public void ShowTime(float seconds)
    {
        int tenths = (int)(seconds * 10);
        if (tenths == _shownTenths)
            return;
        _shownTenths = tenths;
        timeText.Text = GameTime.Write(tenths / 10f);
    }

    public void ShowHelp(bool show)
    {
        if (show == _help.ActiveSelf)
            return;
        _help.SetActive(show);
        _helpText.Text = LocalizationChartData.Format(LocalizationDefDefines.TOBOGGAN_GOAL, TobogganGameManager.instance!.requiredKobolds);
        ShowKeys();
    }

    // Fingers steer with the stick at the left of the screen.
    private void ShowKeys() => _keysText.Text = ControlHint.ShowsGamepad || CorePlatformManager.IsMobilePlatform()
        ? LocalizationChartData.GetString(LocalizationDefDefines.TOBOGGAN_KEYSPAD)
        : LocalizationChartData.Format(LocalizationDefDefines.TOBOGGAN_KEYS, Keyboard.NameOf(Key.A), Keyboard.NameOf(Key.D));
}
