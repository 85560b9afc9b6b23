/// <summary>The opening of a ring, for locks in which content finds out whether the pick touches it.</summary>
[NotYetUsed("The rings of all locks so far compare angles instead.")]
public class LockPickingUnlockZoneController : BehaviourBase
{
    [Runtime] public LockPickingRingController parentController = null!;

    public void SetUp(LockPickingRingController ring) => parentController = ring;

    [Callable]
    public void Enter() => parentController.EnteredByPick();
}
