/// <summary>Takes the player from one level to the next.</summary>
public partial class CoreLoadingManager : CoreManagerBase<CoreLoadingManager>;
