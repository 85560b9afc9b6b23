/*
 * Starts 64 looping voices on one clip and times how long the mixer takes to fill a buffer of one
 * second. The best of ten rounds, in seconds, is therefore already the share: 0.03 s means 3% of a
 * core.
 */
using System.Diagnostics;

namespace Tamsel.Benchmarks;

/// <summary>The share of one core that the mixer needs for 64 looping voices, each with its own pitch.</summary>
internal sealed class Voices : Row
{
    internal override string What => "mixing 64 voices";
    internal override string Against => "the time that they play";
    internal override double Aim => 0.05;

    internal override (double Result, string Details) Measure()
    {
        var clip = new SoundClip("tone", [.. Enumerable.Range(0, 44100).Select(i => (short)(MathF.Sin(i * 0.06f) * 400))], 1, 44100);
        // The pitches run from 0.8 to 1.43 in steps of 0.01.
        for (int i = 0; i < 64; i++)
            AudioSystem.Mixer.TakeVoice()!.Play(clip, loop: true, 0.5f, 0.4f, 0.8f + i * 0.01f, 0);
        var second = new float[Mixer.SampleRate * 2];
        // This first read isn't timed.
        AudioSystem.Mixer.Read(second);
        double best = double.PositiveInfinity;
        for (int round = 0; round < 10; round++)
        {
            long start = Stopwatch.GetTimestamp();
            AudioSystem.Mixer.Read(second);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalSeconds);
        }
        return (best, $"{best * 1000:0.0} ms a second");
    }
}
