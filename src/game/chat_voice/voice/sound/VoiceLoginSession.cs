/// <summary>The player's account at the service for the sound of calls. One call at a time can have sound.</summary>
public sealed class VoiceLoginSession
{
    private const float Timeout = 10;

    /// <summary>The output's lowest adjustment is silence, and the highest one full volume.</summary>
    public const int LowestVolume = -50, HighestVolume = 15;

    /// <summary>Adjustments that change the volume to a tenth.</summary>
    private const float VolumeStep = 60;

    /// <summary>Voices stay a little below the loudest other sounds.</summary>
    private const float FullVolume = 0.7f;

    private readonly Dictionary<VoiceChannelId, VoiceChannelSession> _channels = [];
    private readonly HashSet<string> _crossMuted = [];
    private VoiceConnection? _connection;
    private VoiceRecorder? _recorder;
    private VoiceLoginState _state;
    private bool _isMuted;

    public VoiceLoginSession(VoiceAccountId account) => Account = account;

    public VoiceAccountId Account { get; }
    public event Action? StateChanged;

    public VoiceLoginState State
    {
        get => _state;
        private set
        {
            if (_state == value)
                return;
            _state = value;
            StateChanged?.Invoke();
        }
    }

    /// <summary>The calls that the player takes part in or joins.</summary>
    public IReadOnlyDictionary<VoiceChannelId, VoiceChannelSession> ChannelSessions => _channels;

    /// <summary>Ids of players with whom no sound is exchanged.</summary>
    public IReadOnlySet<string> CrossMuted => _crossMuted;

    /// <summary>The volume of all other participants, from <see cref="LowestVolume"/> to <see cref="HighestVolume"/>.</summary>
    public int VolumeAdjustment { get; set; } = HighestVolume;

    /// <summary>Whether the player's microphone is muted.</summary>
    public bool IsMuted
    {
        get => _isMuted;
        set
        {
            _isMuted = value;
            _recorder?.IsMuted = value;
        }
    }

    private float Volume =>
        VolumeAdjustment <= LowestVolume ? 0 : FullVolume * MathF.Pow(10, (VolumeAdjustment - HighestVolume) / VolumeStep);

    /// <returns>False if the service refuses or doesn't answer.</returns>
    public async Task<bool> Login(string server, string token)
    {
        State = VoiceLoginState.LoggingIn;
        var connection = _connection = new VoiceConnection(server);
        connection.Send(new VoiceSignal(VoiceSignalKind.Login) { Token = token });
        double deadline = Clock.UnscaledTime + Timeout;
        await Pause.Until(() => _connection != connection || State != VoiceLoginState.LoggingIn || Clock.UnscaledTime >= deadline);
        if (_connection == connection && State == VoiceLoginState.LoggingIn)
            Logout();
        return _connection == connection && State == VoiceLoginState.LoggedIn;
    }

    /// <summary>Ends all calls and the connection.</summary>
    public void Logout()
    {
        if (State is VoiceLoginState.LoggedOut or VoiceLoginState.LoggingOut)
            return;
        State = VoiceLoginState.LoggingOut;
        foreach (var channel in _channels.Values.ToArray())
            Disconnect(channel);
        _connection?.Dispose();
        _connection = null;
        State = VoiceLoginState.LoggedOut;
    }

    public VoiceChannelSession GetChannelSession(VoiceChannelId channel)
    {
        if (!_channels.TryGetValue(channel, out var session))
            _channels.Add(channel, session = new VoiceChannelSession(channel));
        return session;
    }

    /// <returns>False if the service refuses or doesn't answer, or the player has left meanwhile.</returns>
    public async Task<bool> Connect(VoiceChannelSession session, string token)
    {
        session.AudioState = VoiceAudioState.Connecting;
        _connection?.Send(new VoiceSignal(VoiceSignalKind.Join) { Channel = session.Channel.Name, Token = token });
        double deadline = Clock.UnscaledTime + Timeout;
        await Pause.Until(() => session.AudioState != VoiceAudioState.Connecting || Clock.UnscaledTime >= deadline);
        return session.AudioState == VoiceAudioState.Connected;
    }

    /// <summary>Ends the player's part in a call, and forgets the call.</summary>
    public void Disconnect(VoiceChannelSession session)
    {
        if (!_channels.Remove(session.Channel))
            return;
        _connection?.Send(new VoiceSignal(VoiceSignalKind.Leave) { Channel = session.Channel.Name });
        Clear(session);
    }

