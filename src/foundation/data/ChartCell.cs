using System.Globalization;

/// <summary>Reads the cells of a chart. Numbers have a point whatever the device's language; "-1" stands for an empty list.</summary>
public static class ChartCell
{
    private const NumberStyles Decimal = NumberStyles.Float | NumberStyles.AllowThousands;

    public static int Int(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    public static float Float(string text) => float.Parse(text, Decimal, CultureInfo.InvariantCulture);
    public static bool Bool(string text) => Int(text) == 1;

    /// <summary>A date as it is written in English, the month first, or as year-month-day; without a time zone.</summary>
    public static DateTime? Date(string text) =>
        DateTime.TryParse(text, CultureInfo.GetCultureInfo("en-US"), DateTimeStyles.None, out var date) ? date : null;

    /// <param name="isDynamic">The first entry names the chart of the others and is left out.</param>
    public static List<string> Texts(string text, char separator, bool isDynamic = false) => text == "-1" ? [] : [.. text.Split(separator).Skip(isDynamic ? 1 : 0)];

    /// <summary>Four texts for each colour; none if the count does not come out even.</summary>
    public static List<List<string>> ColorRefs(string text)
    {
        string[] parts = text == "-1" ? [] : text.Split('&');
        return parts.Length % 4 == 0 ? [.. parts.Chunk(4).Select(four => four.ToList())] : [];
    }

    /// <summary>Red, green, blue and perhaps alpha from 0 to 255 with commas, or a hexadecimal colour.</summary>
    public static Color ColorOf(string text)
    {
        float[] parts = text.Contains(',') ? [.. text.Split(',').Select(part => Float(part) / 255)] : [];
        return parts switch
        {
            [var red, var green, var blue, var alpha] => new Color(red, green, blue, alpha),
            [var red, var green, var blue] => new Color(red, green, blue),
            _ => ColorUtils.HexToColor(text),
        };
    }

    /// <summary>As many numbers as asked for, or zeros.</summary>
    public static float[] Numbers(string column, string text, int count)
    {
        string[] parts = text.Split(',');
        var numbers = new float[count];
        for (int i = 0; i < count && parts.Length == count; i++)
        {
            if (!float.TryParse(parts[i], Decimal, CultureInfo.InvariantCulture, out numbers[i]))
                Dbg.LogError($"!!!!!!!!!!!!!!!!!!! Errors in chart: {column} : {text}");
        }
        return numbers;
    }
}
