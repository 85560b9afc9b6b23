using System.Text.RegularExpressions;

// Replaces one level with the next.
public partial class CoreLoadingManager
{
    private const string LoadingScene = "Loading";

    [NotYetUsed("For levels with a single additional scene. The overload takes any number.")]
    public IEnumerator LoadLevel(string inLevelName, string inLevelNameAdditive)
    {
        yield return GCR.instance.OrNull()?.StartRoutine(LoadLevel(inLevelName, [inLevelNameAdditive]));
    }

    /// <summary>Replaces all scenes with a level's scene and its additional scenes.</summary>
    public IEnumerator LoadLevel(string inLevelName, List<string> inLevelNameAdditives)
    {
        (_level, _levelAdditives) = (inLevelName, inLevelNameAdditives);
        (_isLoading, _loadPending, _queueMessages) = (true, false, true);
        ShowProgressScreen();
        CoreMessageManager.SendMessage(CoreEventID.OnLoadingStart);
        CoreLocalSaveManager.instance.Save(true);
        _loadingTimer = _loadingTimeout;

        CoreLevelManager.LoadLevelSingle(LoadingScene);
        // Runs on another object, because the caller may be destroyed together with the old scene.
        yield return GCR.instance.OrNull()?.StartRoutine(LoadNextLevel());
    }

    public IEnumerator LoadNextLevel()
    {
        int change = ++_changes;
        yield return null;
        Regex.CacheSize = 0;
        CoreChartDataManager.coreInstance.OrNull()?.ClearAllCharts();
        TamselAudioManager.instance.OrNull()?.EndAllSounds();
        CoreBundleManager2.MUpdateUnloadAssetBundlesWithNoRefs(true);
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
        yield return null;
        LogLoadedBundles();
        PrepareLevel();
        yield return Wait.Seconds(1);
        if (change != _changes)
        {
            yield return WaitForNewerChange();
            yield break;
        }

        if (_level.Length == 0)
        {
            LogError("No level set. Are you trying to Core.Reset?");
            yield break;
        }
        var level = Scenes.Load(_level, inBackground: true);
        yield return level;
        if (level.HasFailed && change == _changes)
        {
            // No level will arrive any more, so the timeout begins now.
            LogError($"Level {_level} can't be loaded.");
            _loadingTimer = float.Epsilon;
            yield break;
        }
        foreach (string additive in _levelAdditives)
        {
            if (change == _changes && !string.IsNullOrEmpty(additive))
                yield return Scenes.Load(additive, beside: true, inBackground: true);
        }
        // Another level may have been asked for after this one was prepared.
        Scenes.DropPrepared();
        yield return null;
        CoreBundleManager.UnloadAllAssetBundles(BundleLoadType.Level, false);
        yield return null;
        // The garbage collector runs first, because it finds out which assets are unused.
        Assets.UnloadUnused(collectFirst: true);
        yield return null;

        if (change != _changes)
        {
            yield return WaitForNewerChange();
            yield break;
        }
        _isLoading = _queueMessages = false;
        CoreMessageManager.SendMessage(CoreEventID.OnLoadingFinish);
    }

    /// <summary>
    /// Another level was asked for meanwhile, and a routine of its own loads it. If the older routine did that too, the level would be built
    /// twice, and would count as loaded too early.
    /// </summary>
    private IEnumerator WaitForNewerChange()
    {
        while (_isLoading)
            yield return null;
    }

    /// <summary>The old level is gone, and the new one is read while its memory becomes free.</summary>
    private void PrepareLevel()
    {
        foreach (string scene in _levelAdditives.Prepend(_level))
        {
            if (scene.Length > 0)
                Scenes.Prepare(scene);
        }
    }

    private static void LogLoadedBundles()
    {
        var loaded = CoreBundleManager2.LoadedAssetBundles[BundleLoadType.DownloadAsset];
        Dbg.ReleaseLog($"#Bundle# Loaded bundle count {loaded.Count}");
        foreach (var (name, entry) in loaded)
            Dbg.ReleaseLog($"#Bundle# -----{name} {entry.state}");
    }
}
