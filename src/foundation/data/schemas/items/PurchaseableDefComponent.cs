/// <summary>What it takes to buy or craft something, and what that brings.</summary>
[ChartComponent("Purchaseable")]
public class PurchaseableDefComponent : DefComponent
{
    [Authored]
    public class CostEntry
    {
        [ChartDef("CraftableItem", Label = "")] public string itemDefID = "";
        [ChartInt(Label = "")] public int count = 1;

        /// <summary>What comes back when the thing is taken apart.</summary>
        public int RecycleCount => (int)Math.Ceiling(count * 0.3);
    }

    [Authored]
    public class YieldEntry
    {
        [ChartDef("CraftableItem", Label = "")] public string itemDefID = "";
        [ChartInt(Label = "")] public int count = 1;
    }

    [Authored, ChartList(true)] private List<CostEntry> _cost = [];

    /// <summary>It brings one of itself.</summary>
    [Authored, ChartBool] private bool _defaultYield = true;
    [Authored, ChartList(true, VisibleBoolName = nameof(_defaultYield), VisibleWhenBoolEquals = false)] private List<YieldEntry> _yields = [];
    private List<YieldEntry>? _defaultYields;

    public List<CostEntry> Cost => _cost;
    public List<YieldEntry> Yields => _defaultYield ? _defaultYields ??= [new YieldEntry { itemDefID = defID }] : _yields;
}
