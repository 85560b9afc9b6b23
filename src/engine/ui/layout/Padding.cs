/*
 * Holds the free space on four sides, sums it up by axis for the layouts, and parses it from text
 * with one, two or four numbers.
 */
namespace Tamsel.Engine;

/// <summary>Free space along the four sides.</summary>
[Authored]
public record struct Padding(
    [field: Authored] float Left, [field: Authored] float Right, [field: Authored] float Top, [field: Authored] float Bottom) : ITextForm<Padding>
{
    public Padding(float all) : this(all, all, all, all) { }

    public readonly float Horizontal => Left + Right;
    public readonly float Vertical => Top + Bottom;
    public readonly float Sum(int axis) => axis == 0 ? Horizontal : Vertical;

    /// <summary>The padding on the side where contents begin: left, or top.</summary>
    public readonly float Start(int axis) => axis == 0 ? Left : Top;

    public static string Spelling => "one number for all sides, two for sides and top with bottom, or four: left right top bottom";

    public static bool TryParse(string text, out Padding value)
    {
        value = default;
        Span<float> numbers = stackalloc float[4];
        int count = 0;
        foreach (var part in text.AsSpan().Split(' '))
        {
            // Repeated spaces yield empty parts, which don't count as numbers.
            if (text.AsSpan(part).IsEmpty)
                continue;
            // A fifth number fails at the count check, before the index could leave the span.
            if (count == 4 || !float.TryParse(text.AsSpan(part), System.Globalization.CultureInfo.InvariantCulture, out numbers[count++]))
                return false;
        }
        // "4 8" gives 4 for Left and Right, 8 for Top and Bottom.
        value = count switch
        {
            1 => new Padding(numbers[0]),
            2 => new Padding(numbers[0], numbers[0], numbers[1], numbers[1]),
            _ => new Padding(numbers[0], numbers[1], numbers[2], numbers[3]),
        };
        // With no numbers or three, the last case has filled the value, but parsing still fails.
        return count is 1 or 2 or 4;
    }
}
