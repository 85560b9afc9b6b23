using System.Diagnostics;

namespace Tamsel.Engine;

/// <summary>
/// Finds out whether recorded sound arrives later and later. The sound that the system holds back can't be asked for, but it is missing in
/// the number of samples.
/// </summary>
internal sealed class SoundDelay(int samplesPerSecond)
{
    /// <summary>Listeners hardly notice a shorter delay, in seconds.</summary>
    private const double Allowed = 0.4;

    /// <summary>Sound that was only held up for a moment arrives within this time, in seconds.</summary>
    private const double TimeToCatchUp = 3;

    /// <summary>With a longer delay, in seconds, people keep interrupting each other. That is worse than a lost word.</summary>
    private const double Longest = 1.5;

    private long _start, _lastInTime, _samples;

    /// <summary>Forgets the measured delay. The next sample begins a new measurement.</summary>
    public void Clear() => _samples = 0;

    /// <summary>
    /// Whether the microphone's recording is so late that it should be started again. That loses the sound that hasn't arrived yet. So the
    /// answer is no until the player has been silent for as long as the sound is late: then only silence is lost.
    /// </summary>
    /// <param name="samples">How many have arrived since the last call.</param>
    /// <param name="now">A time stamp of <see cref="Stopwatch"/>.</param>
    /// <param name="pause">For how many seconds the recorded player has been silent.</param>
    public bool IsTooLong(int samples, long now, double pause)
    {
        if (_samples == 0)
            _start = _lastInTime = now;
        _samples += samples;
        if (_samples == 0)
            return false;
        double delay = Stopwatch.GetElapsedTime(_start, now).TotalSeconds - (double)_samples / samplesPerSecond;
        // The clock of a microphone can run fast. In a long call, that would hide a delay.
        if (delay < 0)
            _start += (long)(delay * Stopwatch.Frequency);
        if (delay <= Allowed)
            _lastInTime = now;
        return Stopwatch.GetElapsedTime(_lastInTime, now).TotalSeconds > TimeToCatchUp && (pause >= delay || delay > Longest);
    }
}
