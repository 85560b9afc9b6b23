/// <summary>
/// Stops the time on behalf of one game. A challenge in the world and the quick game that it has started may both do so. The time goes on as
/// fast as before when nobody stops it any more.
/// </summary>
public struct TimeHold
{
    [CoreResetTarget] private static int _holds;
    private static float _speedBefore;

    private bool _isTaken;

    /// <summary>Stops the time or lets it go on. May be called in each frame.</summary>
    public void Set(bool isStopped)
    {
        if (_isTaken == isStopped)
            return;
        _isTaken = isStopped;
        if (!isStopped)
        {
            if (--_holds == 0)
                Clock.TimeScale = _speedBefore;
        }
        else if (_holds++ == 0)
            (_speedBefore, Clock.TimeScale) = (Clock.TimeScale, 0);
    }
}
