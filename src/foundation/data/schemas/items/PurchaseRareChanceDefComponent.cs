/// <summary>Gives buyers a chance to get a rare item on top.</summary>
[ChartComponent("Purchase Rare Chance"), ChartOptional]
public class PurchaseRareChanceDefComponent : DefComponent
{
    /// <summary>The chance in percent.</summary>
    [ChartInt(minValue = 0, maxvalue = 100, Label = "Percentage chance")] public int rareChance = 10;
    [ChartDef("CraftableItem", Label = "Rare item to receive by chance")] public string itemDefID = "";
}
