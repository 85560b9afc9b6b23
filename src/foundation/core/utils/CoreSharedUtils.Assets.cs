// Frees memory, and checks the room on the disk.
public static partial class CoreSharedUtils
{
    private static bool _clearAssets;
    private static bool _garbageCollect;
    private static Routine? _clearAssetsRoutine;

    /// <summary>Frees the assets that nothing refers to any more.</summary>
    /// <param name="onRoutine">True waits until the next frame and clears once for all calls in this one. False clears at once.</param>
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

    private static void Clear(bool garbageCollect)
    {
        Assets.UnloadUnused();
        if (garbageCollect)
            GC();
    }

    /// <summary>Cancels what <see cref="ClearAssets"/> has planned for the next frame. The routine ends together with its host's others.</summary>
    public static void StopClearAssetsRoutine()
    {
        if (_clearAssetsRoutine is null)
            return;
        _clearAssetsRoutine = null;
        _clearAssets = _garbageCollect = false;
    }

    /// <summary>
    /// Collects all garbage in the background, so that the game doesn't freeze. The next frames free the graphics memory of assets that it
    /// finds unused. Without a window, there is no graphics memory to free, so .NET decides whether collecting is worth the time.
    /// </summary>
    public static void GC() => System.GC.Collect(System.GC.MaxGeneration,
        GameLoop.Options.Headless ? GCCollectionMode.Optimized : GCCollectionMode.Forced, blocking: false);

    /// <summary>
    /// True if the disk with the game's files has room for this many more bytes. Also if its free space is unknown, as on some network
    /// drives: a full disk is then noticed while writing.
    /// </summary>
    public static bool CanFitBytesOnDisk(long count) => DiskSpace.FreeSpace is var free && (free < 0 || free >= count);
}
