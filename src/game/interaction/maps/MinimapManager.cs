/// <summary>What the maps show.</summary>
public partial class MinimapManager : SingletonManagerBase<MinimapManager>;
