// The player's call: joining, leaving, and everybody in it.
public partial class TamselVoiceManager
{
    /// <summary>
    /// Counted on Clock.UnscaledTime. It limits how long LoginUser waits for the token key, not the
    /// login or the connection to a call.
    /// </summary>
    private const float LinkTimeout = 10;

    /// <summary>
    /// MakeToken adds this to the current time, so every login and every join writes a fresh token.
    /// One written at 12:00:00 expires at 12:01:30.
    /// </summary>
    private static readonly TimeSpan _tokenExpiration = TimeSpan.FromSeconds(90);

    private string? _personalChannelID;

    /// <summary>The name of the current call. Null outside of calls.</summary>
    private string? _channelIdName;
    /// <summary>
    /// Stays set after LeaveChannel, so it doesn't tell whether the player is in a call.
    /// _channelIdName does.
    /// </summary>
    private VoiceChannelSession? _currentChannelSession;
    private DateTime? _dateChannelStarted;

    /// <summary>Everybody whom the player has muted. They stay so when they come back, or when the connection does.</summary>
    private readonly HashSet<string> _muted = [];

    /// <summary>The latest attempt to join a call. The next attempt waits until this one has ended.</summary>
    private Task<bool> _entry = Task.FromResult(false);

    /// <summary>
    /// LoginUser replaces the session whenever it has to log in anew. It stays here after a failed
    /// login or a logout, so check its state and not only for null.
    /// </summary>
    public VoiceLoginSession? loginSession { get; private set; }
    public VoiceLoginState loginState => loginSession?.State ?? VoiceLoginState.LoggedOut;

    /// <summary>The call that the player joined last.</summary>
    public VoiceChannelId? currentChannelId => _currentChannelSession?.Channel;

    public IReadOnlyDictionary<VoiceChannelId, VoiceChannelSession>? ActiveChannels => loginSession?.ChannelSessions;

    /// <summary>Everybody in the call that the player joined last.</summary>
    public OrderedDictionary<string, VoiceParticipant>? GetParticipants() => _currentChannelSession?.Participants;

    /// <summary>Whether somebody else can come into the call.</summary>
    public bool UnderMaxLimit() => ActiveChannels is not { Count: > 0 } channels
        || currentChannelId is { } current && channels.TryGetValue(current, out var session)
            && session.Participants.Count < maxVoiceChatParticipants;

    /// <summary>Returns the local player's name or id.</summary>
    public static string GetClientID(bool useDisplayName) => (useDisplayName ? UserManager.Me?.Name : UserManager.Me?.UUID) ?? "";

    /// <summary>Returns the name of the call that the player can start without an invitation.</summary>
    public string GetPersonalChannelId(bool reset)
    {
        // EnterCall asks for a reset for each new call, so that an old name never leads into it.
        // Without a reset, the name stays the same between calls.
        if (reset || _personalChannelID is null)
            _personalChannelID = Guid.NewGuid().ToString();
        return $"{GetClientID(false)}={_personalChannelID}";
    }

    /// <summary>Starts a new call, or joins the one with this name.</summary>
    public void CreateVoiceChatGroup(string? channelName = null)
    {
        if (!CheckVoiceChatDisabled())
            EnterCall(channelName).FireAndForget();
    }

    /// <returns>False if that failed. The player knows it then.</returns>
    private Task<bool> EnterCall(string? channelName)
    {
        // A second click on the button must not start a second call.
        if (string.IsNullOrEmpty(channelName) && !_entry.IsCompleted)
            return _entry;
        // The old _entry is passed on before the new task replaces it. Each attempt therefore
        // waits for the one before, and three quick requests run one after another.
        return _entry = EnterCall(_entry, string.IsNullOrEmpty(channelName) ? GetPersonalChannelId(true) : channelName);
    }

