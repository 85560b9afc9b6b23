/*
 * Turns points, read from text or given by code, into a colour for a time. Evaluate walks the keys
 * in list order and blends the two around that time. Nothing here sorts them, so whoever fills
 * Keys must keep the times ascending.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

[Authored]
public record struct GradientKey([field: Authored] float Time, [field: Authored] Color Color);

/// <summary>A colour that changes over a time from 0 to 1.</summary>
[Authored]
public sealed class Gradient : ITextForm<Gradient>
{
    public List<GradientKey> Keys = [];

    public Gradient() { }
    public Gradient(params IEnumerable<GradientKey> keys) => Keys = [.. keys];

    public static string Spelling => "a gradient: points time:colour, such as 0:coral 0.5:sun/50% 1:sky";

    /// <summary>Reads points such as "0:coral 1:sky". An alpha follows after a slash: "1:sky/0%".</summary>
    public static bool TryParse(string text, [MaybeNullWhen(false)] out Gradient value)
    {
        value = new Gradient();
        foreach (string point in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            // Without a colon this is -1: the slice below then takes the whole point, and the
            // colon check returns false before AsSpan could throw.
            int colon = point.IndexOf(':');
            string[] parts = point[(colon + 1)..].Split('/');
            float alpha = 100;
            if (colon < 0 || parts.Length > 2 || !float.TryParse(point.AsSpan(0, colon), CultureInfo.InvariantCulture, out float time)
                || !Color.TryParse(parts[0], out var color)
                || parts.Length == 2 && !float.TryParse(parts[1].TrimEnd('%'), CultureInfo.InvariantCulture, out alpha))
                return false;
            // The percentage scales the colour's own alpha, so 50% halves it.
            value.Keys.Add(new GradientKey(time, color.WithAlpha(color.A * alpha / 100)));
        }
        return value.Keys.Count > 0;
    }

    public Color Evaluate(float time)
    {
        var keys = CollectionsMarshal.AsSpan(Keys);
        if (keys.IsEmpty)
            return Color.White;
        for (int i = 0; i < keys.Length; i++)
        {
            if (keys[i].Time < time)
                continue;
            // With keys at 0, 0.5 and 0.5, time 0.5 gives the second key's colour and later times
            // the third's: a hard step.
            return i == 0 ? keys[0].Color
                : Color.Lerp(keys[i - 1].Color, keys[i].Color, Maths.InverseLerp(keys[i - 1].Time, keys[i].Time, time));
        }
        return keys[^1].Color;
    }
}
