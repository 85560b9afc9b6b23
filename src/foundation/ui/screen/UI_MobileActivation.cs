/// <summary>Shows an element only on phones, or only on other devices.</summary>
public class UI_MobileActivation : BehaviourBase
{
    [Authored] private bool _activeOnMobile;

    protected override void OnEnable()
    {
        if (_activeOnMobile != CorePlatformManager.IsMobilePlatform())
            SceneObject.SetActive(false);
    }
}
