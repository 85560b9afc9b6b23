/// <summary>Resets the game: ends everything that runs, then loads the splash scene, from which the game starts again.</summary>
public partial class Reset : CoreReset
{
    private const string LoadingScene = "Loading";
    private const string FirstScene = "Splash";

    protected override string _name => "Reset-Tamsel";

    /// <summary>
    /// Runs one step per frame, so that each can finish its work. A step that fails is logged, and the reset continues.
    /// </summary>
    public override IEnumerator ResetRoutine()
    {
        Clock.TimeScale = 1;
        yield return ShowLoadingScene();
        foreach (var step in _endingSteps)
        {
            Try(step);
            yield return null;
        }
        yield return ClearObjects();
        yield return null;
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
        yield return Pause();

        Core.IsResetting = SplashCore.IsResetting = false;
        yield return null;
        Try(QRoutineMaster.CoreReset);
        HandleCoreResetTargets();
        yield return null;
        if (!Runtime_FakeServer.BeginAgain())
            RoomManager.LoadLevelSingle(FirstScene);
        yield return null;
        SceneObject.Destroy();
    }

    private static readonly Action[] _endingSteps =
    [
        () =>
        {
            Core.instance.OrNull()?.StopAllRoutines();
            SplashCore.instance.OrNull()?.StopAllRoutines();
        },
        () => TamselAudioManager.instance.OrNull()?.KillAllInstances(),
        () => CoreWindowManager.CloseAllWindows(),
        CoreSharedUtils.StopClearAssetsRoutine,
        () =>
        {
            GCR.instance.OrNull()?.StopAllRoutines();
            QRoutineMaster.MasterGroup.CancelAllRoutines();
            GameLoop.DropTasks();
        },
        () => NetworkManager.Logout(),
        WorldObjectManager.ClearPrefabs,
        () => CoreMessageManager.coreInstance.OrNull()?.ClearListeners(),
        () => ActorCacheManager.instance.OrNull()?.ClearCache(),
        // Clearing the cache of actors may have created prefabs again.
        WorldObjectManager.ClearPrefabs,
        CoreBundleManager.ForceUnloadAllAssetBundles,
        CoreBundleManager2.ForceUnloadAllAssetBundles,
        () => Core.instance.OrNull()?.DeinitManagers(),
        () => SplashCore.instance.OrNull()?.DeinitManagers(),
        () =>
        {
            Core.DestroyDoNotDestroyOnLoadList();
            SplashCore.DestroyDoNotDestroyOnLoadList();
        },
        BaseDef.ClearDefCache,
    ];

    private static void Try(Action step)
    {
        try
        {
            step();
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception);
        }
    }

    /// <summary>Replaces all scenes with one that only says that the game is loading.</summary>
    private static IEnumerator ShowLoadingScene()
    {
        // Without this, a level that is still loading would open first, and one that is stuck would block the reset for ever.
        Scenes.DropPending();
        yield return Scenes.Load(LoadingScene);
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
        yield return null;
    }

    /// <summary>Clears what an earlier run in the same process has left in static fields.</summary>
    [AtStart(StartMoment.BeforeFirstScene)]
    private static void FastPlayModeReset()
    {
        BaseDef.ClearDefCache();
        CoreMessageManager.coreInstance.OrNull()?.ClearListeners();
        ActorCacheManager.instance.OrNull()?.ClearCache();
        WorldObjectManager.ClearPrefabs();
        QRoutineMaster.ForgetGroups();
        CoreBundleManager2.CoreReset();
    }
}
