/// <summary>Starts an animation when the player enters its trigger, and another when they leave.</summary>
public class AnimationTriggerVolume : ManagedBehaviour
{
    [Authored] private Animator _animator;
    [Authored] private string _triggerEnterAnimVar = "tTriggerEnter";
    [Authored] private string _triggerExitAnimVar = "tTriggerExit";

    protected override void OnTriggerEnter(Collider other)
    {
        if (ControllerBase.IsLocalActor(other))
            _animator.SetTrigger(_triggerEnterAnimVar);
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (ControllerBase.IsLocalActor(other))
            _animator.SetTrigger(_triggerExitAnimVar);
    }
}
