/// <summary>The player's part in a call, with everybody else in it.</summary>
public sealed class VoiceChannelSession
{
    internal VoiceChannelSession(VoiceChannelId channel) => Channel = channel;

    public VoiceChannelId Channel { get; }
    public VoiceAudioState AudioState { get; internal set; }

    /// <summary>By their <see cref="VoiceParticipant.ParticipantId"/>, in the order in which they came.</summary>
    public OrderedDictionary<string, VoiceParticipant> Participants { get; } = [];

    public event Action<VoiceParticipant>? AfterParticipantAdded, BeforeParticipantRemoved;

    /// <summary>Passes a participant and the name of the changed property.</summary>
    public event Action<VoiceParticipant, string>? AfterParticipantUpdated;

    internal void Add(VoiceParticipant participant)
    {
        if (participant.Sound is { } sound)
            AudioSystem.Mixer.Add(sound);
        Participants[participant.ParticipantId] = participant;
        participant.Changed += property => AfterParticipantUpdated?.Invoke(participant, property);
        AfterParticipantAdded?.Invoke(participant);
    }

    internal void Remove(VoiceParticipant participant)
    {
        if (participant.Sound is { } sound)
            AudioSystem.Mixer.Remove(sound);
        BeforeParticipantRemoved?.Invoke(participant);
        Participants.Remove(participant.ParticipantId);
    }
}
