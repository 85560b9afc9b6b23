namespace Tamsel.Engine;

/// <summary>
/// What one request brought into memory. Its assets are decoded side by side on any thread and then finished on the
/// main thread, after those of earlier requests that they refer to.
/// </summary>
internal sealed class LoadBatch
{
    private readonly List<LoadBatch> _needed = [];
    private readonly List<Asset> _assets = [];
    private readonly List<RecordReader> _readers = [];
    private readonly ManualResetEventSlim _decoded = new();
    private int _next;
    private bool _isFinishing;

    internal bool IsFinished { get; private set; }

    /// <summary>Its files are being read, under the loader's lock.</summary>
    internal bool IsReading { get; set; }

    internal void Add(RecordReader reader)
    {
        _readers.Add(reader);
        _assets.AddRange(reader.Assets);
    }

    internal void Need(LoadBatch other)
    {
        // One that is still being read is this thread's own: something in it loads more on its way, and must not wait for it.
        if (other != this && !other.IsFinished && !other.IsReading && !_needed.Contains(other))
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
        // Something that is being finished may load more, which needs this batch in turn.
        if (IsFinished || _isFinishing)
            return true;
        _isFinishing = true;
        try
        {
            return IsFinished = FinishNeeded(inTime) && FinishAssets(inTime) && FinishComponents();
        }
        finally
        {
            _isFinishing = false;
        }
    }

    private bool FinishNeeded(Func<bool>? inTime)
    {
        foreach (var batch in _needed)
        {
            if (!batch.Finish(inTime))
                return false;
        }
        _needed.Clear();
        return true;
    }

    private bool FinishAssets(Func<bool>? inTime)
    {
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
        return true;
    }

    private bool FinishComponents()
    {
        foreach (var reader in _readers)
            reader.TellComponents();
        _readers.Clear();
        return true;
    }
}
