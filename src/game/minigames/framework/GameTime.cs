using System.Globalization;

/// <summary>Writes the times of games.</summary>
public static class GameTime
{
    /// <summary>Writes a time like "1:05.3", in the way of the player's language.</summary>
    public static string Write(float seconds)
    {
        int tenths = (int)(seconds * 10 + 0.001f);
        string point = LocalizationChartData.CurrentCulture.NumberFormat.NumberDecimalSeparator;
        return string.Create(CultureInfo.InvariantCulture, $"{tenths / 600}:{tenths / 10 % 60:00}{point}{tenths % 10}");
    }
}
