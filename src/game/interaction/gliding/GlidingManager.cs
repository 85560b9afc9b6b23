/// <summary>Gliding.</summary>
public partial class GlidingManager : SingletonManagerBase<GlidingManager>;
