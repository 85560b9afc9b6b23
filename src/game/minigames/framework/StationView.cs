/// <summary>
/// Belongs to the virtual camera of something that players play in the middle of a level. While its object is switched on, the player sees
/// through that camera and can click things in the world, the HUD is hidden, and the keys don't move the creature.
/// </summary>
[Requires(typeof(VirtualCamera))]
public sealed class StationView : BehaviourBase
{
    private HideHudHold _hud;
    private GameplayInputHold _keys;

    protected override void OnEnable()
    {
        _hud.Take();
        _keys.Take();
        BorrowedView.Take(Get<VirtualCamera>()!);
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera)
            camera.SceneObject.GetOrAdd<ColliderTargets>().Enabled = true;
    }

    protected override void OnDisable()
    {
        _hud.Release();
        _keys.Release();
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.Get<ColliderTargets>() is { } targets)
            targets.Enabled = false;
        BorrowedView.GiveBack(Get<VirtualCamera>()!);
    }
}
