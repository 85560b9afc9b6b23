/*
 * Maps names to colours through one table that is built once and only read afterwards. TryFind
 * searches it with a slice of text, ignoring case, so callers needn't create a string. An unknown
 * name returns false with the default colour, which equals "clear", so only the result tells them
 * apart.
 */
namespace Tamsel.Engine;

/// <summary>The colours that content and texts can use by name: the game's own and the common ones.</summary>
public static class Palette
{
    private static readonly Dictionary<string, Color> _colors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["ink"] = Hex(0x1E2340), ["night"] = Hex(0x2B3160), ["panel"] = Hex(0x343B74), ["cream"] = Hex(0xFFF6E3),
        ["coral"] = Hex(0xFF7A59), ["sun"] = Hex(0xFFC857), ["leaf"] = Hex(0x5BC08A), ["sky"] = Hex(0x8FD3FE),
        ["lilac"] = Hex(0xB79CED), ["rose"] = Hex(0xF28CA8), ["earth"] = Hex(0xA9745B), ["stone"] = Hex(0x9AA3B8),
        ["white"] = Hex(0xFFFFFF), ["black"] = Hex(0x000000), ["red"] = Hex(0xFF0000), ["green"] = Hex(0x008000),
        ["blue"] = Hex(0x0000FF), ["yellow"] = Hex(0xFFFF00), ["orange"] = Hex(0xFFA500), ["purple"] = Hex(0x800080),
        ["cyan"] = Hex(0x00FFFF), ["magenta"] = Hex(0xFF00FF), ["grey"] = Hex(0x808080), ["gray"] = Hex(0x808080),
        ["lime"] = Hex(0x00FF00), ["brown"] = Hex(0xA52A2A), ["silver"] = Hex(0xC0C0C0), ["teal"] = Hex(0x008080),
        ["navy"] = Hex(0x000080), ["maroon"] = Hex(0x800000), ["olive"] = Hex(0x808000), ["clear"] = default,
    };

    /// <summary>
    /// Must stay below _colors: static fields are set in textual order, and the table would still
    /// be null.
    /// </summary>
    private static readonly Dictionary<string, Color>.AlternateLookup<ReadOnlySpan<char>> _lookup =
        _colors.GetAlternateLookup<ReadOnlySpan<char>>();

    public static bool TryFind(ReadOnlySpan<char> name, out Color color) => _lookup.TryGetValue(name, out color);

    /// <summary>
    /// Fills the low byte with 255: 0xFF7A59 becomes 0xFF7A59FF.
    /// </summary>
    private static Color Hex(uint rgb) => Color.FromPacked(rgb << 8 | 255);
}
