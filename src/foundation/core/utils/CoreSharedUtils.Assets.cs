// Memory and disk.
public static partial class CoreSharedUtils
{
    private static bool _clearAssets;
    private static bool _garbageCollect;
    private static Routine? _clearAssetsRoutine;

    /// <summary>Frees the assets that nothing refers to any more.</summary>
    /// <param name="onRoutine">In the next frame, once for all who ask in this one.</param>
    public static void ClearAssets(bool garbageCollect = false, bool onRoutine = true)
    {
        if (!onRoutine)
        {
            Clear(garbageCollect);
            return;
        }
        if (_clearAssetsRoutine is not { IsRunning: true })
            _clearAssetsRoutine = GCR.instance.OrNull()?.StartRoutine(ClearAssetsRoutine());
        _clearAssets = true;
        _garbageCollect |= garbageCollect;
    }

    private static IEnumerator ClearAssetsRoutine()
    {
        while (true)
        {
            yield return null;
            if (!_clearAssets)
                continue;
            Clear(_garbageCollect);
            _clearAssets = _garbageCollect = false;
        }
    }

    /// <summary>Unused assets are found by the collector: it goes first.</summary>
    private static void Clear(bool garbageCollect)
    {
        if (garbageCollect)
            GC();
        Assets.UnloadUnused();
    }

    /// <summary>Drops what <see cref="ClearAssets"/> has put off. The routine itself ends with its host's.</summary>
    public static void StopClearAssetsRoutine()
    {
        if (_clearAssetsRoutine is null)
            return;
        _clearAssetsRoutine = null;
        _clearAssets = _garbageCollect = false;
    }

    public static void GC() => System.GC.Collect();

    /// <summary>Whether the volume that keeps the game's files has room for so many more bytes.</summary>
    public static bool CanFitBytesOnDisk(long count) => DiskSpace.FreeSpace >= count;
}
