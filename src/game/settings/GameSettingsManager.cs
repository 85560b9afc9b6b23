using Kx.Debug;
using PrivacyLevel = PrivacySetting.PrivacyLevel;

/// <summary>
/// The player's settings. Most are stored with the account and apply on all devices. Changes take effect at once, but are only
/// stored by <see cref="ApplySettings"/>.
/// </summary>
public class GameSettingsManager : SingletonManagerBase<GameSettingsManager>
{
    public enum ControlSetting { Standard = 0, Simplified = 5, FirstPerson = 10 }

    /// <summary>Sent when the player turns the buttons for help on or off.</summary>
    public class HelpOverlaysSettingChangedMessage(bool helpOverlaysOn) : Message
    {
        public readonly bool HelpOverlaysOn = helpOverlaysOn;
    }

    private const string FollowKey = "CameraFollowSetting";
    private const string OrbitToggleKey = "CameraOrbitToggleModeSetting";
    private const float SensitivityPrecision = 1000;
    private const float MinSensitivity = 0.01f;

    [Authored] private StoredSetting _helpOverlaysUserVar = new();
    [Authored] private StoredSetting _tooltipsUserVar = new();
    [Authored] private StoredSetting _chatBubblesUserVar = new();
    [Authored] private StoredSetting _chatFilterUserVar = new();
    [Authored] private StoredSetting _controlModeUserVar = new();
    [Authored] private StoredSetting _invertCameraUserVar = new();
    [Authored] private StoredSetting _cameraSensitivityUserVar = new();
    [Authored] private StoredSetting _motionBlurUserVar = new();
    [Authored] private StoredSetting _sanctuaryPrivacyUserVar = new();
    [Authored] private StoredSetting _tradingPrivacyUserVar = new();
    [Authored] private StoredSetting _goToPlayerPrivacyUserVar = new();

    private bool? _cameraFollowSetting, _cameraOrbitToggleModeSetting;
    private PrivacyLevel? _voiceChatPrivacy, _sentVoiceChatPrivacy;
    private bool _isSendingPrivacy;
    private int _storeCalls;

    public override void Init()
    {
        base.Init();
        this.Listen<LoginCompleteMessage>(OnLoginComplete);
        // The settings may still be open, and their changes would be lost with the connection.
        this.Listen<PlayerAwayMessage>(_ => ApplySettings());
        this.Listen<XPUpdateMessage>(RatingController.OnXPGained);
        this.Listen<AstralShopPurchaseMessage>(RatingController.OnAstralShopPurchaseMessage);
        this.AddDebugButtons();
    }

    public override void Deinit()
    {
        base.Deinit();
        this.RemoveDebugButtons();
    }

    /// <summary>Drops the settings of the previous player.</summary>
    private void OnLoginComplete(LoginCompleteMessage message)
    {
        _cameraFollowSetting = _cameraOrbitToggleModeSetting = null;
        // An older version of the game may have stored otherwise.
        _motionBlurUserVar.IsOn = false;
    }

    public bool HelpOverlaysOn
    {
        get => _helpOverlaysUserVar.IsOn;
        set
        {
            if (HelpOverlaysOn == value)
                return;
            _helpOverlaysUserVar.IsOn = value;
            CoreMessageManager.SendMessage(new HelpOverlaysSettingChangedMessage(value));
        }
    }

    public bool TooltipsOn
    {
        get => _tooltipsUserVar.IsOn;
        set => _tooltipsUserVar.IsOn = value;
    }

    public bool ChatBubblesOn
    {
        get => _chatBubblesUserVar.IsOn;
        set => _chatBubblesUserVar.IsOn = value;
    }

    [DebugField("ChatIsFiltered", "Settings")]
    public bool ChatIsFiltered
    {
        get => _chatFilterUserVar.IsOn;
        set
        {
            if (ChatIsFiltered == value)
                return;
            _chatFilterUserVar.IsOn = value;
            CoreMessageManager.SendMessage(new ChatFilterSettingChangedMessage(value));
        }
    }

    /// <summary>If set, used instead of the player's choice, for example while taking pictures. Never stored.</summary>
    public ControlSetting? OverrideControlMode { get; set; }

    public ControlSetting ControlMode
    {
        get => OverrideControlMode ?? ChosenControlMode;
        set => _controlModeUserVar.Now = (long)value;
    }

    /// <summary>What the player has chosen in the settings.</summary>
    internal ControlSetting ChosenControlMode => (ControlSetting)_controlModeUserVar.Now;

    public bool InvertCamera
    {
        get => _invertCameraUserVar.IsOn;
        set => _invertCameraUserVar.IsOn = value;
    }

    public float CameraSensitivity
    {
        get => Math.Max(MinSensitivity, _cameraSensitivityUserVar.Now / SensitivityPrecision);
        set => _cameraSensitivityUserVar.Now = (long)MathF.Round(value * SensitivityPrecision);
    }

    /// <summary>Whether the camera turns with the creature. Stored on this device only.</summary>
    public bool CameraFollowSetting
    {
        get => _cameraFollowSetting ??= LocalSaveManager.instance.GetBool(FollowKey, true, inUseUserID: true);
        set
        {
            if (CameraFollowSetting != value)
                LocalSaveManager.instance.SetBool(FollowKey, (_cameraFollowSetting = value).Value, inUseUserID: true);
        }
    }

