/// <summary>The locks of a chest, and what is inside.</summary>
[ChartComponent("QGE Chest")]
public class QGEChestDefComponent : DefComponent
{
    /// <summary>The locks. A chest with more of them is worth more.</summary>
    [ChartList] public List<QGEChestSettings.ChestLevel> levels = [];
    [ChartDef("Loot")] public string rewardDefId = "";
}

[ChartTemplate("QGE Chest", "", "Global")]
public class QGEChestTemplate : ChartTemplateBase
{
    public QGEChestDefComponent? qgeChestDefComponent;
}
