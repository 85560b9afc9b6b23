/// <summary>Measures the frames per second, without short jumps.</summary>
public sealed class FrameRateMeter
{
    private float _accumulated, _timeLeft;
    private int _frames;

    /// <summary>The seconds from one result to the next.</summary>
    public float Interval { get; init; } = 0.1f;

    public float Rate { get; private set; }

    /// <summary>Counts a frame.</summary>
    /// <returns>Whether there is a new result.</returns>
    public bool Count()
    {
        _timeLeft -= Clock.DeltaTime;
        _accumulated += Clock.DeltaTime > 0 ? Clock.TimeScale / Clock.DeltaTime : 0;
        _frames++;
        if (_timeLeft > 0)
            return false;
        Rate = (_accumulated / _frames + Rate) * 0.5f;
        (_timeLeft, _accumulated, _frames) = (Interval, 0, 0);
        return true;
    }
}
