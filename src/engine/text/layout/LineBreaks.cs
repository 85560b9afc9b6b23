using System.Buffers;
using System.Text;

namespace Tamsel.Engine;

/// <summary>Finds where lines may end: after spaces and hyphens, and between characters of scripts that use no spaces.</summary>
internal static class LineBreaks
{
    private static readonly SearchValues<char> _neverFirst = SearchValues.Create(
        "!?%,.:;)]}»›’”…、。，．！？：；」』）】〕〉》ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ");
    private static readonly SearchValues<char> _neverLast = SearchValues.Create("([{«‹‘“¿¡「『（【〔〈《");

    internal static void Mark(Span<TextUnit> units)
    {
        // All spaces are marked first, because a break can depend on the character after the next one.
        foreach (ref var unit in units)
        {
            if (unit.Code is ' ' or 0x200B or 0x3000 or (>= 0x2000 and <= 0x2006) or (>= 0x2008 and <= 0x200A))
                unit.Flags |= UnitFlags.Space;
        }
        int before = -1;
        for (int i = 0; i < units.Length; i++)
        {
            ref var unit = ref units[i];
            if (!unit.Is(UnitFlags.Starts) && !unit.Is(UnitFlags.Space))
                continue;
            if (before >= 0 && CanBreak(units, before, i))
                unit.Flags |= UnitFlags.CanBreak;
            before = i;
        }
    }

    private static bool CanBreak(ReadOnlySpan<TextUnit> units, int before, int at)
    {
        int left = units[before].Code, right = units[at].Code;
        if (units[at].Is(UnitFlags.Space | UnitFlags.LineBreak) || units[before].Is(UnitFlags.LineBreak))
            return false;
        if (units[before].Is(UnitFlags.Space))
            return !FollowsFrenchQuote(units, before) && (!StaysAfterSpace(right) || !EndsHere(units, at + 1));
        if (char.IsAsciiLetterOrDigit((char)Math.Min(left, 0xFFFF)) && right < 0x2000)
            return false;
        if (right < 0x10000 && _neverFirst.Contains((char)right) || left < 0x10000 && _neverLast.Contains((char)left))
            return false;
        if (left is '-' or '\u2010' or '–' or '—')
            return before > 0 && IsLetter(units[before - 1].Code) && IsLetter(right);
        return IsOwnWord(left) && right != 0xA0 || IsOwnWord(right) && left is not (0xA0 or 0x202F);
    }

    /// <summary>French puts a space before these signs, but keeps them on the same line: "Vraiment ?"</summary>
    private static bool StaysAfterSpace(int code) => code is '!' or '?' or ':' or ';' or '»' or '%';

    private static bool EndsHere(ReadOnlySpan<TextUnit> units, int next) =>
        next >= units.Length || units[next].Is(UnitFlags.Space | UnitFlags.LineBreak)
        || units[next].Code < 0x10000 && _neverFirst.Contains((char)units[next].Code);

    /// <summary>French also puts a space after the sign that begins a quotation: "« Oui »".</summary>
    private static bool FollowsFrenchQuote(ReadOnlySpan<TextUnit> units, int space)
    {
        while (space > 0 && units[space].Is(UnitFlags.Space))
            space--;
        return units[space].Code == '«';
    }

    private static bool IsLetter(int code) => Rune.IsValid(code) && Rune.IsLetter(new Rune(code));

    /// <summary>Characters that count as a word each: Chinese characters, kana, emoji.</summary>
    private static bool IsOwnWord(int code) =>
        code is (>= 0x2E80 and <= 0x9FFF) or (>= 0xAC00 and <= 0xD7A3) or (>= 0xF900 and <= 0xFAFF)
            or (>= 0xFF00 and <= 0xFFEF) or (>= 0x20000 and <= 0x3FFFF)
        || Emoji.IsPicture(code);
}
