/// <summary>Ends the sounds of the last state when the animator enters this one. Also lets the clips play sounds.</summary>
public class AudioStateMachineBehaviour : StateBehaviour
{
    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer) =>
        animator.SceneObject.GetOrAdd<TamselAnimationEvent>().ExitAnimation();
}
