/// <summary>
/// Last of the splash managers: finds out whether the game may start at all, and hands over to the main scene. Every check that
/// fails ends on the reset screen.
/// </summary>
public partial class CoreSplashManager : CoreManagerBase<CoreSplashManager>
{
    private const string StoreVersionDef = "28";
    private const string CheckFreeSpaceDef = "33";
    private const string MinimumFreeSpaceDef = "38";
    private const string UpdatingDef = "41";

    private static readonly List<EngineObject> _doNotDestroyOnLoadList = [];

    private string _currentVersion = "";

    /// <summary>The answer of the last connection test.</summary>
    [Runtime] public bool internetConnected;

    /// <summary>The client's own version.</summary>
    public string currentVersion => _currentVersion;

    /// <summary>The version that the definitions demand; none when they do not tell.</summary>
    public string? CurrentStoreVersion => GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(StoreVersionDef)?.stringValue;

    /// <summary>What was demanded when there was last a connection.</summary>
    public string? PreviousStoreVersion
    {
        get => Preferences.Has(nameof(PreviousStoreVersion)) ? Preferences.GetText(nameof(PreviousStoreVersion), "") : null;
        set => Preferences.Set(nameof(PreviousStoreVersion), value ?? "");
    }

    public bool IsSupported => CorePlatformManager.DeviceQuality != DeviceQualityLevel.Unsupported;

    // --- The start ----------------------------------------------------------------------------------------------

    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        while (!UI_ProgressScreen.instance.Exists())
        {
            Dbg.Log("Waiting for UI_ProgressScreen...");
            yield return null;
        }
        UI_ProgressScreen.instance.Show();
        if (!IsSupported)
        {
            Refuse(SplashError.UNSUPPORTED_DEVICE, ErrorCode.DeviceUnsupported);
            yield break;
        }
        yield return DestroySceneObjects();
        CoreSharedUtils.ClearAssets(garbageCollect: true);

        var settings = CoreGlobalSettingsManager.coreInstance!;
        if (!settings.chartAllowOfflineMode)
        {
            yield return GCR.instance.OrNull()?.StartRoutine(CoreSharedUtils.InternetConnected(connected => internetConnected = connected));
            if (!internetConnected)
            {
                Refuse(SplashError.NO_INTERNET, ErrorCode.NoInternet);
                LogError("NO INTERNET!");
                yield break;
            }
        }
        _currentVersion = settings.version;
        if (FindObstacle() is { } obstacle)
        {
            Refuse(obstacle.Error, obstacle.Code);
            yield break;
        }
        // Without room the reset screen has been asked for already.
        if (!HasRoom())
            yield break;

        string next = settings.PostSplashScene;
        SplashCore.instance!.DeinitManagers();
        yield return null;
        CoreLevelManager.LoadLevelAdditive(next);
        SplashCore.instance.OrNull()?.SceneObject.Destroy();
    }

    private static void Refuse(SplashError error, ErrorCode code) => UI_Reset.instance.OrNull()?.Reset(error, code);

    /// <summary>Why this client may not start with these definitions.</summary>
    private (SplashError Error, ErrorCode Code)? FindObstacle()
    {
        if (CurrentStoreVersion is not { } wanted)
            return (SplashError.NO_CHARTS, ErrorCode.CurrentStoreVersionNull);
        if (CoreChartDataManager.OfflineMode)
        {
            if (_currentVersion != PreviousStoreVersion)
                return (SplashError.NO_INTERNET, ErrorCode.StoreVersionMismatchOfflineMode.WithSubCode(_currentVersion));
        }
        else
        {
            // Remembered also when the client is refused: without a connection it must not get in either.
            PreviousStoreVersion = wanted;
            if (_currentVersion != wanted)
                return (SplashError.WRONG_VERSION, ErrorCode.StoreVersionMismatchOnlineMode.WithSubCode(_currentVersion));
        }
        return GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(UpdatingDef) is { boolValue: true }
            ? (SplashError.UPDATING, ErrorCode.UpdateInProgress)
            : null;
    }

    private static bool HasRoom()
    {
        if (GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(CheckFreeSpaceDef) is not { boolValue: true })
            return true;
        int minimum = GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(MinimumFreeSpaceDef)?.intValue ?? 0;
        return minimum < 1 || ManifestChartData.instance.OrNull()?.PruneBundleCache(0, minimum, true) != false;
    }

    // --- Objects that were kept across scene loads and must go when the game starts over ------------------------

    public IEnumerator DestroySceneObjects()
    {
        foreach (var kept in _doNotDestroyOnLoadList)
        {
            if (!kept.Exists())
                continue;
            Dbg.LogError($"Destroying DoNotDestroyObj: {kept.Name}");
            kept.Destroy();
        }
        _doNotDestroyOnLoadList.Clear();
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
    }

    public static void RegisterDoNotDestroyOnLoadObject(EngineObject obj) => _doNotDestroyOnLoadList.AddIfAbsent(obj);

    public static void UnregisterDoNotDestroyOnLoadObject(EngineObject obj) => _doNotDestroyOnLoadList.Remove(obj);
}
