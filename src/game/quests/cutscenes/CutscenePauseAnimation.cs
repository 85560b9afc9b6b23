/// <summary>Lets a figure in a film talk, or be still. Steps, clips of timelines and animations call it.</summary>
public class CutscenePauseAnimation : BehaviourBase
{
    public Animator animator;

    [Callable] public void Idle() => animator.SetTrigger("Idle");
    [Callable] public void Talk() => animator.SetTrigger("Talk");
}
