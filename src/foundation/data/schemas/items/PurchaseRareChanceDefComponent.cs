/// <summary>A purchase brings a rare item too, sometimes.</summary>
[ChartComponent("Purchase Rare Chance")]
public class PurchaseRareChanceDefComponent : DefComponent
{
    /// <summary>In percent.</summary>
    [ChartInt(minValue = 0, maxvalue = 100, Label = "Percentage chance")] public int rareChance = 10;
    [ChartDef("CraftableItem", Label = "Rare item to receive by chance")] public string itemDefID = "";
}
