/*
 * Keeps a colour as three floats and converts it at the edges. Setting a component only marks the
 * cached RGB colour as outdated; the next read of Color converts it again. The stored text doesn't
 * follow such changes: BeforeWrite makes it from the components, and AfterRead fills the
 * components from it. Equality looks at the components alone, so neither the cache nor the text
 * affects it.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

/// <summary>
/// A colour as hue, saturation and value, each from 0 to 1. It is stored as one text, e.g. "5000,4000,10000": the three
/// numbers times 10000.
/// </summary>
[Authored]
public struct HSVColor : IFieldHooks, ITextForm<HSVColor>, IEquatable<HSVColor>
{
    private const float Precision = 10000;

    /// <summary>
    /// False whenever a component has changed since the last conversion. Code that writes the
    /// component fields directly must clear it too, or Color returns the old result.
    /// </summary>
    private bool _colorIsConverted;
    private Color _color;

    // Stored data still has these three fields, from a time when each component had its own text. They are not read.
    [Authored] private string _h;
    [Authored] private string _s;
    [Authored] private string _v;
    [Authored] private string? _hsv;

    private float _hFloat;
    private float _sFloat;
    private float _vFloat;

    public HSVColor(float hue, float saturation, float value)
    {
        _h = _s = _v = _hsv = "";
        _color = Color.White;
        (_hFloat, _sFloat, _vFloat) = (hue, saturation, value);
    }

    public HSVColor(HSVColor other) : this(other.H, other.S, other.V) { }

    public HSVColor(Color color) : this(0, 0, 0)
    {
        (_hFloat, _sFloat, _vFloat) = color.ToHsv();
        _color = color;
    }

    public float H
    {
        readonly get => _hFloat;
        set => (_hFloat, _colorIsConverted) = (value, false);
    }

    public float S
    {
        readonly get => _sFloat;
        set => (_sFloat, _colorIsConverted) = (value, false);
    }

    public float V
    {
        readonly get => _vFloat;
        set => (_vFloat, _colorIsConverted) = (value, false);
    }

    /// <summary>The colour converted to red, green and blue. It is always opaque.</summary>
    public Color Color
    {
        // Reading stores the result in the struct itself, so this getter can't be readonly.
        // Through a readonly field the compiler calls it on a copy, and the conversion is repeated
        // at each read.
        get
        {
            if (!_colorIsConverted)
            {
                _color = Color.FromHsv(H, S, V);
                _colorIsConverted = true;
            }
            return _color;
        }
    }

    /// <summary>The stored text, from when the colour was last written or read.</summary>
    public string HSV
    {
        get
        {
            ConvertToNewFormat();
            return _hsv!;
        }
    }

    public readonly Vector4 ToVector4() => new(H, S, V, 1);

    [NotYetUsed("For creatures with colours by chance.")]
    public static HSVColor Random() => new(Rng.Value, Rng.Range(0.4f, 0.7f), Rng.Range(0.5f, 0.55f));

    [NotYetUsed("For creatures with colours by chance.")]
    public static HSVColor RandomDark() => new(Rng.Value, Rng.Range(0.4f, 0.7f), Rng.Range(0.3f, 0.45f));

    /// <summary>
    /// Gives an empty or missing text the value for black, so that AfterRead can split it and HSV
    /// never returns null. It doesn't look at the components.
    /// </summary>
    public void ConvertToNewFormat()
    {
        if (string.IsNullOrEmpty(_hsv))
            _hsv = "0,0,0";
    }

    /// <summary>
    /// Rounds each component to four decimals: 0.33333 is stored as 3333 and comes back as 0.3333.
    /// A colour may therefore differ from itself after it was written and read.
    /// </summary>
    public void BeforeWrite() => _hsv = string.Create(CultureInfo.InvariantCulture, $"{Stored(H)},{Stored(S)},{Stored(V)}");

    private static int Stored(float component) => (int)MathF.Round(component * Precision);

    public void AfterRead()
    {
        ConvertToNewFormat();
        // "5000,4000,10000" becomes 0.5, 0.4 and 1. A text without exactly three parts leaves the
        // components as they were. Assigning through the properties also marks the cached colour
        // as outdated.
        if (_hsv!.Split(',') is [var hue, var saturation, var value])
            (H, S, V) = (Read(hue), Read(saturation), Read(value));
    }

    /// <summary>
    /// A part that isn't a whole number counts as 0 instead of failing the whole read. Precision is
    /// a float, so the division keeps the decimals.
    /// </summary>
    private static float Read(string text) => int.TryParse(text, out int stored) ? stored / Precision : 0;

    static string ITextForm<HSVColor>.Spelling => "hue, saturation and value from 0 to 1, such as 0.5 0.4 1, or a colour";

    static bool ITextForm<HSVColor>.TryParse(string text, out HSVColor value)
    {
        // A part that can't be parsed becomes NaN, which keeps the number of parts intact for the
        // choice below.
        float[] parts = [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static part => float.TryParse(part, CultureInfo.InvariantCulture, out float number) ? number : float.NaN)];
        bool isColor = Color.TryParse(text, out var color);
        value = parts is [var hue, var saturation, var brightness] ? new HSVColor(hue, saturation, brightness) : new HSVColor(color);
        // Three parts are always judged as components, even if the text also parses as a colour;
        // any other number must be a colour. The value is set in both cases, so it only counts
        // when this returns true.
        return parts.Length == 3 ? !parts.Any(float.IsNaN) : isColor;
    }

    // Only the three components are compared.
    public readonly bool Equals(HSVColor other) => H == other.H && S == other.S && V == other.V;
    public override readonly bool Equals(object? other) => other is HSVColor color && Equals(color);
    /// <summary>
    /// Equal colours have equal sums, so this agrees with Equals.
    /// </summary>
    public override readonly int GetHashCode() => (int)(H + S + V);
    public static bool operator ==(HSVColor a, HSVColor b) => a.Equals(b);
    public static bool operator !=(HSVColor a, HSVColor b) => !a.Equals(b);
}
