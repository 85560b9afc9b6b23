namespace Tamsel.Builder;

/// <summary>How loud a tone is over its life: up, down to a level, hold, away.</summary>
internal readonly record struct Envelope(float Attack, float Decay, float Sustain, float Release)
{
    /// <param name="held">Seconds until the key is let go.</param>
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
