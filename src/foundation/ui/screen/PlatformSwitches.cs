// What an element is on phones and on each system.

/// <summary>Larger on phones.</summary>
public class UI_MobileScale : BehaviourBase
{
    [Authored] private Transform? _targetTransform;
    [Authored] private Vector3 _mobileScale = new(1.5f);

    public Transform TargetTransform => _targetTransform.OrNull() ?? Transform;

    protected override void OnEnable()
    {
        if (CorePlatformManager.IsMobilePlatform())
            TargetTransform.LocalScale = _mobileScale;
    }
}

/// <summary>There only on phones, or only elsewhere.</summary>
public class UI_MobileActivation : BehaviourBase
{
    [Authored] private bool _activeOnMobile;

    protected override void OnEnable()
    {
        if (_activeOnMobile != CorePlatformManager.IsMobilePlatform())
            SceneObject.SetActive(false);
    }
}

/// <summary>There only on some systems.</summary>
public class UI_PlatformActivation : BehaviourBase
{
    [Authored] private bool _OSX;
    [Authored] private bool _WINDOWS;
    [Authored] private bool _IOS;
    [Authored] private bool _ANDROID;

    protected override void OnEnable() => SceneObject.SetActive(GetEnabled());

    public bool GetEnabled() => CorePlatformManager.GetSimplePlatformFromRunTime() switch
    {
        SimplePlatform.OSX => _OSX,
        SimplePlatform.iOS => _IOS,
        SimplePlatform.Android => _ANDROID,
        _ => _WINDOWS,
    };
}

/// <summary>Marks the one object that stands for the pointer and the selection.</summary>
public class UI_EventSystem : BehaviourBase
{
    private static UI_EventSystem? _instance;

    public static UI_EventSystem? instance => _instance.OrNull();

    protected override void OnCreate()
    {
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = this;
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
