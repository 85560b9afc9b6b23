/// <summary>Items that come together: a reward, a pack of a shop.</summary>
[ChartComponent("BundlePack")]
public partial class BundlePackDefComponent : DefComponent
{
    [Authored]
    public class CraftableItemsEntry
    {
        [ChartDef("CraftableItem", Label = "")] public string itemDefID = "";
        [ChartInt(Label = "")] public int count = 1;
    }

    [Authored, ChartList(true)] private List<CraftableItemsEntry> _craftableItems = [];

    public List<CraftableItemsEntry> CraftableItems => _craftableItems;

    /// <summary>None unless it is the only one.</summary>
    public CraftableItemsEntry? GetOnlyItem() => _craftableItems is [var only] ? only : null;
}

public partial class BundlePackChartData : ChartDataObject<BaseDef, BundlePackChartData>;
