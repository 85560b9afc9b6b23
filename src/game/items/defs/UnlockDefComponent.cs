public enum UnlockCategory { WINGS = 0 }

/// <summary>An item that unlocks something for its owner, such as wings.</summary>
[ChartComponent("Unlock")]
public class UnlockDefComponent : DefComponent
{
    [ChartEnum] public UnlockCategory Category;
    [Authored, ChartClass] private BundlePackDefComponent.CraftableItemsEntry _unlocks = new();

    public BundlePackDefComponent.CraftableItemsEntry Unlocks => _unlocks;
}
