public enum ActorBuildState { Unbuilt = 0, Building = 1, Built = 2 }

/// <summary>A creature in the world.</summary>
public partial class ActorBase : ManagedBehaviour
{
    /// <summary>How far its look has been put together.</summary>
    public ActorBuildState BuildState { get; protected set; }
}