    /// <summary>
    /// Logs in if necessary, leaves the former call and joins the new one. The order matters: if
    /// the login fails, the method returns before LeaveChannel has touched anything.
    /// </summary>
    private async Task<bool> EnterCall(Task<bool> former, string channelName)
    {
        // WhenAny ends when the former attempt does, but doesn't throw its exception. A failed
        // attempt thus can't stop this one.
        await Task.WhenAny(former);
        if (!await LoginUser())
        {
            ShowPopup(LocalizationDefDefines.VOICE_NOTFOUND, LocalizationDefDefines.VOICE_NOSERVICE);
            return false;
        }
        LeaveChannel();
        if (await JoinChannel(channelName))
            return true;
        // LeaveChannel clears the name. If the player left while the connection was still being
        // made, the names differ and no popup appears.
        if (_channelIdName == channelName)
        {
            // The server refuses calls that have ended meanwhile.
            bool isOver = loginState == VoiceLoginState.LoggedIn && _currentChannelSession is { AudioState: VoiceAudioState.Disconnected };
            // Must come after isOver is determined, which needs the session as the failed attempt
            // left it.
            LeaveChannel();
            ShowPopup(LocalizationDefDefines.VOICE_NOTFOUND,
                isOver ? LocalizationDefDefines.VOICE_NOTFOUNDMESSAGE : LocalizationDefDefines.VOICE_NOSERVICE);
        }
        return false;
    }

    /// <summary>
    /// Returns at once if the player is logged in. Otherwise it waits for the token key, then opens
    /// a new session and logs in with it.
    /// </summary>
    private async Task<bool> LoginUser()
    {
        if (loginState == VoiceLoginState.LoggedIn)
            return true;
        double deadline = Clock.UnscaledTime + LinkTimeout;
        // Three things end the wait: the manager is gone, the key has come, or time is up. The
        // next check finds out which. Without a key, a wait that began at 100 gives up at 110.
        await Pause.Until(() => !this.Exists() || voiceInfo.tokenKey.Length > 0 || Clock.UnscaledTime >= deadline);
        if (!this.Exists() || voiceInfo.tokenKey.Length == 0 || UserManager.Me is not { } me)
            return false;
        // The account's name is the player's UUID, and its display name is the readable one. The
        // participants' Account.Name is used as a UUID throughout this class.
        var account = new VoiceAccountId(voiceInfo.tokenIssuer, me.UUID, voiceInfo.domain, me.Name);
        // AmIMuted still reads the former session here, because the assignment comes last. So the
        // microphone stays off over a new login. Before the first login it counts as on.
        var session = loginSession = new VoiceLoginSession(account) { IsMuted = AmIMuted() };
        // Added before Login, so that no change of state is missed. The handler gets its own
        // session, since loginSession may already be a newer one when a late event arrives.
        session.StateChanged += () => OnLoginStateChanged(session);
        // Without a configured server, the address comes from the web API's host. Replacing "http"
        // by "ws" also turns "https" into "wss".
        string server = voiceInfo.server.Length > 0 ? voiceInfo.server
            : NetworkManager.Environment.OrNull()?.webAPIHost.Replace("http", "ws", StringComparison.Ordinal) + VoiceSignal.Path;
        // The login belongs to no call, so its token has an empty channel name. JoinChannel writes
        // another token with the name.
        return await session.Login(server, MakeToken(""));
    }

    /// <summary>
    /// The zero offset means that CoreDateUtils.Now is taken as UTC. A local time would shift the
    /// expiration or make the constructor throw.
    /// </summary>
    private string MakeToken(string channelName) => VoiceToken.Write(voiceInfo.tokenKey, voiceInfo.tokenIssuer, GetClientID(false), channelName,
        new DateTimeOffset(CoreDateUtils.Now, TimeSpan.Zero) + _tokenExpiration);

    private void OnLoginStateChanged(VoiceLoginSession session)
    {
        // The volume is applied again after each login, because the session is a new one.
        if (session.State == VoiceLoginState.LoggedIn)
        {
            OnUserLoggedInEvent?.Invoke();
            VoiceVolumeChanged(VoiceVolume);
        }
        else if (session.State == VoiceLoginState.LoggingOut)
            OnUserLoggedOutEvent?.Invoke();
    }

