/*
 * Holds the two ends of a range, taken from one number, two numbers or text, and draws values
 * between them.
 */
using System.Globalization;

namespace Tamsel.Engine;

/// <summary>A range from which a new random number is drawn each time. Both ends are included.</summary>
[Authored]
public record struct ValueRange([field: Authored] float Least, [field: Authored] float Most) : ITextForm<ValueRange>
{
    public static implicit operator ValueRange(float value) => new(value, value);

    public static string Spelling => "a number, or two between which it is drawn: 0.5..2";

    public static bool TryParse(string text, out ValueRange value)
    {
        // For "0.5..2" dots is 3, which splits the text into 0.5 and 2. For "3" it is -1, and both
        // ends become 3.
        int dots = text.IndexOf("..", StringComparison.Ordinal);
        value = default;
        if (!float.TryParse(dots < 0 ? text : text[..dots], CultureInfo.InvariantCulture, out float least))
            return false;
        float most = least;
        if (dots >= 0 && !float.TryParse(text[(dots + 2)..], CultureInfo.InvariantCulture, out most))
            return false;
        value = new ValueRange(least, most);
        return true;
    }

    /// <summary>
    /// Equal ends return without drawing a random number, so the generator's sequence does not
    /// advance.
    /// </summary>
    internal readonly float Draw(Random random) => Least == Most ? Least : Least + (Most - Least) * random.NextSingle();
}
