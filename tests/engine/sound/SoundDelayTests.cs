using System.Diagnostics;

namespace Tamsel.Engine.Tests;

public class SoundDelayTests
{
    /// <param name="arriving">
    /// The share of the sound that arrives during a minute. The system holds the rest back. More than 1 if the clock of the microphone runs fast.
    /// </param>
    /// <param name="pause">How long nothing arrives in the middle, in seconds. Then everything comes at once.</param>
    [Theory]
    [InlineData(1, 0, false)]
    [InlineData(1, 3, false)]
    [InlineData(1, 4, true)]
    [InlineData(1.05, 4, true)]
    [InlineData(0.999, 0, false)]
    [InlineData(0.95, 0, true)]
    public void Sound_that_stays_behind_is_noticed(double arriving, double pause, bool isNoticed)
    {
        var delay = new SoundDelay(VoiceFormat.SampleRate);
        Assert.False(delay.IsTooLong(0, Ticks(-100)));
        bool isTooLong = false;
        int sent = 0;
        for (int i = 0; i < 6000; i++)
        {
            double time = i / 100.0;
            if (time > 30 && time < 30 + pause)
            {
                isTooLong |= delay.IsTooLong(0, Ticks(time));
                continue;
            }
            int due = (int)(time * arriving * VoiceFormat.SampleRate) + 1;
            isTooLong |= delay.IsTooLong(due - sent, Ticks(time));
            sent = due;
        }
        Assert.Equal(isNoticed, isTooLong);
    }

    private static long Ticks(double seconds) => (long)((seconds + 1000) * Stopwatch.Frequency);
}