    /// <summary>
    /// Name, start and session are set before the connection is made, so that LeaveChannel can end
    /// an attempt that is still waiting.
    /// </summary>
    private async Task<bool> JoinChannel(string name)
    {
        if (loginSession is not { State: VoiceLoginState.LoggedIn } login)
            return false;
        (_dateChannelStarted, _channelIdName) = (CoreDateUtils.Now, name);
        var session = _currentChannelSession = login.GetChannelSession(new VoiceChannelId(voiceInfo.tokenIssuer, name, voiceInfo.domain));
        // The handlers are added before Connect, so that they also hear of those who appear while
        // connecting. LeaveChannel removes the same three. Otherwise, joining again could report
        // everything twice.
        session.AfterParticipantAdded += OnParticipantAdded;
        session.BeforeParticipantRemoved += OnParticipantRemoved;
        session.AfterParticipantUpdated += OnParticipantValueUpdated;
        return await login.Connect(session, MakeToken(name));
    }

    public void LeaveVoiceChatGroup() => LeaveChannel();

    private void LeaveChannel()
    {
        // The name is cleared first, so a second call, also one made by a handler during this one,
        // ends here. The analytics event is sent once per attempt.
        if (_channelIdName is not { } name)
            return;
        (_channelIdName, _endsUnanswered) = (null, false);
        _invited.Clear();
        _ringing.Clear();
        // Attempts that never connected are reported too, because JoinChannel sets the start
        // before connecting.
        if (_dateChannelStarted is { } start && UserManager.Me is { } me)
            AnalyticsManager.Event_VoiceEndCall(start, CoreDateUtils.Now, me.UUID, name);
        if (_currentChannelSession is not { } session)
            return;
        // Must come before Disconnect. Otherwise, the player's own removal would reach
        // OnParticipantRemoved, which takes it for a call that ended by itself.
        session.AfterParticipantAdded -= OnParticipantAdded;
        session.BeforeParticipantRemoved -= OnParticipantRemoved;
        session.AfterParticipantUpdated -= OnParticipantValueUpdated;
        loginSession?.Disconnect(session);
    }

    [NotYetUsed("For several calls at the same time.")]
    public void DisconnectAllChannels()
    {
        // Copied first, because disconnecting may change the dictionary during the loop.
        foreach (var session in ActiveChannels?.Values.ToArray() ?? [])
            loginSession!.Disconnect(session);
    }

    public void Logout() => loginSession?.Logout();

    [NotYetUsed("Use Logout.")]
    public void LogoutOfVoiceService() => Logout();

    private void OnParticipantAdded(VoiceParticipant participant)
    {
        // Not awaited, so the participant is announced before it's known whether they are blocked.
        MuteIfBlocked(participant).FireAndForget();
        OnParticipantAddedEvent?.Invoke(participant.Account.Name, currentChannelId!, participant);
        if (!participant.IsSelf)
        {
            // Somebody has come, so their ringing stops, and the call no longer counts as
            // unanswered.
            _ringing.Remove(participant.Account.Name);
            _endsUnanswered = false;
            // Those who were in the call before the player don't count as coming.
            if (GetParticipants()!.Values.Any(static known => known.IsSelf))
                Notify(LocalizationDefDefines.VOICE_JOINED, participant.Account.DisplayName);
            participant.LocalMute = _muted.Contains(participant.Account.Name);
        }
    }

    private void OnParticipantRemoved(VoiceParticipant participant)
    {
        OnParticipantRemovedEvent?.Invoke(participant.Account.Name, currentChannelId!, participant);
        if (!participant.IsSelf)
        {
            Notify(LocalizationDefDefines.VOICE_LEFT, participant.Account.DisplayName);
            return;
        }
        // State, participants and name must be read before LeaveChannel, which clears the name and
        // disconnects. If the connection is lost while others are in the call, Return gets that
        // name. A player who was alone only gets the message.
        bool isLost = loginState == VoiceLoginState.LoggingOut;
        bool hasOthers = GetParticipants()!.Values.Any(static other => !other.IsSelf);
        string? call = _channelIdName;
        LeaveChannel();
        if (isLost && call is not null && hasOthers)
            Return(call).FireAndForget();
        else
            Notify(LocalizationDefDefines.VOICE_NOTFOUNDMESSAGE);
    }

