/// <summary>Switches the object off on the given platforms.</summary>
[NotYetUsed("For objects that only some systems need. All systems show the same so far.")]
public class DisablePerPlatform : BehaviourBase
{
    [Authored] private List<SimplePlatform> _platforms = [];

    protected override void OnCreate()
    {
        // Linux counts as WIN32 here, so listing WIN32 also switches the object off there. An
        // empty list switches nothing off.
        if (_platforms.Contains(CorePlatformManager.GetSimplePlatformFromRunTime()))
            SceneObject.SetActive(false);
    }
}
