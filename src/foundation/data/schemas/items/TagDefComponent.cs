/// <summary>Words that an item is shown with and found by.</summary>
[ChartComponent("Tag")]
public class TagDefComponent : DefComponent
{
    [ChartList, ChartDef("Localization", "LocalizationTemplate", Label = "Tags")] public List<string> localizedTagDefIds = [];
    private List<string>? _tags;

    /// <summary>In the language of the first time that they were asked for.</summary>
    public List<string> Tags => _tags ??= [.. localizedTagDefIds.Select(id => LocalizationChartData.GetDefWithDefID(id)?.localizedString).OfType<string>().Where(text => text.Length > 0)];
}
