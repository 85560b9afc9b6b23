namespace Tamsel.Server;

/// <summary>What residents hum: short tunes with a pause, each resident at another pitch.</summary>
internal static class Hum
{
    private const double SecondsPerBeat = 0.42, PauseSeconds = 2.4;

    // Hertz. Two octaves lie between the lowest and the highest resident.
    private const double LowestPitch = 130;
    private const int Pitches = 12;

    /// <summary>Notes of each tune: semitones above the resident's pitch, and beats.</summary>
    private static readonly (int Semitones, double Beats)[][] _tunes =
    [
        [(0, 1), (4, 1), (7, 1.5), (9, 0.5), (7, 2), (4, 1), (2, 1), (0, 3)],
        [(7, 1.5), (5, 0.5), (4, 1), (0, 1), (2, 1), (4, 1), (2, 3)],
        [(0, 0.5), (2, 0.5), (4, 1), (4, 1), (7, 1), (4, 1), (2, 1), (-3, 1), (0, 3)],
    ];

    /// <summary>The packets of a resident's tune, to be repeated. Null stands for a packet's time of silence.</summary>
    public static byte[]?[] Of(string resident)
    {
        int kind = resident.Aggregate(0, static (sum, letter) => (sum * 31 + letter) & 0xFFFF);
        var tune = _tunes[kind % _tunes.Length];
        double pitch = LowestPitch * Math.Pow(2, kind / _tunes.Length % Pitches / (double)Pitches);
        var packets = new List<byte[]?>();
        var encoder = VoiceFormat.CreateEncoder();
        float[] sound = new float[VoiceFormat.SamplesPerPacket];
        byte[] packet = new byte[VoiceFormat.LongestPacket];
        double length = tune.Sum(note => note.Beats) * SecondsPerBeat, turns = 0, glide = pitch;
        for (int at = 0; at < length * VoiceFormat.SampleRate; at++)
        {
            double time = at / (double)VoiceFormat.SampleRate;
            var (wanted, loudness) = NoteAt(tune, time);
            // The voice glides from note to note, and trembles a little.
            glide += (pitch * Math.Pow(2, wanted / 12.0) - glide) * 0.0012;
            turns += glide * (1 + 0.006 * Math.Sin(Math.Tau * 5 * time)) / VoiceFormat.SampleRate;
            double wave = Math.Tau * turns;
            sound[at % sound.Length] = (float)(0.22 * loudness * (Math.Sin(wave) + 0.45 * Math.Sin(2 * wave) + 0.15 * Math.Sin(3 * wave)));
            if (at % sound.Length == sound.Length - 1)
                packets.Add(packet[..encoder.Encode(sound, sound.Length, packet, packet.Length)]);
        }
        packets.AddRange(new byte[]?[(int)(PauseSeconds * VoiceFormat.PacketsPerSecond)]);
        return [.. packets];
    }

    /// <summary>The note at a time of the tune. Each one swells at its start and fades at its end.</summary>
    private static (int Semitones, double Loudness) NoteAt((int Semitones, double Beats)[] tune, double time)
    {
        foreach (var (semitones, beats) in tune)
        {
            double length = beats * SecondsPerBeat;
            if (time < length)
                return (semitones, Math.Min(1, 0.25 + Math.Min(time, length - time) * 8));
            time -= length;
        }
        return (0, 0);
    }
}
