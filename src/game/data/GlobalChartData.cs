/// <summary>The tunable values of the whole game.</summary>
public partial class GlobalChartData : ChartDataObject<BaseDef, GlobalChartData>
{
    public static int GetIntWithDefID(string inDefID, int inDefaultValueIfDefNotFound = 0, bool inShowErrors = false) =>
        GetDefComponentWithDefID<GlobalDefComponent>(inDefID, true)?.intValue ?? inDefaultValueIfDefNotFound;
}
