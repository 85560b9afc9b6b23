/// <summary>Texts that are shown before the definitions are there.</summary>
public partial class SystemLocalizationChartData : ChartDataObject<LocalizationDef, SystemLocalizationChartData>
{
    public static string GetString(string inDefID) => "-1";
}
