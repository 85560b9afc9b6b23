using System.Collections.Frozen;

namespace Tamsel.Server;

/// <summary>Somebody who takes part in a call, or can: a player or a resident.</summary>
/// <param name="send">Sends a message to the player's client: sound if the flag is true, else a signal. Null for residents.</param>
internal sealed class VoiceMember(string uuid, string name, Action<byte[], bool>? send)
{
    private volatile VoiceCall? _call;
    private volatile FrozenSet<string> _silenced = [];
    private volatile bool _onlyListens;

    public string Uuid { get; } = uuid;
    public string Name { get; } = name;
    public bool IsResident { get; } = send is null;

    /// <summary>The member's number in the call.</summary>
    public byte Number { get; set; }

    /// <summary>The member's client has said that there is no microphone. Others can't mute this member, so nothing is passed on.</summary>
    public bool OnlyListens
    {
        get => _onlyListens;
        set => _onlyListens = value;
    }

    /// <summary>Null outside of a call.</summary>
    public VoiceCall? Call
    {
        get => _call;
        set => _call = value;
    }

    /// <summary>Ids of others with whom this member exchanges no sound.</summary>
    public FrozenSet<string> Silenced
    {
        get => _silenced;
        set => _silenced = value;
    }

    public void Tell(VoiceSignal signal) => send?.Invoke(signal.Write(), false);

    /// <summary>Sends sound to all others in the call. Needs no turn.</summary>
    /// <param name="message">The member's number is written into the first byte.</param>
    public void Speak(byte[] message)
    {
        if (OnlyListens || Call is not { } call)
            return;
        message[0] = Number;
        foreach (var other in call.Members)
        {
            if (other != this && !Silenced.Contains(other.Uuid) && !other.Silenced.Contains(Uuid))
                other.Hear(message);
        }
    }

    private void Hear(byte[] message) => send?.Invoke(message, true);
}

/// <summary>A call, with those who take part in it.</summary>
internal sealed class VoiceCall(string channel)
{
    private volatile VoiceMember[] _members = [];

    public string Channel { get; } = channel;

    /// <summary>Sound is passed on outside of turns, so changes replace the list.</summary>
    public VoiceMember[] Members
    {
        get => _members;
        set => _members = value;
    }

    /// <summary>The number of the next member. It starts again after 255.</summary>
    public byte NextNumber { get; set; } = 1;
}
