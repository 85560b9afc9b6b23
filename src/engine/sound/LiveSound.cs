using Concentus;

namespace Tamsel.Engine;

/// <summary>
/// Plays a voice that arrives in packets while it is spoken. Packets can be late or lost. So a few always wait in store, and gaps are
/// filled with sound that resembles the last packets.
/// </summary>
public sealed class LiveSound
{
    /// <summary>
    /// How many packets are collected before a voice starts to play. More packets bridge longer delays, but listeners hear everything later.
    /// </summary>
    private const int FirstWait = 3;

    /// <summary>
    /// If more packets than this wait all the time, the voice is late and catches up: it leaves out packets without sound, or merges one with the
    /// next.
    /// </summary>
    private const int MostWaiting = 3;

    /// <summary>Below this level, from 0 to 1, a packet can be left out without being missed.</summary>
    private const float Silence = 0.003f;

    /// <summary>After this many packets, the voice checks whether too many were waiting the whole time.</summary>
    private const int CountedPackets = 16;

    /// <summary>If as many packets in a row are missing, the speaker has paused.</summary>
    private const int LongestGap = 5;

    /// <summary>How many packets can wait at most. Must be a power of 2, because packet numbers start again after 65,535.</summary>
    private const int Places = 64;

    private readonly Lock _gate = new();
    private readonly byte[]?[] _packets = new byte[Places][];
    private readonly IOpusDecoder _decoder = VoiceFormat.CreateDecoder();
    private readonly float[] _sound = new float[VoiceFormat.PlaybackSamplesPerPacket];
    private readonly float[] _merged = new float[VoiceFormat.PlaybackSamplesPerPacket];
    private int _at = VoiceFormat.PlaybackSamplesPerPacket;
    private int _stored, _waited, _missing, _played, _fewestWaiting = int.MaxValue;

    /// <summary>By how many packets the voice is late. It can leave out this many.</summary>
    private int _late;
    private ushort _next;
    private bool _isPlaying;
    private float _volume;
    private volatile float _level;

    /// <summary>The volume from 0 to 1. Changes are smooth.</summary>
    public volatile float Volume = 1;

    /// <summary>How loud the speaker is now, from 0 to 1, whatever <see cref="Volume"/> is.</summary>
    public float Level => _level;

    /// <summary>Takes a packet on any thread.</summary>
    /// <param name="number">The speaker numbers the packets one after another.</param>
    public void Add(ushort number, byte[] packet)
    {
        lock (_gate)
        {
            int ahead = (short)(number - _next);
            bool isFirst = !_isPlaying && _stored == 0;
            if (isFirst || ahead >= Places)
            {
                Array.Clear(_packets);
                (_next, _stored, _waited, _isPlaying) = (number, 0, 0, false);
            }
            else if (ahead < 0)
                return;
            ref byte[]? place = ref _packets[number % Places];
            if (place is null)
                _stored++;
            place = packet;
        }
    }

    /// <summary>Adds the next samples to a block of left and right pairs. Runs on the mixing thread.</summary>
    internal void Mix(Span<float> block)
    {
        float step = (Volume - _volume) / (block.Length / 2);
        for (int i = 0; i < block.Length; i += 2)
        {
            if (_at == _sound.Length)
            {
                GoOn();
                _at = 0;
            }
            float sample = _sound[_at++] * (_volume += step);
            block[i] += sample;
            block[i + 1] += sample;
        }
    }

    private void GoOn()
    {
        do
        {
            if (!Take(out byte[]? packet, out byte[]? merged))
            {
                if (_level > 0)
                    Array.Clear(_sound);
                _level = 0;
                return;
            }
            Decode(packet, _sound);
            if (merged is not null)
                Merge(merged);
            float power = 0;
            foreach (float sample in _sound)
                power += sample * sample;
            // Never exactly 0 while a voice plays, because then its last samples would not be cleared.
            _level = Math.Clamp(MathF.Sqrt(power / _sound.Length), 1e-6f, 1);
        }
        while (_level < Silence && _late-- > 0);
    }

    /// <param name="packet">The packet to play. Null for a gap that has to be filled.</param>
    /// <param name="merged">A packet to play at the same time, because too many wait. Null for none.</param>
    /// <returns>False while nobody speaks.</returns>
    private bool Take(out byte[]? packet, out byte[]? merged)
    {
        (packet, merged) = (null, null);
        lock (_gate)
        {
            if (!_isPlaying)
            {
                if (_stored == 0 || ++_waited <= FirstWait)
                    return false;
                (_isPlaying, _missing, _played, _fewestWaiting, _late) = (true, 0, 0, int.MaxValue, 0);
            }
            if (_stored == 0)
            {
                // The next packet may only be late, so it still gets its turn.
                _isPlaying = ++_missing <= LongestGap;
                _waited = 0;
                return _isPlaying;
            }
            _missing = 0;
            packet = TakeNext();
            _fewestWaiting = Math.Min(_fewestWaiting, _stored);
            if (++_played == CountedPackets)
            {
                _late = Math.Max(0, _fewestWaiting - MostWaiting);
                if (_late > 0)
                {
                    merged = TakeNext();
                    _late--;
                }
                (_played, _fewestWaiting) = (0, int.MaxValue);
            }
            return true;
        }
    }

    private byte[]? TakeNext()
    {
        ref byte[]? place = ref _packets[_next++ % Places];
        var packet = place;
        place = null;
        if (packet is not null)
            _stored--;
        return packet;
    }

    /// <param name="packet">Null for a gap that has to be filled.</param>
    private void Decode(byte[]? packet, float[] into)
    {
        int length = 0;
        try
        {
            length = _decoder.Decode(packet, into, into.Length);
        }
        catch (Exception)
        {
            // Another player's client can send anything. An exception on the mixing thread would end the program.
            _decoder.ResetState();
        }
        into.AsSpan(Math.Max(length, 0)).Clear();
    }

    /// <summary>Plays two packets in the time of one, by fading from the first to the second.</summary>
    private void Merge(byte[] following)
    {
        Decode(following, _merged);
        for (int i = 0; i < _sound.Length; i++)
            _sound[i] += (_merged[i] - _sound[i]) * i / _sound.Length;
    }
}
