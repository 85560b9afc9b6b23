/// <summary>Marks the camera that draws the interface. The first one stays until the game ends.</summary>
[NotYetUsed("For scenes that bring the interface's camera with them. That of the game belongs to UI_CanvasRoot.")]
public class Camera_CanvasUI : BehaviourBase
{
    public static Camera_CanvasUI? instance { get; private set; }

    public static Camera? cachedCamera { get; private set; }

    protected override void OnCreate()
    {
        if (instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        instance = this;
        SceneObject.KeepAcrossScenes();
        cachedCamera = Get<Camera>();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(instance, this))
            instance = null;
    }
}

/// <summary>Belongs on a camera that fills the screen of phones while the game restarts.</summary>
[NotYetUsed("For phones.")]
public class MobileCoreResetCamera : BehaviourBase
{
    protected override void OnCreate()
    {
        if (CorePlatformManager.IsMobilePlatform())
            SceneObject.KeepAcrossScenes();
        else
            SceneObject.Destroy();
    }
}
