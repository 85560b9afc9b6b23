/// <summary>A notice that the news board shows.</summary>
[ChartComponent("Decree Item")]
public class DecreeDefComponent : DefComponent
{
    /// <summary>
    /// UI_DecreeItem sets a label only for a valid id; otherwise the template's own text stays.
    /// </summary>
    [ChartDef("Localization", "LocalizationTemplate")] public string localizedHeaderDefId = "";
    [ChartDef("Localization", "LocalizationTemplate")] public string localizedMessageDefId = "";
    [ChartDef("Image")] public string imageDefID = "";
    [ChartEnum] public DecreeItem.DecreeCategory decreeCategory;
    [ChartEnum] public DecreeItem.DecreeLayoutType decreeLayoutType;
}

[ChartTemplate("Decree", "Decrees/", "CraftableItem")]
public class DecreeTemplate : ChartTemplateBase
{
    public DecreeDefComponent? decreeDefComponent;
    /// <summary>
    /// IsOnBoard needs a start or end date in use here, so a notice with neither stays off the
    /// board.
    /// </summary>
    public AvailabilityDefComponent? availabilityDefComponent;
}
