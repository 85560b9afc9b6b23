using System.Text;
using HB = HarfBuzzSharp;

namespace Tamsel.Engine;

/// <summary>
/// Finds the reading direction of each part of a text in which scripts from left to right and from right to left meet. Follows the
/// implicit rules of Unicode's bidirectional algorithm. Its control characters are ignored, so that a player's text can't reverse
/// the text around it.
/// </summary>
internal static class Direction
{
    private enum Kind : byte { Neutral, Left, Right, Number }

    /// <summary>
    /// Sets a level for each char; odd levels run from right to left. Returns false, without levels, if the whole text runs from left
    /// to right. That is found quickly.
    /// </summary>
    /// <param name="inserted">Texts with a direction of their own. For the text around them, they are neutral.</param>
    internal static bool Resolve(ReadOnlySpan<char> text, List<Range> inserted, ref byte[] levels)
    {
        if (!HasRightToLeft(text))
            return false;
        if (levels.Length < text.Length)
            levels = new byte[text.Length * 2];
        FindKinds(text, levels);
        foreach (var part in inserted)
            levels.AsSpan(part).Fill((byte)Kind.Neutral);
        ResolveParagraphs(text, levels);
        foreach (var part in inserted)
        {
            var inside = levels.AsSpan(part);
            FindKinds(text[part], inside);
            ResolveParagraphs(text[part], inside);
        }
        return true;
    }

    internal static bool HasRightToLeft(ReadOnlySpan<char> text)
    {
        // Scripts from right to left begin with Hebrew. The range contains surrogates, as a few old scripts are above U+10000.
        int first = text.IndexOfAnyInRange('\u0590', '\uFEFF');
        if (first < 0)
            return false;
        foreach (var rune in text[first..].EnumerateRunes())
        {
            if (KindOf(rune) == Kind.Right)
                return true;
        }
        return false;
    }

    /// <summary>At first, each char's level holds the kind of its character.</summary>
    private static void FindKinds(ReadOnlySpan<char> text, Span<byte> levels)
    {
        for (int at = 0; at < text.Length;)
        {
            Rune.DecodeFromUtf16(text[at..], out var rune, out int length);
            levels.Slice(at, length).Fill((byte)KindOf(rune));
            at += length;
        }
    }

    private static void ResolveParagraphs(ReadOnlySpan<char> text, Span<byte> levels)
    {
        for (int start = 0; start < text.Length;)
        {
            int length = text[start..].IndexOf('\n');
            int end = length < 0 ? text.Length : start + length;
            ResolveParagraph(text[start..end], levels[start..end]);
            if (length >= 0)
                levels[end] = 0;
            start = end + 1;
        }
    }

    /// <summary>Replaces the kinds by levels.</summary>
    private static void ResolveParagraph(ReadOnlySpan<char> text, Span<byte> levels)
    {
        int first = levels.IndexOfAny((byte)Kind.Left, (byte)Kind.Right);
        bool isRight = first >= 0 && (Kind)levels[first] == Kind.Right;
        Kind paragraph = isRight ? Kind.Right : Kind.Left, before = paragraph;
        for (int at = 0; at < text.Length;)
        {
            var kind = (Kind)levels[at];
            int end = at + 1;
            while (end < text.Length && (Kind)levels[end] == kind)
                end++;
            if (kind == Kind.Neutral)
            {
                // Neutral characters between two parts of the same direction join them, others get the direction of the paragraph.
                // Separators between digits belong to the number.
                var next = end < text.Length ? DirectionOf((Kind)levels[end], before) : paragraph;
                bool inNumber = end - at == 1 && at > 0 && end < text.Length && (Kind)levels[end] == Kind.Number
                    && text[at] is '.' or ',' or ':' or '/' && char.IsDigit(text[at - 1]);
                byte level = inNumber ? levels[at - 1] : next == before ? LevelOf(before, isRight) : (byte)(isRight ? 1 : 0);
                levels[at..end].Fill(level);
            }
            else
            {
                levels[at..end].Fill(kind == Kind.Number && before == Kind.Right ? (byte)2 : LevelOf(kind, isRight));
                if (kind != Kind.Number)
                    before = kind;
            }
            at = end;
        }
    }

    /// <summary>Treats numbers as part of the text before them.</summary>
    private static Kind DirectionOf(Kind kind, Kind before) => kind == Kind.Number ? before : kind;

    private static byte LevelOf(Kind kind, bool inRight) => kind == Kind.Right ? (byte)1 : inRight ? (byte)2 : (byte)0;

    private static Kind KindOf(Rune rune)
    {
        int code = rune.Value;
        bool isRightScript = code is (>= 0x590 and <= 0x8FF) or (>= 0xFB1D and <= 0xFDFF) or (>= 0xFE70 and <= 0xFEFE)
            or (>= 0x10800 and <= 0x10FFF) or (>= 0x1E800 and <= 0x1EFFF);
        if (isRightScript)
            return Rune.IsDigit(rune) ? Kind.Number : Rune.IsLetter(rune) || IsMark(rune) ? Kind.Right : Kind.Neutral;
        return Rune.IsDigit(rune) ? Kind.Number : Rune.IsLetter(rune) ? Kind.Left : Kind.Neutral;
    }

    private static bool IsMark(Rune rune) => HB.UnicodeFunctions.Default.GetCombiningClass(rune.Value) != HB.UnicodeCombiningClass.NotReordered;
}
