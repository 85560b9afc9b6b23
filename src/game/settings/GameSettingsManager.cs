using PrivacyLevel = PrivacySetting.PrivacyLevel;

/// <summary>
/// What the player has set. Most of it belongs to the account and follows the player to every device. Changes show at once
/// and are stored by <see cref="ApplySettings"/>.
/// </summary>
public class GameSettingsManager : SingletonManagerBase<GameSettingsManager>
{
    public enum ControlSetting { Standard = 0, Simplified = 5, FirstPerson = 10 }

    /// <summary>Sent when the player switches the explanations of a screen on or off.</summary>
    public class HelpOverlaysSettingChangedMessage(bool helpOverlaysOn) : Message
    {
        public readonly bool HelpOverlaysOn = helpOverlaysOn;
    }

    private const string FollowKey = "CameraFollowSetting";
    private const string OrbitToggleKey = "CameraOrbitToggleModeSetting";
    private const float SensitivityPrecision = 1000;
    private const float LeastSensitivity = 0.01f;

    [Authored] private CachedUserVar _helpOverlaysUserVar = new();
    [Authored] private CachedUserVar _tooltipsUserVar = new();
    [Authored] private CachedUserVar _chatBubblesUserVar = new();
    [Authored] private CachedUserVar _chatFilterUserVar = new();
    [Authored] private CachedUserVar _controlModeUserVar = new();
    [Authored] private CachedUserVar _invertCameraUserVar = new();
    [Authored] private CachedUserVar _cameraSensitivityUserVar = new();
    [Authored] private CachedUserVar _motionBlurUserVar = new();
    [Authored] private CachedUserVar _sanctuaryPrivacyUserVar = new();
    [Authored] private CachedUserVar _tradingPrivacyUserVar = new();
    [Authored] private CachedUserVar _goToPlayerPrivacyUserVar = new();

    private bool? _helpOverlaysOn, _tooltipsOn, _chatBubblesOn, _chatIsFiltered, _invertCamera;
    private bool? _cameraFollowSetting, _cameraOrbitToggleModeSetting;
    private float? _cameraSensitivity;
    private ControlSetting? _controlMode;
    private PrivacyLevel? _sanctuaryPrivacy, _tradingPrivacy, _goToPlayerPrivacy, _voiceChatPrivacy, _sentVoiceChatPrivacy;

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void Init()
    {
        base.Init();
        CoreMessageManager.AddListener<LoginCompleteMessage>(OnLoginComplete);
        this.AddDebugButtons();
    }

    public override void Deinit()
    {
        base.Deinit();
        CoreMessageManager.RemoveListener<LoginCompleteMessage>(OnLoginComplete);
        this.RemoveDebugButtons();
    }

    /// <summary>Another player has other settings, those that this device keeps included.</summary>
    private void OnLoginComplete(LoginCompleteMessage message)
    {
        _helpOverlaysOn = _tooltipsOn = _chatBubblesOn = _chatIsFiltered = _invertCamera = null;
        _cameraFollowSetting = _cameraOrbitToggleModeSetting = null;
        _cameraSensitivity = null;
        _controlMode = null;
        _sanctuaryPrivacy = _tradingPrivacy = _goToPlayerPrivacy = null;
    }

    // --- Interface and chat -------------------------------------------------------------------------------------

    public bool HelpOverlaysOn
    {
        get => _helpOverlaysOn ??= _helpOverlaysUserVar.Value != 0;
        set
        {
            if (HelpOverlaysOn == value)
                return;
            _helpOverlaysOn = value;
            CoreMessageManager.SendMessage(new HelpOverlaysSettingChangedMessage(value));
        }
    }

    public bool TooltipsOn
    {
        get => _tooltipsOn ??= _tooltipsUserVar.Value != 0;
        set => _tooltipsOn = value;
    }

    public bool ChatBubblesOn
    {
        get => _chatBubblesOn ??= _chatBubblesUserVar.Value != 0;
        set => _chatBubblesOn = value;
    }

    public bool ChatIsFiltered
    {
        get => _chatIsFiltered ??= _chatFilterUserVar.Value != 0;
        set
        {
            if (ChatIsFiltered == value)
                return;
            _chatIsFiltered = value;
            CoreMessageManager.SendMessage(new ChatFilterSettingChangedMessage(value));
        }
    }

    // --- Camera and movement ------------------------------------------------------------------------------------

    /// <summary>Takes the place of what the player has chosen, until it is none again.</summary>
    public ControlSetting? OverrideControlMode { get; set; }

    public ControlSetting ControlMode
    {
        get => OverrideControlMode ?? (_controlMode ??= (ControlSetting)_controlModeUserVar.Value);
        set => _controlMode = value;
    }

