/// <summary>The game's charts.</summary>
public partial class ChartDataManager : CoreChartDataManager
{
    /// <summary>
    /// Can be null, so check it before reaching the charts' manager.
    /// </summary>
    [SetInstance] public static ChartDataManager? instance;
}
