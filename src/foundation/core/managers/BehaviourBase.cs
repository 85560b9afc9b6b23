/// <summary>Root class of the game's components.</summary>
public abstract class BehaviourBase : Behaviour
{
    /// <summary>The component's transform, as the game's classes call it.</summary>
    public virtual Transform transform => Transform;
}
