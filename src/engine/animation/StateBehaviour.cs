namespace Tamsel.Engine;

/// <summary>Code attached to a state; each animator has its own copy with the authored values.</summary>
[Authored]
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, AnimatorStateInfo state, int layer) { }
    public virtual void OnUpdate(Animator animator, AnimatorStateInfo state, int layer) { }
    public virtual void OnExit(Animator animator, AnimatorStateInfo state, int layer) { }

    /// <summary>The layer came into this state's group from outside it.</summary>
    public virtual void OnGroupEnter(Animator animator, int layer) { }
    public virtual void OnGroupExit(Animator animator, int layer) { }
}

/// <param name="NormalizedTime">Whole plays and the share of the present one: 2.5 is the middle of the third.</param>
public readonly record struct AnimatorStateInfo(string Name, string Tag, float Length, float NormalizedTime, bool Loops)
{
    /// <summary>Also true for the name without its group.</summary>
    public bool Is(string name) => Name == name || Name.Length > name.Length && Name.EndsWith(name, StringComparison.Ordinal) && Name[^(name.Length + 1)] == '/';
}
