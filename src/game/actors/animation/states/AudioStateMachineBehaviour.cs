/// <summary>Ends the sounds that belong to a state when the animator goes on to the next one.</summary>
public class AudioStateMachineBehaviour : StateBehaviour
{
    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer) =>
        animator.SceneObject.GetOrAdd<TamselAnimationEvent>().ExitAnimation();
}
