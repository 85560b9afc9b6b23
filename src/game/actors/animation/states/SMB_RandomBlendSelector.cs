/// <summary>Chooses one clip of a blend by chance, each time its state begins.</summary>
public class SMB_RandomBlendSelector : StateBehaviour
{
    /// <summary>The parameter of the blend.</summary>
    public string parameterName = "";
    public int minValue;

    /// <summary>The highest number that can be chosen.</summary>
    public int maxValue;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer) =>
        animator.SetFloat(parameterName, Rng.Range(minValue, maxValue + 1));
}
