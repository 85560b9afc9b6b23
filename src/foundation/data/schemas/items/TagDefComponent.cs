/// <summary>Words that describe an item. They are shown with it, and searches find it by them.</summary>
[ChartComponent("Tag")]
public class TagDefComponent : DefComponent
{
    [ChartList, ChartDef("Localization", "LocalizationTemplate", Label = "Tags")] public List<string> localizedTagDefIds = [];
    private List<string>? _tags;

    /// <summary>The words in the language that was set at the first call.</summary>
    public List<string> Tags => _tags ??=
    [
        .. localizedTagDefIds.Select(id => LocalizationChartData.GetDefWithDefID(id)?.localizedString)
            .OfType<string>().Where(text => text.Length > 0),
    ];
}
