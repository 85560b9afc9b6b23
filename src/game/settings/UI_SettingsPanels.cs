/// <summary>A volume with its number; a crossed-out sign at nought.</summary>
[Authored]
public class VolumeRow
{
    public Slider slider;
    public KxTextLabel text;
    public SceneObject noSound;

    /// <summary>
    /// Runs inside the slider's own change handlers too, by way of Refresh. The slider is therefore
    /// set silently, so that showing a value doesn't count as another change.
    /// </summary>
    public void Show(float volume)
    {
        slider.SetSilently(volume);
        // The cast cuts off the fraction, so 0.756 shows as 75. A volume of 0.004 shows the number
        // 0 and not the sign, which needs exactly 0.
        text.Text = ((int)(volume * 100)).ToString();
        CoreSharedUtils.SetActive(noSound, volume == 0);
        CoreSharedUtils.SetActive(text.SceneObject, volume != 0);
    }
}

/// <summary>
/// Shows the volumes of two managers, one for music and sound and one for voice. Either may be
/// missing, and its rows then keep what they showed before. Every change goes to the manager first
/// and is then read back by Refresh, so the rows show what the managers hold.
/// </summary>
public class UI_SettingsPanel_Audio : BehaviourBase
{
    [Authored] private VolumeRow _music = new();
    [Authored] private VolumeRow _sound = new();
    [Authored] private VolumeRow _voice = new();

    protected override void OnEnable() => Refresh();

    private void Refresh()
    {
        if (CoreAudioManager.coreInstance is var audio && audio.Exists())
        {
            _music.Show(audio.MusicVolume);
            _sound.Show(audio.SoundVolume);
        }
        if (TamselVoiceManager.instance is var voice && voice.Exists())
            _voice.Show(voice.VoiceVolume);
    }

    [Callable]
    public void OnMusicChanged(float inVolume)
    {
        if (CoreAudioManager.coreInstance.Exists())
            CoreAudioManager.coreInstance.MusicVolume = inVolume;
        Refresh();
    }

    [Callable]
    public void OnSoundChanged(float inVolume)
    {
        if (CoreAudioManager.coreInstance.Exists())
            CoreAudioManager.coreInstance.SoundVolume = inVolume;
        Refresh();
    }

    [Callable]
    public void OnVoiceChanged(float inVolume)
    {
        if (TamselVoiceManager.instance.Exists())
            TamselVoiceManager.instance.VoiceVolume = inVolume;
        Refresh();
    }
}

/// <summary>
/// Reads both toggles again on each enabling, so changes made elsewhere appear when the panel comes
/// back. The handlers write straight to GameSettingsManager and rely on it being there.
/// </summary>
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
}

/// <summary>
/// Both toggles are set silently from the settings, so that filling the panel doesn't write the
/// values back through the handlers.
/// </summary>
public class UI_SettingsPanel_Help : BehaviourBase
{
    [Authored] private Toggle _overlays;
    [Authored] private Toggle _tooltips;

    protected override void OnEnable()
    {
        var settings = GameSettingsManager.instance;
        if (!settings.Exists())
            return;
        _overlays.SetSilently(settings.HelpOverlaysOn);
        _tooltips.SetSilently(settings.TooltipsOn);
    }

    [Callable]
    public void OnOverlaysChanged(bool inIsOn) => GameSettingsManager.instance!.HelpOverlaysOn = inIsOn;

    [Callable]
    public void OnTooltipsChanged(bool inIsOn) => GameSettingsManager.instance!.TooltipsOn = inIsOn;
}

public class UI_SettingsPanel_Controls : BehaviourBase
{
    [Authored] private Slider _sensitivity;
    [Authored] private KxTextLabel _sensitivityText;
    [Authored] private Toggle _invertCamera;

