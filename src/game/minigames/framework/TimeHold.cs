/// <summary>Stops the time on behalf of one game. Afterwards it goes on as fast as before.</summary>
public struct TimeHold
{
    private float? _speedBefore;

    /// <summary>Stops the time or lets it go on. May be called in each frame.</summary>
    public void Set(bool isStopped)
    {
        if (isStopped == _speedBefore is not null)
            return;
        float speed = _speedBefore ?? 0;
        _speedBefore = isStopped ? Clock.TimeScale : null;
        Clock.TimeScale = speed;
    }
}
