namespace Tamsel.Server;

/// <summary>Limits how often something may happen in an hour, counted for each key, such as an e-mail address.</summary>
internal sealed class HourlyLimit(TimeProvider time, int max)
{
    private static readonly TimeSpan _hour = TimeSpan.FromHours(1);

    private readonly Lock _gate = new();
    private readonly Dictionary<string, int> _counts = [];
    private long _start = time.GetTimestamp();

    /// <summary>Counts once more. Returns false, and counts nothing, if the limit is reached.</summary>
    public bool TryTake(string key)
    {
        lock (_gate)
        {
            if (time.GetElapsedTime(_start) >= _hour)
            {
                _counts.Clear();
                _start = time.GetTimestamp();
            }
            int count = _counts.GetValueOrDefault(key);
            if (count >= max)
                return false;
            _counts[key] = count + 1;
            return true;
        }
    }
}
