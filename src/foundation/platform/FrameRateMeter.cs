/// <summary>Measures the frames per second, without short jumps. Falls to 0 while the game is paused.</summary>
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
        // The game's own time has no frames longer than a tenth of a second, and stands still during a pause.
        float frame = Clock.UnscaledDeltaTime;
        _timeLeft -= frame;
        _accumulated += frame > 0 && Clock.TimeScale > 0 ? 1 / frame : 0;
        _frames++;
        if (_timeLeft > 0)
            return false;
        Rate = (_accumulated / _frames + Rate) * 0.5f;
        (_timeLeft, _accumulated, _frames) = (Interval, 0, 0);
        return true;
    }
}
