public class AnalyticsChartData : ChartDataObject<BaseDef, AnalyticsChartData>;

public class AnalyticsDefComponent : DefComponent
{
    public string AnalyticsURI = "";
    public string AnalyticsParam = "";
    public bool AnalyticsEvent;
    public bool AnalyticsUseParam;
    public bool AnalyticsURIArgument;
}
