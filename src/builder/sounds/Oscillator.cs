/*
 * Computes single samples of named waveforms, most of them as sums of sines. At picks the formula
 * by name. Phase sets the position in the wave, while time only drives the fading of overtones, so
 * a caller must advance both.
 */
namespace Tamsel.Builder;

/// <summary>The waveforms that recipes can name, such as "sine" and "bell".</summary>
internal static class Oscillator
{
    /// <summary>
    /// The switch in At decides what is accepted, and this list only feeds its error message here.
    /// A new wave needs an entry in both.
    /// </summary>
    internal static readonly string[] Names = ["sine", "triangle", "square", "saw", "soft", "bell", "pluck", "flute", "marimba", "pad"];

    /// <param name="phase">Periods of the wave since the start of the tone.</param>
    /// <param name="time">Seconds since the start of the tone. The high overtones of bells and strings fade first.</param>
    internal static float At(string wave, double phase, float time)
    {
        return wave switch
        {
            "sine" => Sine(phase),
            "triangle" => Triangle(phase),
            "square" => Math.Clamp(Sine(phase) * 4, -1, 1) * 0.7f,
            "saw" => Series(phase, 9, static n => 1f / n) * 0.55f,
            "soft" => Sine(phase) * 0.85f + Sine(phase * 2) * 0.12f + Sine(phase * 3) * 0.05f,
            "bell" => Sine(phase) * Fade(1.2f) + Sine(phase * 2.76) * 0.45f * Fade(0.5f)
                + Sine(phase * 5.4) * 0.25f * Fade(0.22f) + Sine(phase * 8.93) * 0.1f * Fade(0.1f),
            "pluck" => Sine(phase) * Fade(0.9f) + Sine(phase * 2) * 0.5f * Fade(0.45f) + Sine(phase * 3) * 0.3f * Fade(0.25f)
                + Sine(phase * 4) * 0.2f * Fade(0.15f) + Sine(phase * 6) * 0.1f * Fade(0.08f),
            "flute" => Sine(phase) * 0.9f + Sine(phase * 2) * 0.18f + Sine(phase * 3) * 0.08f,
            "marimba" => Sine(phase) * Fade(0.5f) + Sine(phase * 3.93) * 0.3f * Fade(0.09f) + Sine(phase * 9.2) * 0.12f * Fade(0.03f),
            "pad" => (Series(phase, 5, static n => 1f / (n * n)) + Series(phase * 1.004, 5, static n => 1f / (n * n))
                + Series(phase * 0.9965, 5, static n => 1f / (n * n))) * 0.33f,
            _ => throw new ArgumentException($"unknown wave \"{wave}\"; there are: {string.Join(", ", Names)}"),
        };

        // Since exp(-2.3) is about 0.1, a partial falls to a tenth of its strength after the given
        // seconds.
        float Fade(float seconds) => MathF.Exp(-time * 2.3f / seconds);
    }

    /// <summary>
    /// The whole periods are removed while the phase is still a double, so that long tones don't
    /// lose precision in the float.
    /// </summary>
    private static float Sine(double phase) => MathF.Sin((float)((phase - Math.Floor(phase)) * Math.Tau));

    private static float Triangle(double phase)
    {
        double part = phase - Math.Floor(phase);
        // Starts at 0 like the sine, reaches 1 at a quarter, 0 at a half and -1 at three quarters.
        return (float)(part < 0.25 ? part * 4 : part < 0.75 ? 2 - part * 4 : part * 4 - 4);
    }

    /// <summary>
    /// Adds the harmonics 1 to parts, each weighted by strength.
    /// </summary>
    private static float Series(double phase, int parts, Func<int, float> strength)
    {
        float sum = 0;
        for (int n = 1; n <= parts; n++)
            sum += Sine(phase * n) * strength(n);
        return sum;
    }
}
