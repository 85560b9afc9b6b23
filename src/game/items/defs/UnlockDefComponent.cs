public enum UnlockCategory { WINGS = 0 }

/// <summary>What a player may do or has once they own this.</summary>
[ChartComponent("Unlock")]
public class UnlockDefComponent : DefComponent
{
    [ChartEnum] public UnlockCategory Category;
    [Authored, ChartClass] private BundlePackDefComponent.CraftableItemsEntry _unlocks = new();

    public BundlePackDefComponent.CraftableItemsEntry Unlocks => _unlocks;
}