    /// <summary>
    /// Whether the button for turning the camera works as a switch: the first click starts turning, the second ends it. Stored
    /// on this device only.
    /// </summary>
    public bool CameraOrbitToggleModeSetting
    {
        get => _cameraOrbitToggleModeSetting ??= LocalSaveManager.instance.GetBool(OrbitToggleKey, false, inUseUserID: true);
        set
        {
            if (CameraOrbitToggleModeSetting != value)
                LocalSaveManager.instance.SetBool(OrbitToggleKey, (_cameraOrbitToggleModeSetting = value).Value, inUseUserID: true);
        }
    }

    /// <summary>Always off, even if an older version of the game has stored otherwise.</summary>
    public bool IsMotionBlurEnabled => false;

    public PrivacyLevel SanctuaryPrivacy
    {
        get => (PrivacyLevel)_sanctuaryPrivacyUserVar.Now;
        set => _sanctuaryPrivacyUserVar.Now = (long)value;
    }

    public PrivacyLevel TradingPrivacy
    {
        get => (PrivacyLevel)_tradingPrivacyUserVar.Now;
        set => _tradingPrivacyUserVar.Now = (long)value;
    }

    public PrivacyLevel GoToPlayerPrivacy
    {
        get => (PrivacyLevel)_goToPlayerPrivacyUserVar.Now;
        set => _goToPlayerPrivacyUserVar.Now = (long)value;
    }

    /// <summary>Who may call the player. Stored in the player's profile; "everyone" until that has been loaded.</summary>
    public PrivacyLevel VoiceChatPrivacy
    {
        get => _voiceChatPrivacy ?? PrivacyLevel.Everyone;
        set => _voiceChatPrivacy = value;
    }

    public void ParsePrivacyData(UserProfilePrivacyResponse inResponse) =>
        _sentVoiceChatPrivacy = _voiceChatPrivacy = UserProfilePrivacyResponse.GetPrivacySetting(inResponse.voice_chat);

    /// <summary>Loads <see cref="VoiceChatPrivacy"/> if the login hasn't: a login by token doesn't read the profile.</summary>
    public async Task LoadVoiceChatPrivacy()
    {
        if (_voiceChatPrivacy is not null)
            return;
        var profile = await UserSrvHandler.GetUserProfile();
        if (profile.IsSuccess && profile.value.IsSuccess && _voiceChatPrivacy is null)
            ParsePrivacyData(profile.value.privacy);
    }

    /// <summary>Stores changed settings on the server.</summary>
    public void ApplySettings()
    {
        StoreChanges().FireAndForget();
        if (_voiceChatPrivacy is { } level)
            UpdatePrivacySettings(level).FireAndForget();
    }

    /// <summary>Whether the server has not confirmed all settings of the player yet.</summary>
    public bool HasChanges => NetworkManager.IsLoggedIn && UserManager.Me is not null
        && (Changes.Length > 0 || _voiceChatPrivacy is { } level && level != _sentVoiceChatPrivacy);

    /// <summary>Settings that differ from what the server has confirmed.</summary>
    private StoredSetting[] Changes => [.. FieldTable.Of(GetType()).Fields.Select(one => one.Get(this)).OfType<StoredSetting>()
        .Where(static setting => setting.IsChanged)];

    /// <summary>
    /// Sends the changes. The server confirms them late if the line stands still, or after a lost connection. If it doesn't, the player is told, and
    /// the next call tries again.
    /// </summary>
    private async Task StoreChanges()
    {
        int call = ++_storeCalls;
        var sent = Changes.ToDictionary(static setting => setting, static setting => setting.Now);
        foreach (var setting in sent.Keys)
            setting.Store();
        await ServerAnswers.UntilSettled(IsOver);
        if (!IsOver() && this.Exists() && !Core.IsResetting)
            TellOfFailure("The server has not confirmed all settings.");

        // A later call takes care of everything.
        bool IsOver() => call != _storeCalls || sent.All(static one => one.Key.Value == one.Value);
    }

    private static void TellOfFailure(string problem)
    {
        Dbg.LogWarning(problem);
        UI_Window_OkErrorPopup.QueueWindow(inMessage: LocalizationChartData.GetString(LocalizationDefDefines.SETTINGS_NOTSTORED));
    }

    /// <summary>
    /// Stores who may call the player. If that fails, the player is told, and the next call tries again.
    /// </summary>
    public async Task UpdatePrivacySettings(PrivacyLevel voiceChatPrivacy)
    {
        _voiceChatPrivacy = voiceChatPrivacy;
        // The request that is under way goes on with the newest choice.
        if (_isSendingPrivacy)
            return;
        _isSendingPrivacy = true;
        try
        {
            while (_voiceChatPrivacy is { } level && level != _sentVoiceChatPrivacy)
            {
                // The server may store it although its answer gets lost.
                _sentVoiceChatPrivacy = null;
                var response = await UserSrvHandler.SetPrivacySettings(UserProfilePrivacyInfo.SetPrivacy(level));
                if (!response.IsSuccess)
                {
                    TellOfFailure($"The choice who may call the player was not stored: status {response.status}");
                    return;
                }
                _sentVoiceChatPrivacy = level;
            }
        }
        finally
        {
            _isSendingPrivacy = false;
        }
    }
}
