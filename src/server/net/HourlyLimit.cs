namespace Tamsel.Server;

/// <summary>Limits how often something may happen in an hour, counted for each key, such as an e-mail address.</summary>
internal sealed class HourlyLimit(TimeProvider time, int max)
{
    /// <summary>Strangers choose the keys, and must not fill the memory with them.</summary>
    internal const int MaxKeys = 20_000;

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
            if (count == 0 && _counts.Count >= MaxKeys)
                DropSmallest();
            _counts[key] = count + 1;
            return true;
        }
    }

    /// <summary>Takes back one count, for an attempt that turned out to be allowed.</summary>
    public void GiveBack(string key)
    {
        lock (_gate)
        {
            if (_counts.TryGetValue(key, out int count))
                _counts[key] = Math.Max(0, count - 1);
        }
    }

    /// <summary>Begins to count a key anew.</summary>
    public void Forget(string key)
    {
        lock (_gate)
            _counts.Remove(key);
    }

    /// <summary>
    /// Forgets the keys with the lower half of the counts. Strangers can make up thousands of keys, but these have low counts and can't push
    /// out the others.
    /// </summary>
    private void DropSmallest()
    {
        int middle = _counts.Values.Order().ElementAt(_counts.Count / 2);
        foreach (var (key, count) in _counts)
        {
            if (count <= middle)
                _counts.Remove(key);
        }
    }
}
