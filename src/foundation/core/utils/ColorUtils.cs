using System.Globalization;

/// <summary>Reads and writes colours in the text forms of the definition data.</summary>
public static class ColorUtils
{
    private const string Reason = "The definitions store colours as hexadecimal digits.";

    /// <summary>Reads a colour from six hexadecimal digits. Anything after them is ignored.</summary>
    public static Color HexToColor(string? text)
    {
        if (string.IsNullOrEmpty(text))
        {
            Dbg.LogError("Bad Hex input! Returning Color.white");
            return Color.White;
        }
        return new Color(Byte(0) / 255f, Byte(2) / 255f, Byte(4) / 255f);

        byte Byte(int at) => byte.Parse(text.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
    }

    public static string ColorToHex(Color color) => color.ToHex();

    /// <summary>Reads a colour from three or four numbers from 0 to 255, separated by commas.</summary>
    [NotYetUsed(Reason)]
    public static Color CSVToColor(string text)
    {
        string[] parts = text.Split(',');
        if (parts.Length is 3 or 4)
            return new Color(Part(0), Part(1), Part(2), parts.Length == 4 ? Part(3) : 1);
        Dbg.LogError($"Malformed Color: {text}");
        return new Color(1, 0, 1);

        float Part(int index) => float.Parse(parts[index], CultureInfo.InvariantCulture) / 255;
    }

    /// <summary>Writes a colour as four whole numbers from 0 to 255, separated by commas, in double quotes.</summary>
    [NotYetUsed(Reason)]
    public static string ColorToCSV(Color color)
    {
        return $"\"{Whole(color.R)},{Whole(color.G)},{Whole(color.B)},{Whole(color.A)}\"";

        static int Whole(float component) => (int)(Maths.Clamp01(component) * 255);
    }

    [NotYetUsed(Reason)]
    public static Color FullRGBToColor(Color color) => FullRGBToColor(color.R, color.G, color.B, color.A);

    [NotYetUsed(Reason)]
    public static Color FullRGBToColor(float r, float g, float b, float a) => new(r / 255, g / 255, b / 255, a / 255);

    /// <param name="h">The hue in degrees. Any number is allowed.</param>
    [NotYetUsed(Reason)]
    public static void HsvToRgb(double h, double S, double V, out int r, out int g, out int b)
    {
        double sector = ((h % 360) + 360) % 360 / 60;
        double rest = sector - Math.Floor(sector);
        double p = V * (1 - S), q = V * (1 - S * rest), t = V * (1 - S * (1 - rest));
        var (red, green, blue) = V <= 0 ? (0, 0, 0) : S <= 0 ? (V, V, V) : (int)sector switch
        {
            0 => (V, t, p),
            1 => (q, V, p),
            2 => (p, V, t),
            3 => (p, q, V),
            4 => (t, p, V),
            _ => (V, p, q),
        };
        (r, g, b) = (Whole(red), Whole(green), Whole(blue));

        static int Whole(double component) => Math.Clamp((int)(component * 255), 0, 255);
    }
}