    protected override void OnStart()
    {
        if (!GameSettingsManager.instance.Exists())
            return;
        // The setting holds a share of the slider's range, not the slider's value. With a range
        // from 1 to 10, a share of 0.5 gives 1 + 9 * 0.5 = 5.5, which the cast turns into 5.
        _sensitivity.SetSilently((int)(_sensitivity.Min + (_sensitivity.Max - _sensitivity.Min) * GameSettingsManager.instance.CameraSensitivity));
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
        // Stores the share, which OnStart turns back into a slider value. The value that is passed
        // in only serves the text, so a new range for the slider needs no change to stored
        // settings.
        GameSettingsManager.instance!.CameraSensitivity = _sensitivity.Share;
        _sensitivityText.Text = ((int)inValue).ToString();
    }

    [Callable]
    public void OnInvertChanged(bool inIsOn) => GameSettingsManager.instance!.InvertCamera = inIsOn;

    [Callable]
    public void BtnClicked_Hotkeys() => UI_Window_Hotkeys.OpenWindow();
}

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
        // Controls that are missing are skipped. Each callback keeps the settings object found
        // here and writes the new level into it.
        _sanctuary.OrNull()?.Setup(settings.SanctuaryPrivacy, level => settings.SanctuaryPrivacy = level);
        _trading.OrNull()?.Setup(settings.TradingPrivacy, level => settings.TradingPrivacy = level);
        _goToPlayer.OrNull()?.Setup(settings.GoToPlayerPrivacy, level => settings.GoToPlayerPrivacy = level);
        _voiceChat.OrNull()?.Setup(settings.VoiceChatPrivacy, level => settings.VoiceChatPrivacy = level);
    }
}

/// <summary>What it shows takes effect when the window closes.</summary>
public class UI_SettingsPanel_Graphics : BehaviourBase
{
    [Authored] private UI_SettingsControl_ScreenMode _screenMode;
    [Authored] private UI_SettingsControl_GraphicsQuality _quality;
    [Authored] private KxTextLabel _resolutionText;
    [Authored] private Button _resolutionDown;
    [Authored] private Button _resolutionUp;

    /// <summary>
    /// The size that the buttons have picked. Nothing happens to the window until Apply hands it
    /// on.
    /// </summary>
    private Resolution _selected;

    /// <summary>The one that was shown, so that there is something to apply.</summary>
    public static UI_SettingsPanel_Graphics? instance { get; private set; }

    protected override void OnStart()
    {
        // A width of 0 means that no size is known yet, so the window's own is taken before it is
        // copied.
        if (ResolutionChecker.Resolution.Width == 0)
            ResolutionChecker.TakeFromWindow();
        _selected = ResolutionChecker.Resolution;
        instance = this;
        Refresh();
    }

    protected override void OnDestroy()
    {
        // Another panel may have taken the place since, and it must stay reachable.
        if (instance == this)
            instance = null;
    }

    public void Apply() => ResolutionChecker.ConfirmAndApplyResolutionSettings(_selected, _screenMode.IsFullscreen, _quality.Value);

    /// <summary>
    /// Where the selected size stands in the ordered list, or -1 if it isn't there, as can happen
    /// with a size taken from the window. It is searched for on each call, so it stays right when
    /// the list changes.
    /// </summary>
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
        // With three sizes, position 0 turns off the lower button and position 2 the upper one. At
        // -1 only the upper one works, since -1 is less than 2.
        _resolutionDown.Interactable = position > 0;
        _resolutionUp.Interactable = position < ResolutionChecker.OrderedResolutions.Count - 1;
    }

    [Callable]
    public void BtnClicked_ResolutionDown() => Select(Math.Max(Position - 1, 0));

    /// <summary>
    /// From -1 this leads to 0, the first size in the list. With an empty list it gives -1, which
    /// Select ignores.
    /// </summary>
    [Callable]
    public void BtnClicked_ResolutionUp() => Select(Math.Min(Position + 1, ResolutionChecker.OrderedResolutions.Count - 1));

    /// <summary>
    /// Takes a position in the list. One outside it leaves the selection as it was, which covers
    /// the 0 that the lower button passes for an empty list.
    /// </summary>
    private void Select(int position)
    {
        if (position >= 0 && position < ResolutionChecker.OrderedResolutions.Count)
            _selected = ResolutionChecker.OrderedResolutions[position];
        Refresh();
    }
}
