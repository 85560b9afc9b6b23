/// <summary>The game's reset: ends with the splash scene, from which everything starts anew.</summary>
public partial class Reset : CoreReset
{
    private const string LoadingScene = "Loading";
    private const string FirstScene = "Splash";

    protected override string _name => "Reset-Tamsel";

    /// <summary>
    /// Each step has a frame of its own, so that whatever it ends can end in good order. One that fails is told of and does
    /// not keep the game from starting over.
    /// </summary>
    public override IEnumerator ResetRoutine()
    {
        Clock.TimeScale = 1;
        yield return ShowLoadingScene();
        foreach (var step in TakeDown)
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
        RoomManager.LoadLevelSingle(FirstScene);
        yield return null;
        SceneObject.Destroy();
    }

    private static readonly Action[] TakeDown =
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
        // What the actor cache has let go of may have made new ones.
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

    /// <summary>Replaces all scenes by one that only says that the game is loading.</summary>
    private static IEnumerator ShowLoadingScene()
    {
        // A level that is on its way would come first, and one that is stuck would hold up the reset for ever.
        Scenes.DropPending();
        yield return Scenes.Load(LoadingScene);
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
        yield return null;
    }

    /// <summary>A new run of the program begins without anything of an earlier one.</summary>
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