    private void Clear(VoiceChannelSession session)
    {
        session.AudioState = VoiceAudioState.Disconnected;
        _recorder?.Dispose();
        _recorder = null;
        // The player goes first. Otherwise the others would seem to leave the call one by one.
        foreach (var participant in session.Participants.Values.OrderByDescending(static participant => participant.IsSelf).ToArray())
            Remove(session, participant);
    }

    private void Remove(VoiceChannelSession session, VoiceParticipant participant)
    {
        _connection?.SetSpeaker(participant.Number, null);
        session.Remove(participant);
    }

    /// <summary>Changes whether sound is exchanged with a player in the call.</summary>
    public void SetCrossMuted(string uuid, bool isMuted)
    {
        if (isMuted ? !_crossMuted.Add(uuid) : !_crossMuted.Remove(uuid))
            return;
        _connection?.Send(new VoiceSignal(isMuted ? VoiceSignalKind.Silence : VoiceSignalKind.Hear) { Player = uuid });
        foreach (var channel in _channels.Values)
            channel.Participants.GetValueOrDefault(uuid)?.IsCrossMuted = isMuted;
    }

    /// <summary>Called in each frame.</summary>
    public void Step()
    {
        while (_connection is { } connection && connection.TryRead(out var signal))
            Handle(signal);
        float volume = Volume;
        foreach (var channel in _channels.Values)
        {
            foreach (var participant in channel.Participants.Values)
                participant.Step(volume);
            TellOfMissingMicrophone(channel);
        }
        if (_connection is { IsLost: true })
            Logout();
    }

    /// <summary>Opening the microphone takes a moment. Only then it is clear whether there is one, and it can be pulled out later.</summary>
    private void TellOfMissingMicrophone(VoiceChannelSession session)
    {
        if (_recorder is not { } recorder || session.Participants.GetValueOrDefault(Account.Name) is not { IsSelf: true } me)
            return;
        if (recorder.IsMicrophoneMissing && !me.OnlyListens)
            _connection?.Send(new VoiceSignal(VoiceSignalKind.OnlyListens) { Channel = session.Channel.Name });
        // The server isn't told of a microphone that was pulled out: it can come back, but the server would no longer take its sound.
        me.OnlyListens = recorder.IsMicrophoneMissing || recorder.IsMicrophoneLost;
    }

    private void Handle(VoiceSignal signal)
    {
        if (signal.Kind == VoiceSignalKind.Login)
        {
            if (State == VoiceLoginState.LoggingIn)
                State = VoiceLoginState.LoggedIn;
            return;
        }
        // The player may have left the call meanwhile.
        if (_channels.Values.FirstOrDefault(channel => channel.Channel.Name == signal.Channel) is not { } session)
            return;
        if (signal.Kind == VoiceSignalKind.Came)
            Add(session, signal);
        else if (signal.Kind == VoiceSignalKind.Refused)
            session.AudioState = VoiceAudioState.Disconnected;
        else if (session.Participants.Values.FirstOrDefault(participant => participant.Number == signal.Number) is { } someone)
        {
            if (signal.Kind == VoiceSignalKind.OnlyListens)
                someone.OnlyListens = true;
            else if (signal.Kind != VoiceSignalKind.Left)
                return;
            else if (!someone.IsSelf)
                Remove(session, someone);
            else if (_channels.Remove(session.Channel))
                Clear(session);
        }
    }

    private void Add(VoiceChannelSession session, VoiceSignal signal)
    {
        var account = new VoiceAccountId(Account.Issuer, signal.Player ?? "", Account.Domain, signal.Name ?? "");
        if (account.Name == Account.Name)
        {
            ushort number = 0;
            var connection = _connection!;
            _recorder?.Dispose();
            _recorder = new VoiceRecorder(packet => connection.Send(number++, packet)) { IsMuted = _isMuted };
            session.AudioState = VoiceAudioState.Connected;
            session.Add(new VoiceParticipant(account, signal.Number, null, () => _recorder?.Level ?? 0));
            return;
        }
        var sound = new LiveSound();
        _connection!.SetSpeaker(signal.Number, sound);
        session.Add(new VoiceParticipant(account, signal.Number, sound, () => sound.Level) { IsCrossMuted = _crossMuted.Contains(account.Name) });
    }
}
