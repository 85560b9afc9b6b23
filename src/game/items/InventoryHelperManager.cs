/// <summary>Items that the player has not looked at yet.</summary>
public partial class InventoryHelperManager : SingletonManagerBase<InventoryHelperManager>;
