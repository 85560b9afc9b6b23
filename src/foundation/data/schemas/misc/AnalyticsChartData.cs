/// <summary>
/// Declares a chart of plain defs without columns of its own, and a component that holds settings
/// for an analytics event.
/// </summary>
public class AnalyticsChartData : ChartDataObject<BaseDef, AnalyticsChartData>;

[NotYetUsed("For definitions that name events of the analytics. The game's code names them itself.")]
public class AnalyticsDefComponent : DefComponent
{
    public string AnalyticsURI = "";
    public string AnalyticsParam = "";
    public bool AnalyticsEvent;
    public bool AnalyticsUseParam;
    public bool AnalyticsURIArgument;
}
