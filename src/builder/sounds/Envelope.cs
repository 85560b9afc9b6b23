namespace Tamsel.Builder;

/// <summary>
/// The loudness of a tone over time. It rises for <paramref name="Attack"/> seconds, falls to the level
/// <paramref name="Sustain"/>, stays there, and fades out in <paramref name="Release"/> seconds.
/// </summary>
internal readonly record struct Envelope(float Attack, float Decay, float Sustain, float Release)
{
    /// <param name="held">Seconds until the note ends and fades out.</param>
    internal float At(float time, float held)
    {
        if (time < 0 || time >= held + Release)
            return 0;
        float level = time < Attack ? time / Attack
            : Sustain + (1 - Sustain) * MathF.Exp(-(time - Attack) * 4.6f / MathF.Max(Decay, 0.001f));
        if (time <= held)
            return level;
        float left = 1 - (time - held) / Release;
        return level * left * left;
    }
}
