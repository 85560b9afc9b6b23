/// <summary>
/// Loads levels by the ids of their definitions: first the bundles, then the scenes. It starts with the main menu. In the
/// game, RoomManager loads the levels instead, and only the static methods here are used.
/// </summary>
public class CoreLevelManager : CoreManagerBase<CoreLevelManager>
{
    /// <summary>The scene of the main menu.</summary>
    public static string startScene = "Main";

    private LevelDefComponent? _currentLevelDef;
    private string _previousLevelID = "";
    private Routine? _progressBarRoutine;

    /// <summary>Replaces all scenes with this one at the end of the frame.</summary>
    public static void LoadLevelSingle(string inLevelName) => Scenes.Load(inLevelName);

    /// <summary>Adds a scene to the others at the end of the frame.</summary>
    public static void LoadLevelAdditive(string inLevelName) => Scenes.Load(inLevelName, beside: true);

    public static SceneOperation LoadLevelAdditiveAsync(string inLevelName) => Scenes.Load(inLevelName, beside: true, inBackground: true);

    [Runtime] public bool IsLevelFinishedLoading;

    public LevelDefComponent? CurrentLevelDef => _currentLevelDef;

    public string CurrentLevelID
    {
        get => _currentLevelDef?.def?.defID ?? "";
        set => _currentLevelDef = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(value);
    }

    public string PreviousLevelID => _previousLevelID;

    public LevelDefComponent? PreviousLevelDef
    {
        get => BaseDef.isValidDefID(_previousLevelID) ? LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(_previousLevelID) : null;
        set => _previousLevelID = value?.def?.defID ?? "";
    }

    public override void MStart()
    {
        base.MStart();
        startScene = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(LevelDefDefines.MAIN_MENU)?.LevelSceneName ?? startScene;
        GCR.instance.OrNull()?.StartRoutine(LoadLevel(LevelDefDefines.MAIN_MENU, false));
    }

    /// <param name="inFakeLoad">If true, only the additional bundles are loaded, and the scenes stay as they are.</param>
    public IEnumerator LoadLevel(string inDefID, bool inFakeLoad)
    {
        IsLevelFinishedLoading = false;
        var level = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(inDefID);
        CoreLoadingManager.ShowProgressScreen();
        if (level is null)
        {
            LogError($"******************************** levelDef with ID: {inDefID} is NULL. This is bad!!!");
            yield break;
        }
        while (_currentLevelDef is not null && _currentLevelDef.levelType != ELevelType.MAIN_MENU && CoreLoadingManager.IsLoading)
            yield return null;
        PreviousLevelDef = _currentLevelDef;
        _currentLevelDef = level;

        if (!inFakeLoad)
            yield return LoadLevelBundle(level.GetComponent<BundleIDDefComponent>()?.BundleID ?? "");
        foreach (string addition in level.AdditiveBundleIDs)
            yield return LoadBundle($"/Levels/{addition}");
        if (!inFakeLoad)
            yield return GCR.instance.OrNull()?.StartRoutine(CoreLoadingManager.coreInstance!.LoadLevel(level.LevelSceneName,
                level.AdditiveLevelSceneNames));

        InitCurrentLevel();
        IsLevelFinishedLoading = true;
        CoreMessageManager.SendMessage(CoreEventID.LevelLoaded);
        while (WaitBeforeFadeOut())
            yield return null;
        CoreLoadingManager.HideProgressScreen();
        OnFinishLoading();
    }

    private IEnumerator LoadLevelBundle(string path)
    {
        var def = ManifestChartData.GetDefWithPathAndQualityLevel(path, AssetQualityLevel.Low);
        if (def is { IsCachedInAnyWay: false })
            _progressBarRoutine = StartRoutine(DownloadProgress(def));
        yield return LoadBundle(path);
        _progressBarRoutine?.Stop();
        _progressBarRoutine = null;
        UI_ProgressScreen.instance.OrNull()?.SetProgressBar(100);
    }

    private static IEnumerator LoadBundle(string path)
    {
        yield return GCR.instance.OrNull()?.StartRoutine(CoreBundleManager.coreInstance!.LoadBundledAsset<Asset>(path, null, BundleLoadType.Level,
            BundleQueue.Level, AssetQualityLevel.None));
    }

    /// <summary>Shows the progress of a level's download until the routine is stopped.</summary>
    public IEnumerator DownloadProgress(ManifestDef inManifestDef)
    {
        while (!UI_ProgressScreen.instance.Exists() || !CoreBundleManager.coreInstance.Exists())
            yield return null;
        while (true)
        {
            if (UI_ProgressScreen.instance.Exists()
                && CoreBundleManager.coreInstance.OrNull()?.GetDownloadProgressForDownloadingBundle(BundleQueue.Level, inManifestDef) is { } progress)
            {
                UI_ProgressScreen.instance.State = UI_ProgressScreen.UI_ProgressState.ProgressBar;
                UI_ProgressScreen.instance.SetProgressBar(Math.Clamp(progress * 100, 1, 99));
            }
            yield return null;
        }
    }

    // A game can override the following methods.
    public virtual void InitCurrentLevel() { }

    /// <summary>The loading screen stays as long as this returns true.</summary>
    public virtual bool WaitBeforeFadeOut() => false;

    public virtual void OnFinishLoading() { }
}
