/// <summary>Holds the camera of the interface; the first one stays for the whole run.</summary>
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

/// <summary>On phones it fills the screen while the game starts over.</summary>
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
