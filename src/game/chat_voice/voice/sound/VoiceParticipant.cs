/// <summary>Somebody in a call. This can be the player.</summary>
public sealed class VoiceParticipant
{
    /// <summary>Above this level, from 0 to 1, somebody speaks.</summary>
    private const float SpeechLevel = 0.01f;

    /// <summary>The mark of a speaker stays on between words.</summary>
    private const float PauseSeconds = 0.35f;

    /// <summary>Smaller changes of the energy are not reported.</summary>
    private const double EnergyStep = 0.01;

    private readonly Func<float> _level;
    private double _lastSpeech = double.MinValue;
    private bool _localMute, _isCrossMuted, _onlyListens;

    /// <param name="account">The participant's account.</param>
    /// <param name="number">The number in the call.</param>
    /// <param name="sound">Plays the voice. Null for the player, who doesn't hear it.</param>
    /// <param name="level">Tells how loud the participant speaks now.</param>
    internal VoiceParticipant(VoiceAccountId account, byte number, LiveSound? sound, Func<float> level) =>
        (Account, Number, Sound, _level) = (account, number, sound, level);

    public VoiceAccountId Account { get; }
    internal byte Number { get; }
    internal LiveSound? Sound { get; }

    /// <summary>The key in the table of participants.</summary>
    public string ParticipantId => Account.Name;

    public bool IsSelf => Sound is null;
    public bool SpeechDetected { get; private set; }

    /// <summary>How loud the participant speaks, from 0 to 1.</summary>
    public double AudioEnergy { get; private set; }

    /// <summary>A property has changed. Passes its name.</summary>
    internal event Action<string>? Changed;

    /// <summary>The player doesn't want to hear this participant.</summary>
    public bool LocalMute
    {
        get => _localMute;
        set
        {
            if (_localMute == value)
                return;
            _localMute = value;
            Changed?.Invoke(nameof(LocalMute));
        }
    }

    /// <summary>No sound is exchanged with this participant, because the player has blocked them.</summary>
    public bool IsCrossMuted
    {
        get => _isCrossMuted;
        internal set
        {
            if (_isCrossMuted == value)
                return;
            _isCrossMuted = value;
            Changed?.Invoke(nameof(IsCrossMuted));
        }
    }

    /// <summary>The participant has no microphone.</summary>
    public bool OnlyListens
    {
        get => _onlyListens;
        internal set
        {
            if (_onlyListens == value)
                return;
            _onlyListens = value;
            Changed?.Invoke(nameof(OnlyListens));
        }
    }

    /// <param name="volume">The volume of all other participants.</param>
    internal void Step(float volume)
    {
        Sound?.Volume = _localMute ? 0 : volume;
        float level = _level();
        if (level > SpeechLevel)
            _lastSpeech = Clock.UnscaledTime;
        bool speaks = Clock.UnscaledTime - _lastSpeech < PauseSeconds;
        if (Math.Abs(level - AudioEnergy) > EnergyStep)
        {
            AudioEnergy = level;
            Changed?.Invoke(nameof(AudioEnergy));
        }
        if (speaks == SpeechDetected)
            return;
        SpeechDetected = speaks;
        Changed?.Invoke(nameof(SpeechDetected));
    }
}
