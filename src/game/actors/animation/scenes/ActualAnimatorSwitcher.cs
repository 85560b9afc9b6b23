/// <summary>Gives the animator below it another controller, when an event of the scene asks for it.</summary>
[NotYetUsed("For scenes in which a creature gets other moves. AnimatorSwitcher plays a list instead.")]
public class ActualAnimatorSwitcher : ManagedBehaviour
{
    public AnimatorController runtimeAnimatorController;

    private Animator? _animator;

    [Callable]
    public void SetAnimator()
    {
        _animator = SceneObject.GetInChildren<Animator>();
        if (_animator.Exists())
            _animator.Controller = runtimeAnimatorController;
    }
}
