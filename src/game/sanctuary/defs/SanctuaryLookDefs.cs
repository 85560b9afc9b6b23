/// <summary>A look that the player's home can take.</summary>
[ChartComponent("Sanctuary Look")]
public class SanctuaryLookDefComponent : DefComponent
{
    [ChartDef("Sanctuary Purchase Item DefID", "SanctuaryPurchaseTemplate")] public string sanctuaryClassDefID = "";
}

/// <summary>A ready-made home: its house, its island and what stands there.</summary>
[ChartComponent("Sanctuary Purchase Item")]
public class SanctuaryClassDefComponent : DefComponent
{
    [ChartClass] public SanctuaryInfo serializedSanctuaryInfo = new();
    [ChartDef("Sanctuary Look DefID", "SanctuaryLookTemplate")] public string sanctuaryLookDefID = "";
}
