namespace Tamsel.Server;

/// <summary>Limits how often something may happen: a number of times at once, then a number of times a second.</summary>
internal sealed class Allowance
{
    private readonly TimeProvider _time;
    private readonly double _perSecond, _burst;
    private double _left;
    private long _last;

    public Allowance(TimeProvider time, double perSecond, double burst)
    {
        (_time, _perSecond, _burst, _left) = (time, perSecond, burst, burst);
        _last = time.GetTimestamp();
    }

    /// <summary>Uses the allowance once. Returns false, and uses nothing, if it is used up.</summary>
    public bool TryTake()
    {
        Refill();
        if (_left < 1)
            return false;
        _left--;
        return true;
    }

    /// <summary>Uses the allowance in any case, and returns how long to wait until that is made up for.</summary>
    public TimeSpan Take(double amount = 1)
    {
        Refill();
        _left -= amount;
        return _left >= 0 ? TimeSpan.Zero : TimeSpan.FromSeconds(-_left / _perSecond);
    }

    private void Refill()
    {
        long now = _time.GetTimestamp();
        _left = Math.Min(_burst, _left + _time.GetElapsedTime(_last, now).TotalSeconds * _perSecond);
        _last = now;
    }
}
