/// <summary>Counts what players do.</summary>
public partial class AnalyticsManager : SingletonManagerBase<AnalyticsManager>;
