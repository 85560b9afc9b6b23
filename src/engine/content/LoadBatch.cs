namespace Tamsel.Engine;

/// <summary>
/// The assets of one load request. They are decoded in parallel on any thread, and then finished on the main thread. Assets
/// of earlier requests that they refer to are finished first.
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

    /// <summary>True while the files of this request are being read, under the loader's lock.</summary>
    internal bool IsReading { get; set; }

    internal void Add(RecordReader reader)
    {
        _readers.Add(reader);
        _assets.AddRange(reader.Assets);
    }

    /// <summary>Call when an asset of this batch refers to one of another batch.</summary>
    internal void Need(LoadBatch other)
    {
        // A batch that is still being read belongs to this same thread: an object in it loads another asset while it is created.
        // Waiting for that batch would never end.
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

    /// <summary>Finishes the assets on the main thread.</summary>
    /// <param name="inTime">
    /// Asked after each asset. If it returns false, the next call continues from there. Without it, the call waits for assets that are still
    /// being decoded, and finishes all.
    /// </param>
    /// <returns>True if all assets are finished.</returns>
    internal bool Finish(Func<bool>? inTime = null)
    {
        // An asset that is being finished may load another one, and that one may need this batch again.
        if (IsFinished || _isFinishing)
            return true;
        _isFinishing = true;
        try
        {
            IsFinished = FinishNeeded(inTime) && FinishAssets(inTime) && FinishComponents();
            // Each loaded file refers to its batch. One asset in use would otherwise keep all others of a level in memory.
            if (IsFinished)
                _assets.Clear();
            return IsFinished;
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
        // The worker threads still decode some of them. A later frame can finish the batch, so this one doesn't wait.
        if (inTime is not null && !_decoded.IsSet)
            return false;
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
            reader.FinishComponents();
        _readers.Clear();
        return true;
    }
}
