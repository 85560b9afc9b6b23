using System.Diagnostics;

namespace Tamsel.Engine.Tests;

public class SoundDelayTests
{
    /// <param name="arriving">
    /// The share of the sound that arrives during a minute. The system holds the rest back. More than 1 if the clock of the microphone runs fast.
    /// </param>
    /// <param name="gap">How long nothing arrives in the middle, in seconds. Then everything comes at once.</param>
    /// <param name="speaks">Whether the player speaks all the time.</param>
    [Theory]
    [InlineData(1, 0, false, false)]
    [InlineData(1, 3, false, false)]
    [InlineData(1, 4, false, true)]
    [InlineData(1, 4, true, true)]
    [InlineData(1.05, 4, false, true)]
    [InlineData(0.999, 0, false, false)]
    [InlineData(0.95, 0, false, true)]
    [InlineData(0.95, 0, true, true)]
    [InlineData(0.984, 0, false, true)]
    [InlineData(0.984, 0, true, false)]
    public void Sound_that_stays_behind_is_noticed(double arriving, double gap, bool speaks, bool isNoticed)
    {
        var delay = new SoundDelay(VoiceFormat.SampleRate);
        double pause = speaks ? 0 : double.MaxValue;
        Assert.False(delay.IsTooLong(0, Ticks(-100), pause));
        bool isTooLong = false;
        int sent = 0;
        for (int i = 0; i < 6000; i++)
        {
            double time = i / 100.0;
            int due = time > 30 && time < 30 + gap ? sent : (int)(time * arriving * VoiceFormat.SampleRate) + 1;
            isTooLong |= delay.IsTooLong(due - sent, Ticks(time), pause);
            sent = due;
        }
        Assert.Equal(isNoticed, isTooLong);
    }

    private static long Ticks(double seconds) => (long)((seconds + 1000) * Stopwatch.Frequency);
}
