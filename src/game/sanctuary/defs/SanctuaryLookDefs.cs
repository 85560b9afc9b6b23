/// <summary>A look for a player's home.</summary>
[ChartComponent("Sanctuary Look")]
public class SanctuaryLookDefComponent : DefComponent
{
    [ChartDef("CraftableItem", "SanctuaryPurchaseTemplate")] public string sanctuaryClassDefID = "";
}

/// <summary>A complete home that players can get: its house, its island and the objects in it.</summary>
[ChartComponent("Sanctuary Purchase Item")]
public class SanctuaryClassDefComponent : DefComponent
{
    [ChartClass] public SanctuaryInfo serializedSanctuaryInfo = new();
    [ChartDef("CraftableItem", "SanctuaryLookTemplate")] public string sanctuaryLookDefID = "";
}
