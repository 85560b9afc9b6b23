/*
 * Keeps the shared state and frame loop of voice calls, on which the invitation and return code
 * builds. Init subscribes to the messages that drive the class; from then on MUpdate steps the
 * login session and turns its state into onCall and OnCallEvent, which the interface follows. The
 * answer to a session start puts a token key into voiceInfo, and a completed login starts the ping
 * loop. ShowPopup, Notify and Note at the end are the common way to tell the player something.
 */
using Services.VoiceChat;

/// <summary>Manages voice calls. The player can be in one call at a time.</summary>
public partial class TamselVoiceManager : SingletonManagerBase<TamselVoiceManager>
{
    public delegate void ParticipantValueChangedHandler(string username, VoiceChannelId channel, bool value);
    public delegate void ParticipantValueUpdatedHandler(string username, VoiceChannelId channel, double value);
    public delegate void ParticipantStatusChangedHandler(string username, VoiceChannelId channel, VoiceParticipant participant);
    public delegate void LoginStatusChangedHandler();
    public delegate void OnCallHandler(bool onCall);
    /// <summary>
    /// Carries only who changed, not the new state: UI_VoiceChatMember reads the mute flags again
    /// when it gets this.
    /// </summary>
    public delegate void OnMuteHandler(string username);

    /// <summary>
    /// In milliseconds, so one ping a minute.
    /// </summary>
    private const int PingPause = 60_000;
    private const string VolumePreference = "VoiceVolume";

    [Authored] private VoiceInfo _voiceDevelopment = new();
    [Authored] private VoiceInfo _voiceProduction = new();

    /// <summary>
    /// False until Init has read the chart, so CheckVoiceChatDisabled refuses calls before that.
    /// </summary>
    private bool _voiceEnabled;
    /// <summary>
    /// Negative means not read yet; 0 counts as a cached limit.
    /// </summary>
    private int _maxVoiceChatParticipants = -1;
    private float? _voiceVolume;
    private readonly SessionRetry _sessionRetry = new(VoiceChatSrvHandler.RequestSessionStart);

    // The names in these events are the ids of players.
    public event ParticipantValueChangedHandler? OnSpeechDetectedEvent;
    public event ParticipantValueUpdatedHandler? OnAudioEnergyChangedEvent;
    public event ParticipantStatusChangedHandler? OnParticipantAddedEvent, OnParticipantRemovedEvent;
    public event LoginStatusChangedHandler? OnUserLoggedInEvent, OnUserLoggedOutEvent;
    public event OnCallHandler? OnCallEvent;
    public event OnMuteHandler? OnMuteEvent;

    /// <summary>Whether the player takes part in a call.</summary>
    public bool onCall { get; private set; }

    /// <summary>
    /// Chosen anew at each read. OnSessionStart writes the token key into the object returned here,
    /// so each environment keeps its own.
    /// </summary>
    public VoiceInfo voiceInfo => NetworkManager.IsProd ? _voiceProduction : _voiceDevelopment;

    public int maxVoiceChatParticipants => _maxVoiceChatParticipants >= 0 ? _maxVoiceChatParticipants
        : _maxVoiceChatParticipants = GlobalChartData.GetIntWithDefID(GlobalDefDefines.MAXVOICECHATPARTICIPANTS, 2);

    /// <summary>The volume of other players, from 0 to 1.</summary>
    public float VoiceVolume
    {
        get
        {
            // The first read loads the preference and applies it to the session; later reads
            // return the field.
            if (_voiceVolume is null)
                VoiceVolumeChanged((float)(_voiceVolume = Preferences.GetFloat(VolumePreference, 1)));
            return _voiceVolume.Value;
        }
        set
        {
            // Must compare before the field is assigned. An unchanged value skips the session but
            // is still saved.
            if (_voiceVolume != value)
                VoiceVolumeChanged(value);
            _voiceVolume = value;
            Preferences.Set(VolumePreference, value);
            Preferences.Save();
        }
    }

