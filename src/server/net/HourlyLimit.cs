namespace Tamsel.Server;

/// <summary>Limits how often something may happen in an hour, counted for each key, such as an e-mail address.</summary>
internal sealed class HourlyLimit(TimeProvider time, int max)
{
    /// <summary>Strangers choose the keys, and must not fill the memory with them.</summary>
    private const int MaxKeys = 100_000;

    private static readonly TimeSpan _hour = TimeSpan.FromHours(1);

    private readonly Lock _gate = new();
    private readonly Dictionary<string, int> _counts = [];
    private long _start = time.GetTimestamp();

    /// <summary>Counts once more. Returns false, and counts nothing, if the limit is reached.</summary>
    public bool TryTake(string key)
    {
        lock (_gate)
        {
            StartAgainIfDue();
            int count = _counts.GetValueOrDefault(key);
            if (count >= max)
                return false;
            _counts[key] = count + 1;
            return true;
        }
    }

    /// <summary>True if nothing more may happen for this key in this hour.</summary>
    public bool IsReached(string key)
    {
        lock (_gate)
        {
            StartAgainIfDue();
            return _counts.GetValueOrDefault(key) >= max;
        }
    }

    private void StartAgainIfDue()
    {
        if (time.GetElapsedTime(_start) < _hour && _counts.Count < MaxKeys)
            return;
        _counts.Clear();
        _start = time.GetTimestamp();
    }
}
