using System.Globalization;

/// <summary>Writes numbers in the short form of saved looks, e.g. ".5" or "2.0".</summary>
public static class StringSerializableUtils
{
    public static string MakeStringFromFloat(float value)
    {
        if (value == 0)
            return "0";
        string text = value.ToString("0.000000", CultureInfo.InvariantCulture).TrimEnd('0');
        if (text.EndsWith('.'))
            text += "0";
        return text.StartsWith("0.") ? text[1..] : text;
    }

    /// <summary>Reads a number in this form. 0 if the text is not a number.</summary>
    public static float MakeFloatFromString(string text) => float.TryParse(text, CultureInfo.InvariantCulture, out float value) ? value : 0;
}