    /// <summary>
    /// Maps 0 to the lowest adjustment, 1 to the highest and 0.5 to the middle. Floor rounds down
    /// below zero too: -12.5 becomes -13, where a bare cast would give -12. Without a login session
    /// nothing happens here.
    /// </summary>
    private void VoiceVolumeChanged(float volume) =>
        loginSession?.VolumeAdjustment = (int)MathF.Floor(
            VoiceLoginSession.LowestVolume + (VoiceLoginSession.HighestVolume - VoiceLoginSession.LowestVolume) * Math.Clamp(volume, 0, 1));

    public override void Init()
    {
        base.Init();
        this.Listen<ReceivedDirectGenericMessageMessage>(OnReceivedDirectGenericMessage);
        this.Listen<LoginCompleteMessage>(OnLoginComplete);
        this.Listen<VoiceChatSessionStartMessage>(OnSessionStart);
        this.Listen<UserBlockedMessage>(OnUserBlocked);
        this.Listen<UserUnblockedMessage>(OnUserUnblocked);
        _voiceEnabled = GlobalChartData.GetBoolWithDefID(GlobalDefDefines.VOICECHATENABLED);
    }

    public override void Deinit()
    {
        // The call is left while the login still exists, and the base class is torn down last.
        LeaveChannel();
        Logout();
        base.Deinit();
    }

    public override void MUpdate()
    {
        base.MUpdate();
        // Stepping first lets a change made by this step show in the same frame.
        loginSession?.Step();
        bool now = loginState == VoiceLoginState.LoggedIn && ActiveChannels is { Count: > 0 };
        if (now == onCall)
            return;
        // Set before the event, so that a handler reading onCall sees the new value. Handlers run
        // only on a change, which is why UI_TamselVoiceOnCall reads onCall once itself.
        onCall = now;
        OnCallEvent?.Invoke(now);
    }

    private void OnSessionStart(VoiceChatSessionStartMessage message)
    {
        // The retry helper hears of failures too, while the key is replaced only on success.
        _sessionRetry.OnAnswer(message.Success);
        if (message.Success)
            voiceInfo.tokenKey = message.TokenKey;
    }

    private void OnLoginComplete(LoginCompleteMessage message) => KeepAlive().FireAndForget();

    /// <summary>Sends a message now and then, so that the link to the service stays open.</summary>
    private async Task KeepAlive()
    {
        while (this.Exists())
        {
            // A lost connection only skips this ping; the loop goes on and checks again after the
            // pause.
            if (Inited && NetworkManager.VoiceChatServiceConnection is { IsConnected: true })
                VoiceChatSrvHandler.Ping();
            await Pause.Milliseconds(PingPause);
        }
    }

    /// <summary>Tells the player if calls are switched off.</summary>
    public bool CheckVoiceChatDisabled()
    {
        bool isOwnChoice = GameSettingsManager.instance.OrFail().VoiceChatPrivacy == PrivacySetting.PrivacyLevel.NoOne;
        if (_voiceEnabled && !isOwnChoice)
            return false;
        ShowPopup(LocalizationDefDefines.VOICE_DISABLED,
            _voiceEnabled ? LocalizationDefDefines.VOICE_DISABLEDBYSETTINGS : LocalizationDefDefines.VOICE_DISABLEDFORALL);
        // The popup is already queued, so callers just return. If both switches are off, the text
        // for everybody wins.
        return true;
    }

    private static void ShowPopup(string titleId, string textId, string name = "") => UI_Window_OkPopup.QueueWindow(
        LocalizationChartData.GetString(titleId), LocalizationChartData.Format(textId, Markup.Literal(name)));

    private static void Notify(string textId, string name = "", string? topic = null) =>
        NotificationManager.instance.OrFail().AddSystemNotification(Note(textId, name).SetTopic(topic));

    /// <summary>
    /// Separate from Notify so that Ring and TellOfMissedCall can mark the note as logged before
    /// adding it.
    /// </summary>
    private static Notification Note(string textId, string name) => new(LocalizationChartData.Format(textId, Markup.Literal(name)), null);
}