    public bool InvertCamera
    {
        get => _invertCamera ??= _invertCameraUserVar.Value != 0;
        set => _invertCamera = value;
    }

    public float CameraSensitivity
    {
        get => Math.Max(LeastSensitivity, _cameraSensitivity ??= _cameraSensitivityUserVar.Value / SensitivityPrecision);
        set => _cameraSensitivity = MathF.Round(value * SensitivityPrecision) / SensitivityPrecision;
    }

    /// <summary>The camera turns with the creature. A choice of this device.</summary>
    public bool CameraFollowSetting
    {
        get => _cameraFollowSetting ??= LocalSaveManager.instance.GetBool(FollowKey, true, inUseUserID: true);
        set
        {
            if (CameraFollowSetting != value)
                LocalSaveManager.instance.SetBool(FollowKey, (_cameraFollowSetting = value).Value, inUseUserID: true);
        }
    }

    /// <summary>A click of the orbit button locks the pointer and turns the camera until the next one. A choice of this device.</summary>
    public bool CameraOrbitToggleModeSetting
    {
        get => _cameraOrbitToggleModeSetting ??= LocalSaveManager.instance.GetBool(OrbitToggleKey, false, inUseUserID: true);
        set
        {
            if (CameraOrbitToggleModeSetting != value)
                LocalSaveManager.instance.SetBool(OrbitToggleKey, (_cameraOrbitToggleModeSetting = value).Value, inUseUserID: true);
        }
    }

    /// <summary>Always off, whatever an older client has stored.</summary>
    public bool IsMotionBlurEnabled => false;

    // --- Privacy ------------------------------------------------------------------------------------------------

    public PrivacyLevel SanctuaryPrivacy
    {
        get => _sanctuaryPrivacy ??= (PrivacyLevel)_sanctuaryPrivacyUserVar.Value;
        set => _sanctuaryPrivacy = value;
    }

    public PrivacyLevel TradingPrivacy
    {
        get => _tradingPrivacy ??= (PrivacyLevel)_tradingPrivacyUserVar.Value;
        set => _tradingPrivacy = value;
    }

    public PrivacyLevel GoToPlayerPrivacy
    {
        get => _goToPlayerPrivacy ??= (PrivacyLevel)_goToPlayerPrivacyUserVar.Value;
        set => _goToPlayerPrivacy = value;
    }

    /// <summary>Kept with the player's profile; everyone before the login has read that.</summary>
    public PrivacyLevel VoiceChatPrivacy
    {
        get => _voiceChatPrivacy ?? PrivacyLevel.Everyone;
        set => _voiceChatPrivacy = value;
    }

    public void ParsePrivacyData(UserProfilePrivacyResponse inResponse) =>
        _sentVoiceChatPrivacy = _voiceChatPrivacy = UserProfilePrivacyResponse.GetPrivacySetting(inResponse.voice_chat);

    // --- Storing ------------------------------------------------------------------------------------------------

    /// <summary>Tells the servers what has changed.</summary>
    public void ApplySettings()
    {
        Store(_helpOverlaysUserVar, HelpOverlaysOn);
        Store(_tooltipsUserVar, TooltipsOn);
        Store(_chatBubblesUserVar, ChatBubblesOn);
        Store(_chatFilterUserVar, ChatIsFiltered);
        Store(_controlModeUserVar, (int)ControlMode);
        Store(_invertCameraUserVar, InvertCamera);
        Store(_motionBlurUserVar, 0);
        Store(_cameraSensitivityUserVar, (int)MathF.Round(CameraSensitivity * SensitivityPrecision));
        Store(_sanctuaryPrivacyUserVar, (int)SanctuaryPrivacy);
        Store(_tradingPrivacyUserVar, (int)TradingPrivacy);
        Store(_goToPlayerPrivacyUserVar, (int)GoToPlayerPrivacy);
        if (_voiceChatPrivacy is { } level)
            UpdatePrivacySettings(level).FireAndForget();
    }

    private static void Store(CachedUserVar variable, bool value)
    {
        if (variable.Value != 0 != value)
            variable.Value = value ? 1 : 0;
    }

    private static void Store(CachedUserVar variable, int value)
    {
        if (variable.Value != value)
            variable.Value = value;
    }

    public async Task UpdatePrivacySettings(PrivacyLevel voiceChatPrivacy)
    {
        if (_sentVoiceChatPrivacy == voiceChatPrivacy)
            return;
        _sentVoiceChatPrivacy = voiceChatPrivacy;
        await UserSrvHandler.SetPrivacySettings(UserProfilePrivacyInfo.SetPrivacy(voiceChatPrivacy));
    }
}
