using System.Collections.Concurrent;

namespace Tamsel.Engine;

/// <summary>
/// Memory of an asset outside the collector's reach. The collector finds this together with the asset; its end then brings
/// the asset back to the main thread once, to be freed there.
/// </summary>
internal sealed class AssetMemory
{
    private static readonly ConcurrentQueue<Asset> _unused = new();
    private static int _run;

    private readonly Asset _owner;
    private readonly long _bytes;
    private readonly int _madeIn = _run;

    internal AssetMemory(Asset owner, long bytes)
    {
        _owner = owner;
        _bytes = bytes;
        if (bytes > 0)
            GC.AddMemoryPressure(bytes);
    }

    ~AssetMemory()
    {
        GiveBack();
        // What belonged to an engine that has stopped went with its graphics and sound devices.
        if (_madeIn == _run)
            _unused.Enqueue(_owner);
    }

    internal void Release()
    {
        GC.SuppressFinalize(this);
        GiveBack();
    }

    private void GiveBack()
    {
        if (_bytes > 0)
            GC.RemoveMemoryPressure(_bytes);
    }

    /// <summary>Main thread: frees what the collector has found so far.</summary>
    internal static void FreeUnused()
    {
        while (_unused.TryDequeue(out var asset))
            asset.DestroyNow();
    }

    /// <summary>The engine has stopped: what is found from now on has nothing left to free.</summary>
    internal static void Stop()
    {
        _run++;
        _unused.Clear();
    }
}
