/// <summary>
/// Belongs to the virtual camera of something that players play in the middle of a level. While its object is switched on, the player sees
/// through that camera, the HUD is hidden, the keys don't move the creature, and nobody interrupts the player.
/// </summary>
[Requires(typeof(VirtualCamera))]
public sealed class StationView : BehaviourBase
{
    private HideHudHold _hud;
    private GameplayInputHold _keys;
    private BusyHold _busy;

    protected override void OnEnable()
    {
        _hud.Take();
        _keys.Take();
        _busy.Take();
        BorrowedView.Take(Get<VirtualCamera>()!);
    }

    protected override void OnDisable()
    {
        _hud.Release();
        _keys.Release();
        _busy.Release();
        BorrowedView.GiveBack(Get<VirtualCamera>()!);
    }
}
