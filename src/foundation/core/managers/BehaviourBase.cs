/// <summary>Root class of the game's components.</summary>
public abstract class BehaviourBase : Behaviour
{
    /// <summary>The same as <see cref="Component.Transform"/>, under the name that the game's classes use.</summary>
    public virtual Transform transform => Transform;
}
