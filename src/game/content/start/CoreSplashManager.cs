/// <summary>Last of the splash managers: hands over to the main scene.</summary>
public partial class CoreSplashManager : CoreManagerBase<CoreSplashManager>
{
    public override bool HasInitRoutine() => true;

    public override IEnumerator InitRoutine()
    {
        string next = CoreGlobalSettingsManager.coreInstance!.PostSplashScene;
        SplashCore.instance!.DeinitManagers();
        yield return null;
        Scenes.Load(next, beside: true);
        SplashCore.instance.OrNull()?.SceneObject.Destroy();
    }
}
