using System.Globalization;

/// <summary>Writes numbers for players, with the separators of their language: 12,500 or 12.500.</summary>
public static class NumberText
{
    public static string Write(long number) => number.ToString("N0", LocalizationChartData.CurrentCulture);
}
