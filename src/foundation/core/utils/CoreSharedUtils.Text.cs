using System.Globalization;

// Helpers for names, paths and texts.
public static partial class CoreSharedUtils
{
    private const string Reason = "The game uses Maths.";

    private static readonly string[] _sizeSuffixes = ["bytes", "KB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"];
    private static Dictionary<string, string> _toLowerDict = [];

    /// <summary>Converts a name to lower case and remembers the result, so that the next call with it is fast.</summary>
    public static string FastToLower(string name)
    {
        if (!_toLowerDict.TryGetValue(name, out string? lower))
            _toLowerDict[name] = lower = name.ToLowerInvariant();
        return lower;
    }

    [NotYetUsed("For programs that run for days. The game meets few enough names.")]
    public static void ClearToLower() => _toLowerDict = [];

    public static bool CaseInsensitiveContains(string? source, string part) => source?.Contains(part, StringComparison.OrdinalIgnoreCase) == true;

    /// <summary>Brings a bundle id into its normal form: lower case, with a slash at both ends.</summary>
    public static string RepairBundleIDString(string id)
    {
        id = id.ToLowerInvariant().Replace("//", "/");
        if (!id.StartsWith('/'))
            id = "/" + id;
        return id.EndsWith('/') ? id : id + "/";
    }

    /// <summary>Escapes a text so that it can stand between the quotes of a JSON string.</summary>
    [NotYetUsed("The game writes JSON with JsonNode.")]
    public static string CleanForJSON(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return "";
        var clean = new StringBuilder(text.Length + 4);
        foreach (char c in text)
        {
            _ = c switch
            {
                '\b' => clean.Append(@"\b"),
                '\t' => clean.Append(@"\t"),
                '\n' => clean.Append(@"\n"),
                '\f' => clean.Append(@"\f"),
                '\r' => clean.Append(@"\r"),
                '"' or '\\' or '/' => clean.Append('\\').Append(c),
                < ' ' => clean.Append(CultureInfo.InvariantCulture, $@"\u{(int)c:X4}"),
                _ => clean.Append(c),
            };
        }
        return clean.ToString();
    }

    /// <summary>A packed name holds the id and the name of a definition: "1042 (Blue Lantern)".</summary>
    [NotYetUsed("For authoring tools that show an id with its name.")]
    public static string GetDefIDFromPackedName(string text) => Pieces(text) is [var id, ..] ? id.Trim() : text;

    [NotYetUsed("For authoring tools that show an id with its name.")]
    public static string GetDefNameFromPackedName(string text) => Pieces(text) is [_, var name, ..] ? name.Trim() : text;

    [NotYetUsed("For authoring tools that show an id with its name.")]
    public static bool ArePackedDefNamesEqual(string a, string b) =>
        a == b || GetDefIDFromPackedName(a) == GetDefIDFromPackedName(b) || GetDefNameFromPackedName(a) == GetDefNameFromPackedName(b);

    private static string[] Pieces(string text) => text.Split(['(', ')'], StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Writes a number of bytes in the unit that suits it, e.g. "1.5 KB".</summary>
    public static string FormatBytesToMegaBytes(long count, int decimalPlaces = 1)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(decimalPlaces);
        if (count < 0)
            return "-" + FormatBytesToMegaBytes(count == long.MinValue ? long.MaxValue : -count, decimalPlaces);
        string number = "n" + decimalPlaces;
        if (count == 0)
            return $"{0.ToString(number)} bytes";
        int unit = (int)Math.Log(count, 1024);
        decimal adjusted = (decimal)count / (1L << (unit * 10));
        if (Math.Round(adjusted, decimalPlaces) >= 1000)
        {
            unit++;
            adjusted /= 1024;
        }
        return $"{adjusted.ToString(number)} {_sizeSuffixes[unit]}";
    }

    [NotYetUsed("The game counts bytes in long numbers.")]
    public static string FormatBytesToMegaBytes(int count, int decimalPlaces = 1) => FormatBytesToMegaBytes((long)count, decimalPlaces);

    [NotYetUsed("The game counts bytes in long numbers.")]
    public static string FormatBytesToMegaBytes(float count, int decimalPlaces = 1) => FormatBytesToMegaBytes((long)count, decimalPlaces);
}
