namespace Tamsel.Builder;

/// <summary>Mixes tones and noises into a stereo sound.</summary>
internal sealed class Track(float seconds)
{
    internal const int Rate = 44100;

    internal readonly float[] Left = new float[(int)(seconds * Rate)];
    internal readonly float[] Right = new float[(int)(seconds * Rate)];

    /// <param name="wraps">Continues tones that run over the end at the beginning, so that a loop has no gap.</param>
    internal void Add(int at, float value, float pan, bool wraps)
    {
        if (at >= Left.Length)
        {
            if (!wraps)
                return;
            at %= Left.Length;
        }
        Left[at] += value * MathF.Min(1, 1 - pan);
        Right[at] += value * MathF.Min(1, 1 + pan);
    }

    /// <summary>Adds the sound of a room, made of a few soft echoes.</summary>
    internal void Reverb(float amount, bool wraps)
    {
        if (amount <= 0)
            return;
        Echo(Left, [1557, 1617, 1491, 1422], amount, wraps);
        Echo(Right, [1580, 1640, 1514, 1445], amount, wraps);
    }

    private static void Echo(float[] side, int[] delays, float amount, bool wraps)
    {
        var wet = new float[side.Length];
        foreach (int delay in delays)
        {
            var line = new float[delay];
            float dull = 0, soft = 0;
            int at = 0;
            // A loop must already contain the echoes of its own end. So the first round only collects them, and the second is kept.
            for (int round = wraps ? 0 : 1; round < 2; round++)
            {
                for (int i = 0; i < side.Length; i++)
                {
                    float echo = line[at];
                    dull = echo * 0.72f + dull * 0.28f;
                    soft += (echo - soft) * 0.35f;
                    line[at] = side[i] + dull * 0.8f;
                    at = (at + 1) % delay;
                    if (round == 1)
                        wet[i] += soft * 0.25f;
                }
            }
        }
        for (int i = 0; i < side.Length; i++)
            side[i] = side[i] * (1 - amount * 0.35f) + wet[i] * amount;
    }

    /// <summary>Scales the sound so that its loudest sample has this level.</summary>
    internal void Normalize(float peak)
    {
        float loudest = 1e-6f;
        for (int i = 0; i < Left.Length; i++)
            loudest = MathF.Max(loudest, MathF.Max(MathF.Abs(Left[i]), MathF.Abs(Right[i])));
        float gain = peak / loudest;
        for (int i = 0; i < Left.Length; i++)
        {
            Left[i] *= gain;
            Right[i] *= gain;
        }
    }

    internal short[] ToSamples(bool stereo)
    {
        var samples = new short[Left.Length * (stereo ? 2 : 1)];
        for (int i = 0; i < Left.Length; i++)
        {
            if (stereo)
                (samples[i * 2], samples[i * 2 + 1]) = (Short(Left[i]), Short(Right[i]));
            else
                samples[i] = Short((Left[i] + Right[i]) / 2);
        }
        return samples;
    }

    private static short Short(float value) => (short)(Math.Clamp(value, -1, 1) * 32767);
}
