namespace Tamsel.Engine;

/// <summary>
/// The assets that one request brought into memory. They are decoded side by side on any thread and then finished on the
/// main thread, after those of earlier requests that they refer to.
/// </summary>
internal sealed class LoadBatch
{
    private readonly List<LoadBatch> _needed = [];
    private readonly List<Asset> _assets = [];
    private readonly ManualResetEventSlim _decoded = new();
    private int _next;

    internal bool IsFinished { get; private set; }

    internal void Add(IEnumerable<Asset> assets) => _assets.AddRange(assets);

    internal void Need(LoadBatch other)
    {
        if (other != this && !other.IsFinished && !_needed.Contains(other))
            _needed.Add(other);
    }

    internal void Decode()
    {
        try
        {
            if (_assets.Count == 1)
                Decode(_assets[0]);
            else if (_assets.Count > 1)
                Parallel.ForEach(_assets, Decode);
        }
        finally
        {
            _decoded.Set();
        }
    }

    private static void Decode(Asset asset)
    {
        try
        {
            asset.Decode();
        }
        catch (Exception exception)
        {
            Log.Error($"{asset.Source}: the {asset.GetType().Name} cannot be decoded: {exception.Message}", asset);
        }
    }

    /// <summary>Main thread. Waits for what is still being decoded, if it comes to that.</summary>
    /// <param name="inTime">Asked between two assets; when it answers false, the rest waits for the next call.</param>
    /// <returns>Whether everything is finished.</returns>
    internal bool Finish(Func<bool>? inTime = null)
    {
        if (IsFinished)
            return true;
        foreach (var batch in _needed)
        {
            if (!batch.Finish(inTime))
                return false;
        }
        _decoded.Wait();
        while (_next < _assets.Count)
        {
            var asset = _assets[_next++];
            try
            {
                asset.OnLoaded();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, asset);
            }
            if (inTime is not null && _next < _assets.Count && !inTime())
                return false;
        }
        _needed.Clear();
        return IsFinished = true;
    }
}
