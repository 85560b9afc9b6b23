using System.Text;
using HB = HarfBuzzSharp;

namespace Tamsel.Engine;

/// <summary>
/// Which way text runs where left-to-right and right-to-left scripts meet: the implicit rules of Unicode's algorithm.
/// Its steering characters are not obeyed, so that nobody's words can turn the words around them.
/// </summary>
internal static class Direction
{
    private enum Kind : byte { Neutral, Left, Right, Number }

    /// <summary>Gives each char a level, odd for right to left. False when all runs to the right, which costs one look at the text.</summary>
    internal static bool Resolve(ReadOnlySpan<char> text, ref byte[] levels)
    {
        // From Hebrew on; surrogates are looked at because a few old scripts lie behind them.
        int first = text.IndexOfAnyInRange('\u0590', '\uFEFF');
        if (first < 0 || !HasRight(text[first..]))
            return false;
        if (levels.Length < text.Length)
            levels = new byte[text.Length * 2];
        for (int start = 0; start < text.Length;)
        {
            int length = text[start..].IndexOf('\n');
            int end = length < 0 ? text.Length : start + length;
            Paragraph(text[start..end], levels.AsSpan(start, end - start));
            if (length >= 0)
                levels[end] = 0;
            start = end + 1;
        }
        return true;
    }

    private static bool HasRight(ReadOnlySpan<char> text)
    {
        foreach (var rune in text.EnumerateRunes())
        {
            if (KindOf(rune) == Kind.Right)
                return true;
        }
        return false;
    }

    private static void Paragraph(ReadOnlySpan<char> text, Span<byte> levels)
    {
        // First each character's own kind, kept in its level's place.
        var main = Kind.Neutral;
        for (int at = 0; at < text.Length;)
        {
            Rune.DecodeFromUtf16(text[at..], out var rune, out int length);
            var kind = KindOf(rune);
            if (main == Kind.Neutral && kind is Kind.Left or Kind.Right)
                main = kind;
            levels.Slice(at, length).Fill((byte)kind);
            at += length;
        }
        bool isRight = main == Kind.Right;
        var before = isRight ? Kind.Right : Kind.Left;
        for (int at = 0; at < text.Length;)
        {
            var kind = (Kind)levels[at];
            int end = at + 1;
            while (end < text.Length && (Kind)levels[end] == kind)
                end++;
            if (kind == Kind.Neutral)
            {
                // Between two of one direction it goes with them, else with the paragraph. Points between digits stay with the number.
                var next = end < text.Length ? Side((Kind)levels[end], before) : main;
                bool inNumber = end - at == 1 && at > 0 && end < text.Length && (Kind)levels[end] == Kind.Number && text[at] is '.' or ',' or ':' or '/' && char.IsDigit(text[at - 1]);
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

    /// <summary>Numbers count as part of the text before them.</summary>
    private static Kind Side(Kind kind, Kind before) => kind == Kind.Number ? before : kind;

    private static byte LevelOf(Kind kind, bool inRight) => kind == Kind.Right ? (byte)1 : inRight ? (byte)2 : (byte)0;

    private static Kind KindOf(Rune rune)
    {
        int code = rune.Value;
        if (code is (>= 0x590 and <= 0x8FF) or (>= 0xFB1D and <= 0xFDFF) or (>= 0xFE70 and <= 0xFEFE) or (>= 0x10800 and <= 0x10FFF) or (>= 0x1E800 and <= 0x1EFFF))
            return Rune.IsDigit(rune) ? Kind.Number : Rune.IsLetter(rune) || IsMark(rune) ? Kind.Right : Kind.Neutral;
        return Rune.IsDigit(rune) ? Kind.Number : Rune.IsLetter(rune) ? Kind.Left : Kind.Neutral;
    }

    private static bool IsMark(Rune rune) => HB.UnicodeFunctions.Default.GetCombiningClass(rune.Value) != HB.UnicodeCombiningClass.NotReordered;
}
