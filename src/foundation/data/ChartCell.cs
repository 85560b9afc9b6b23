using System.Globalization;

/// <summary>
/// Parses the cells of a chart. Decimals always use a point, whatever the device's language. "-1" is an empty list.
/// </summary>
public static class ChartCell
{
    private const NumberStyles Decimal = NumberStyles.Float | NumberStyles.AllowThousands;

    public static int Int(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    public static float Float(string text) => float.Parse(text, Decimal, CultureInfo.InvariantCulture);
    public static bool Bool(string text) => Int(text) == 1;

    /// <summary>Parses a date without a time zone, either with the month first (12/31/2026) or as 2026-12-31.</summary>
    public static DateTime? Date(string text) =>
        DateTime.TryParse(text, CultureInfo.GetCultureInfo("en-US"), DateTimeStyles.None, out var date) ? date : null;

    /// <param name="isDynamic">The first entry is the name of a chart, not a value. It is skipped.</param>
    public static List<string> Texts(string text, char separator, bool isDynamic = false) =>
        text == "-1" ? [] : [.. text.Split(separator).Skip(isDynamic ? 1 : 0)];

    /// <summary>
    /// Splits a list of colours into groups of four texts. Empty if the number of texts isn't a multiple of four.
    /// </summary>
    [NotYetUsed("Belongs to CellReader.LoadColorRefList.")]
    public static List<List<string>> ColorRefs(string text)
    {
        string[] parts = text == "-1" ? [] : text.Split('&');
        return parts.Length % 4 == 0 ? [.. parts.Chunk(4).Select(four => four.ToList())] : [];
    }

    /// <summary>Parses "red,green,blue" or "red,green,blue,alpha" with values from 0 to 255, or a hexadecimal colour.</summary>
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

    /// <summary>
    /// Parses numbers with commas between them. All are 0 if there are more or fewer than <paramref name="count"/>.
    /// </summary>
    [NotYetUsed("Belongs to CellReader.LoadVector2 and LoadVector3.")]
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
