/// <summary>What the player can act on.</summary>
public partial class InteractionManager : SingletonManagerBase<InteractionManager>;
