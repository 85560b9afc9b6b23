namespace Tamsel.Engine;

/// <summary>Code attached to a state. Each animator has its own copy, with the authored values.</summary>
[Authored]
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, AnimatorStateInfo state, int layer) { }
    public virtual void OnUpdate(Animator animator, AnimatorStateInfo state, int layer) { }
    public virtual void OnExit(Animator animator, AnimatorStateInfo state, int layer) { }

    /// <summary>Called when the layer enters a state of this group from outside the group.</summary>
    public virtual void OnGroupEnter(Animator animator, int layer) { }

    /// <summary>Called when the layer leaves the group.</summary>
    public virtual void OnGroupExit(Animator animator, int layer) { }
}
