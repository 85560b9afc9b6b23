/// <summary>Shows an element only on some platforms.</summary>
[NotYetUsed("For elements that only some systems need. All systems show the same so far.")]
public class UI_PlatformActivation : BehaviourBase
{
    [Authored] private bool _OSX;
    [Authored] private bool _WINDOWS;
    [Authored] private bool _IOS;
    [Authored] private bool _ANDROID;

    /// <summary>
    /// Once this has switched the object off, the check runs again only when something else
    /// activates the object.
    /// </summary>
    protected override void OnEnable() => SceneObject.SetActive(GetEnabled());

    /// <summary>
    /// The last case also catches each platform that isn't named here, so _WINDOWS decides for
    /// those as well.
    /// </summary>
    public bool GetEnabled() => CorePlatformManager.GetSimplePlatformFromRunTime() switch
    {
        SimplePlatform.OSX => _OSX,
        SimplePlatform.iOS => _IOS,
        SimplePlatform.Android => _ANDROID,
        _ => _WINDOWS,
    };
}
