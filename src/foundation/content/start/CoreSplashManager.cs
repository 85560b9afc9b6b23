/// <summary>
/// The last manager of the splash scene. It checks whether the game may start, and then loads the main scene. If a check
/// fails, the reset screen says why.
/// </summary>
public class CoreSplashManager : CoreManagerBase<CoreSplashManager>
{
    private static readonly List<EngineObject> _doNotDestroyOnLoadList = [];

    private string _currentVersion = "";

    /// <summary>The result of the last connection test.</summary>
    [Runtime] public bool internetConnected;

    /// <summary>The client's own version.</summary>
    public string currentVersion => _currentVersion;

    /// <summary>The client version that the definitions demand. Null if they don't name one.</summary>
    public string? CurrentStoreVersion => GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(GlobalDefDefines.REQUIREDVERSION)?.stringValue;

    /// <summary>The client version that was demanded when there was last a connection.</summary>
    public string? PreviousStoreVersion
    {
        get => Preferences.Has(nameof(PreviousStoreVersion)) ? Preferences.GetText(nameof(PreviousStoreVersion), "") : null;
        set => Preferences.Set(nameof(PreviousStoreVersion), value ?? "");
    }

    public bool IsSupported => CorePlatformManager.DeviceQuality != DeviceQualityLevel.Unsupported;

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
        // A reset closes the databases, so the checks would fail. They run again after it.
        if (SplashCore.IsResetting)
            yield break;
        _currentVersion = settings.version;
        if (FindObstacle() is { } obstacle)
        {
            Refuse(obstacle.Error, obstacle.Code);
            yield break;
        }
        // If there is no room, the reset screen already says so.
        if (!HasRoom())
            yield break;

        string next = settings.PostSplashScene;
        SplashCore.instance!.DeinitManagers();
        yield return null;
        if (SplashCore.IsResetting)
            yield break;
        CoreLevelManager.LoadLevelAdditive(next);
        SplashCore.instance.OrNull()?.SceneObject.Destroy();
    }

    private static void Refuse(SplashError error, ErrorCode code) => UI_Reset.instance.OrNull()?.Reset(error, code);

    /// <summary>The reason why this client may not start. Null if it may.</summary>
    private (SplashError Error, ErrorCode Code)? FindObstacle()
    {
        if (CurrentStoreVersion is not { } demanded)
            return (SplashError.NO_CHARTS, ErrorCode.CurrentStoreVersionNull);
        if (CoreChartDataManager.OfflineMode)
        {
            if (_currentVersion != PreviousStoreVersion)
                return (SplashError.NO_INTERNET, ErrorCode.StoreVersionMismatchOfflineMode.WithSubCode(_currentVersion));
        }
        else
        {
            // Stored even if the client is refused, so that it is refused without a connection too.
            PreviousStoreVersion = demanded;
            if (_currentVersion != demanded)
                return (SplashError.WRONG_VERSION, ErrorCode.StoreVersionMismatchOnlineMode.WithSubCode(_currentVersion));
        }
        return GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(GlobalDefDefines.BUILDUPDATING_ANDROID) is { boolValue: true }
            ? (SplashError.UPDATING, ErrorCode.UpdateInProgress)
            : null;
    }

    private static bool HasRoom()
    {
        if (GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(GlobalDefDefines.CHECKFREESPACE) is not { boolValue: true })
            return true;
        int minimum = GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(GlobalDefDefines.MINIMUMFREESPACE)?.intValue ?? 0;
        return minimum < 1 || ManifestChartData.instance.OrNull()?.PruneBundleCache(0, minimum, true) != false;
    }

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

    /// <summary>Registered objects survive scene changes, but are destroyed when the game starts again.</summary>
    [NotYetUsed("For objects that outlive a change of the scene, but not a new start of the game.")]
    public static void RegisterDoNotDestroyOnLoadObject(EngineObject obj) => _doNotDestroyOnLoadList.AddIfAbsent(obj);

    [NotYetUsed("Belongs to RegisterDoNotDestroyOnLoadObject.")]
    public static void UnregisterDoNotDestroyOnLoadObject(EngineObject obj) => _doNotDestroyOnLoadList.Remove(obj);
}
