/// <summary>The game's reset: ends with the splash scene, from which everything starts anew.</summary>
public partial class Reset : CoreReset
{
    private const string LoadingScene = "Loading";
    private const string FirstScene = "Splash";

    protected override string _name => "Reset-Tamsel";

    /// <summary>Each step has a frame of its own, so that whatever it ends can end in good order.</summary>
    public override IEnumerator ResetRoutine()
    {
        Clock.TimeScale = 1;
        yield return ShowLoadingScene();

        Core.instance.OrNull()?.StopAllRoutines();
        SplashCore.instance.OrNull()?.StopAllRoutines();
        yield return null;
        TamselAudioManager.instance.OrNull()?.KillAllInstances();
        yield return null;
        CoreWindowManager.CloseAllWindows();
        yield return null;
        CoreSharedUtils.StopClearAssetsRoutine();
        yield return null;
        GCR.instance.OrNull()?.StopAllRoutines();
        QRoutineMaster.MasterGroup.CancelAllRoutines();
        GameLoop.DropTasks();
        yield return null;
        NetworkManager.Logout();
        yield return null;
        WorldObjectManager.ClearTemplates();
        yield return null;
        CoreMessageManager.coreInstance.OrNull()?.ClearListeners();
        yield return null;
        ActorCacheManager.instance.OrNull()?.ClearCache();
        yield return null;
        // What the actor cache let go of may have made new ones.
        WorldObjectManager.ClearTemplates();
        yield return null;
        CoreBundleManager.ForceUnloadAllAssetBundles();
        CoreBundleManager2.ForceUnloadAllAssetBundles();
        yield return null;
        Core.instance.OrNull()?.DeinitManagers();
        SplashCore.instance.OrNull()?.DeinitManagers();
        yield return null;
        Core.DestroyDoNotDestroyOnLoadList();
        SplashCore.DestroyDoNotDestroyOnLoadList();
        yield return null;
        BaseDef.ClearDefCache();
        yield return null;
        yield return ClearObjects();
        yield return null;
        CoreSharedUtils.ClearAssets(garbageCollect: true, onRoutine: false);
        for (int frame = 0; frame < 3; frame++)
            yield return null;

        Core.IsResetting = SplashCore.IsResetting = false;
        yield return null;
        QRoutineMaster.CoreReset();
        HandleCoreResetTargets();
        yield return null;
        RoomManager.LoadLevelSingle(FirstScene);
        yield return null;
        SceneObject.Destroy();
    }

    /// <summary>Replaces all scenes by one that only says that the game is loading.</summary>
    private static IEnumerator ShowLoadingScene()
    {
        var loading = Scenes.Load(LoadingScene);
        while (!loading.IsOver)
            yield return null;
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
        WorldObjectManager.ClearTemplates();
        QRoutineMaster.ForgetGroups();
        CoreBundleManager2.CoreReset();
    }
}