    private void OnParticipantValueUpdated(VoiceParticipant participant, string property)
    {
        string name = participant.Account.Name;
        switch (property)
        {
            case nameof(VoiceParticipant.SpeechDetected):
                // Players who talk with others aren't away, even if they touch no key for a long time. Without others, it may only be noise.
                if (participant is { IsSelf: true, SpeechDetected: true } && GetParticipants() is { Count: > 1 })
                    global::KeepAlive.instance.OrNull()?.OnTouchReceived();
                OnSpeechDetectedEvent?.Invoke(name, currentChannelId!, participant.SpeechDetected);
                break;
            case nameof(VoiceParticipant.AudioEnergy):
                OnAudioEnergyChangedEvent?.Invoke(name, currentChannelId!, participant.AudioEnergy);
                break;
            // This is where _muted is kept up to date. MuteOtherUser only sets the property, and
            // the message, the set and the event follow from here. The player's own LocalMute
            // matches no case.
            case nameof(VoiceParticipant.LocalMute) when !participant.IsSelf:
                Notify(participant.LocalMute ? LocalizationDefDefines.VOICE_MUTED : LocalizationDefDefines.VOICE_UNMUTED,
                    participant.Account.DisplayName);
                if (participant.LocalMute)
                    _muted.Add(name);
                else
                    _muted.Remove(name);
                OnMuteEvent?.Invoke(name);
                break;
            case nameof(VoiceParticipant.IsCrossMuted):
                OnMuteEvent?.Invoke(name);
                break;
            case nameof(VoiceParticipant.OnlyListens):
                if (participant is { IsSelf: true, OnlyListens: true })
                    Notify(LocalizationDefDefines.VOICE_NOMICROPHONE);
                OnMuteEvent?.Invoke(name);
                break;
        }
    }

    /// <summary>Blocked players and this player don't hear each other.</summary>
    private async Task MuteIfBlocked(VoiceParticipant participant)
    {
        // The session is picked before the await. If a new login replaces it during the lookup,
        // the answer still goes to the former one. Without a session, nothing is looked up.
        if (!participant.IsSelf)
            loginSession?.SetCrossMuted(participant.Account.Name, await RelationshipManager.UserIsBlocked(participant.Account.Name));
    }

    private void OnUserBlocked(UserBlockedMessage message)
    {
        // The block also ends an earlier invitation. The player can still call them anew.
        _invited.Remove(message.block.userUUID);
        // Works at once on somebody in the call. For those who come later, MuteIfBlocked looks it
        // up.
        SetCrossMuted(message.block.userUUID, true);
    }

    private void OnUserUnblocked(UserUnblockedMessage message) => SetCrossMuted(message.userUUID, false);

    private void SetCrossMuted(string uuid, bool isMuted)
    {
        if (GetParticipants()?.ContainsKey(uuid) == true)
            loginSession?.SetCrossMuted(uuid, isMuted);
    }

    public bool AmIMuted() => loginSession is { IsMuted: true };

    /// <summary>Switches the player's microphone off or on.</summary>
    public void MuteMyself()
    {
        if (loginSession is not { } session)
            return;
        session.IsMuted = !session.IsMuted;
        // Read after the switch, so the message names the new state.
        Notify(session.IsMuted ? LocalizationDefDefines.VOICE_MUTEDSELF : LocalizationDefDefines.VOICE_UNMUTEDSELF, topic: nameof(MuteMyself));
        OnMuteEvent?.Invoke(GetClientID(false));
    }

    [NotYetUsed("Ask the participant: LocalMute.")]
    public bool IsPlayerMuted(string participantKey) => GetParticipants()?.GetValueOrDefault(participantKey) is { LocalMute: true };

    /// <summary>Changes whether the player hears somebody.</summary>
    public void MuteOtherUser(string participantKey, bool isMuted = true) =>
        GetParticipants()?.GetValueOrDefault(participantKey)?.LocalMute = isMuted;
}
