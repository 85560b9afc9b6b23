/// <summary>Settings for graphics. They are applied when the settings window closes.</summary>
public class UI_SettingsPanel_Graphics : BehaviourBase
{
    [Authored] private UI_SettingsControl_ScreenMode _screenMode;
    [Authored] private UI_SettingsControl_GraphicsQuality _quality;
    [Authored] private KxTextLabel _resolutionText;
    [Authored] private Button _resolutionDown;
    [Authored] private Button _resolutionUp;

    private Resolution _selected;

    /// <summary>The panel that the player has opened. Null if there is nothing to apply.</summary>
    public static UI_SettingsPanel_Graphics? instance { get; private set; }

    protected override void OnStart()
    {
        if (ResolutionChecker.Resolution.Width == 0)
            ResolutionChecker.TakeFromWindow();
        _selected = ResolutionChecker.Resolution;
        instance = this;
        Refresh();
    }

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
    }

    public void Apply() => ResolutionChecker.ConfirmAndApplyResolutionSettings(_selected, _screenMode.IsFullscreen, _quality.Value);

    private int Position
    {
        get
        {
            for (int i = 0; i < ResolutionChecker.OrderedResolutions.Count; i++)
            {
                if (ResolutionChecker.OrderedResolutions[i] == _selected)
                    return i;
            }
            return -1;
        }
    }

    private void Refresh()
    {
        if (CorePlatformManager.IsMobilePlatform())
            return;
        _resolutionText.Text = ResolutionChecker.ResolutionText(_selected);
        int position = Position;
        _resolutionDown.Interactable = position > 0;
        _resolutionUp.Interactable = position < ResolutionChecker.OrderedResolutions.Count - 1;
    }

    [Callable]
    public void BtnClicked_ResolutionDown() => Select(Math.Max(Position - 1, 0));

    [Callable]
    public void BtnClicked_ResolutionUp() => Select(Math.Min(Position + 1, ResolutionChecker.OrderedResolutions.Count - 1));

    private void Select(int position)
    {
        if (position >= 0 && position < ResolutionChecker.OrderedResolutions.Count)
            _selected = ResolutionChecker.OrderedResolutions[position];
        Refresh();
    }
}
