using System.Collections;

// Loads levels in addition to the current one, such as the stages behind windows.
public partial class RoomManager
{
    /// <summary>The last load of each added level.</summary>
    private readonly Dictionary<string, Routine> _additions = [];

    /// <summary>
    /// Loads a level beside the current one. If it is still loading, it isn't loaded twice: a window that was closed and opened again would get
    /// two stages, and one of them would keep the camera.
    /// </summary>
    public Routine? AddLevel(string inLevelDefID)
    {
        if (_additions.GetValueOrDefault(inLevelDefID) is { IsRunning: true } loading)
            return loading;
        return _additions[inLevelDefID] = GCR.instance.OrFail().StartRoutine(AddLevelRoutine(inLevelDefID));
    }

    private static IEnumerator AddLevelRoutine(string inLevelDefID)
    {
        if (FindLevel(inLevelDefID) is not { } level)
            yield break;
        if (level.GetComponent<BundleIDDefComponent>()?.BundleID is { Length: > 0 } bundle)
            yield return CoreBundleManager2.LoadBundledLevelAndWait(bundle);
        // The next level replaces all scenes, this one too.
        while (CoreLoadingManager.IsLoading)
            yield return null;
        yield return CoreLevelManager.LoadLevelAdditiveAsync(level.LevelSceneName);
    }

    public void RemoveLevel(string inLevelDefID)
    {
        if (Core.IsResetting || FindLevel(inLevelDefID) is not { } level)
            return;
        if (Scenes.Find(level.LevelSceneName) is { } scene)
            Scenes.Unload(scene);
        if (GlobalSettingsManager.instance.OrFail().bundleMode != BundleManagerMode.LocalFiles)
            CoreBundleManager2.UnloadAssetBundleWithDefID(inLevelDefID, true);
    }

    public static bool IsSceneAlreadyLoaded(string inName) =>
        Scenes.Loaded.Any(scene => scene.Name.Contains(inName, StringComparison.OrdinalIgnoreCase));

    /// <summary>Loads a scene and unloads all others.</summary>
    public static void LoadLevelSingle(string inLevelName) => CoreLevelManager.LoadLevelSingle(inLevelName);

    [NotYetUsed("Use CoreLevelManager.LoadLevelAdditive.")]
    public static void LoadLevelAdditive(string inLevelName) => CoreLevelManager.LoadLevelAdditive(inLevelName);
}
