/// <summary>What the player can act on.</summary>
public partial class InteractionManager : SingletonManagerBase<InteractionManager>
{
    /// <summary>Off while something else has the player's attention.</summary>
    [Runtime] public bool CanInteract = true;
}
