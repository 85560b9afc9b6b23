/*
 * Turns a text into units, at least one per character, that LineSetter can divide into lines. Set
 * reads the markup, resolves directions, then cuts the text into runs of one face, script,
 * direction and bold or italic style. Each run is shaped by Shaper, and its units are moved to
 * their place in the whole text before spans and line breaks are marked. The helpers share the
 * state that Set refills, so Set must run before MainFace is read.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using HB = HarfBuzzSharp;

namespace Tamsel.Engine;

/// <summary>
/// A text converted to glyphs. The result doesn't depend on font size and line width, so both can change without shaping again.
/// The object is used again for further texts.
/// </summary>
internal sealed class ShapedText
{
    private static readonly HB.UnicodeFunctions _unicode = HB.UnicodeFunctions.Default;

    private readonly List<TextUnit> _units = [];
    private readonly List<FontFace> _faces = [];
    /// <summary>
    /// Filled only if Direction.Resolve returns true. It can be longer than the text and hold old
    /// values, so test isMixed before reading it.
    /// </summary>
    private byte[] _levels = [];

    internal MarkedText Words { get; } = new();
    internal ReadOnlySpan<TextUnit> Units => CollectionsMarshal.AsSpan(_units);
    internal IReadOnlyList<FontFace> Faces => _faces;

    /// <summary>The font face of normal letters. It sets the height of lines.</summary>
    internal FontFace MainFace => _faces[0];

    /// <summary>The glyph that is drawn where a text was cut off. Its width is relative to the font size.</summary>
    internal TextUnit Ellipsis { get; private set; }

    internal void Set(ReadOnlySpan<char> text, bool markup, Font font, FontStyle style)
    {
        Words.Read(text, markup, style);
        _units.Clear();
        _faces.Clear();
        // Comes first so that index 0 is MainFace, even for an empty text.
        _faces.Add(font.Face(style));

        var chars = Words.Chars;
        bool isMixed = Direction.Resolve(chars, Words.Inserted, ref _levels);
        int span = 0;
        for (int start = 0; start < chars.Length;)
        {
            // Must be handled before FindRunEnd, which would return an empty run with face -1
            // here.
            if (chars[start] == '\n')
            {
                _units.Add(new TextUnit { Index = start++, Code = '\n', Face = -1, Flags = UnitFlags.LineBreak | UnitFlags.Starts });
                continue;
            }
            int end = FindRunEnd(start, font, isMixed, ref span, out short face, out bool complex);
            byte level = isMixed ? _levels[start] : (byte)0;
            int first = _units.Count;
            // ShapeWords reuses words shaped from left to right without the features of complex
            // scripts. Level 2, such as a number in Hebrew, goes to Shape too, but runs forward
            // since 2 & 1 is 0.
            if (complex || level > 0)
                Shaper.Shape(_faces[face], chars[start..end], _units, complex, (level & 1) != 0);
            else
                Shaper.ShapeWords(_faces[face], chars[start..end], _units);
            foreach (ref var unit in CollectionsMarshal.AsSpan(_units)[first..])
            {
                unit.Index += start;
                unit.Level = level;
                // Shaper sets 0 for a visible glyph and -1 for none. Only the 0 is replaced by the
                // index of the run's face.
                if (unit.Face == 0)
                    unit.Face = face;
            }
            start = end;
        }
        AssignSpans();
        // Waits for all runs, as a break depends on the units on both sides of a run's border.
        LineBreaks.Mark(CollectionsMarshal.AsSpan(_units));
        FindEllipsis();
    }

    private void AssignSpans()
    {
        var spans = CollectionsMarshal.AsSpan(Words.Spans);
        int span = 0;
        foreach (ref var unit in CollectionsMarshal.AsSpan(_units))
        {
            // Indexes never decrease, so one pass is enough. With spans starting at 0 and 5, index
            // 4 gets span 0 and index 5 gets span 1.
            while (span + 1 < spans.Length && spans[span + 1].Start <= unit.Index)
                span++;
            unit.Span = span;
        }
    }

    /// <summary>Finds the end of the part that has one font face, one script and one direction, as only such parts can be shaped.</summary>
    private int FindRunEnd(int start, Font font, bool isMixed, ref int span, out short face, out bool complex)
    {
        var chars = Words.Chars[..EndOfStyle(start, ref span, out var style)];
        // Counts from start: with start 4 and a result of 3, the run ends at 7 at the latest.
        int nextDirection = isMixed ? _levels.AsSpan(start, chars.Length - start).IndexOfAnyExcept(_levels[start]) : -1;
        if (nextDirection > 0)
            chars = chars[..(start + nextDirection)];
        var own = font.Face(style);
        short ownIndex = IndexOfFace(own);
        HB.Script? script = null;
        (face, complex) = (-1, false);
        int at = start;
        while (at < chars.Length)
        {
            bool isPlain = IsPlain(chars, at);
            int length = isPlain ? 1 : StringInfo.GetNextTextElementLength(chars[at..]);
            short wanted = isPlain && own.Has(chars[at]) ? ownIndex : FaceOf(chars.Slice(at, length), own, style);
            // The first element always passes, so a run is never empty. The face is compared
            // first, because StaysInScript could otherwise set complex for a character that
            // belongs to the next run. Plain characters skip the script check and fit into any
            // run.
            if (face >= 0 && wanted != face || !isPlain && !StaysInScript(chars[at..], ref script, ref complex))
                break;
            face = wanted;
            at += length;
        }
        return at;
    }

    /// <summary>The next index where the line ends, or where bold or italic text begins or ends.</summary>
    private int EndOfStyle(int start, ref int span, out FontStyle style)
    {
        const FontStyle Shapes = FontStyle.Bold | FontStyle.Italic;
        var spans = CollectionsMarshal.AsSpan(Words.Spans);
        while (span + 1 < spans.Length && spans[span + 1].Start <= start)
            span++;
        style = spans[span].Style & Shapes;
        // Spans that differ only in size or other styles don't end a run; LineSetter applies sizes
        // per unit.
        int next = span + 1;
        while (next < spans.Length && (spans[next].Style & Shapes) == style)
            next++;
        int end = next < spans.Length ? spans[next].Start : Words.Length;
        int lineBreak = Words.Chars[start..end].IndexOf('\n');
        return lineBreak < 0 ? end : start + lineBreak;
    }

    private static bool StaysInScript(ReadOnlySpan<char> chars, ref HB.Script? script, ref bool complex)
    {
        Rune.DecodeFromUtf16(chars, out var rune, out _);
        var its = _unicode.GetScript(rune.Value);
        // Digits, punctuation and the like fit any script and leave the choice to a later
        // character.
        if (its == HB.Script.Common || its == HB.Script.Inherited)
            return true;
        if (script is { } before && before != its)
            return false;
        script = its;
        complex = its != HB.Script.Latin && its != HB.Script.Greek && its != HB.Script.Cyrillic;
        return true;
    }

    /// <summary>True for simple letters that no accent mark follows, which are the most common case.</summary>
    private static bool IsPlain(ReadOnlySpan<char> chars, int at) =>
        chars[at] < 0x300 && (at + 1 == chars.Length || chars[at + 1] < 0x300);

    private short FaceOf(ReadOnlySpan<char> element, FontFace own, FontStyle style)
    {
        Rune.DecodeFromUtf16(element, out var rune, out _);
        int code = rune.Value;
        if (WantsPicture(element, code, own) && Fallback.Emoji is { } emoji && emoji.Has(code))
            return IndexOfFace(emoji);
        // Format characters such as joiners keep the own face even without a glyph, so that they
        // don't split a run.
        return IndexOfFace(own.Has(code) || Rune.GetUnicodeCategory(rune) == UnicodeCategory.Format ? own : Fallback.Find(code, style) ?? own);
    }

    private static bool WantsPicture(ReadOnlySpan<char> element, int code, FontFace own)
    {
        // A selector for text form at the end overrules all reasons for a picture below.
        if (element[^1] == Emoji.TextSelector)
            return false;
        return Emoji.IsPicture(code) || element.Contains((char)Emoji.PictureSelector) || Emoji.IsSign(code) && !own.Has(code);
    }

    /// <summary>
    /// Indexes stay valid until the next Set, as faces are only appended in between.
    /// </summary>
    private short IndexOfFace(FontFace face)
    {
        int at = _faces.IndexOf(face);
        if (at < 0)
        {
            at = _faces.Count;
            _faces.Add(face);
        }
        return (short)at;
    }

    private void FindEllipsis()
    {
        var face = MainFace;
        if (!face.Shaper.TryGetNominalGlyph('…', out uint glyph))
            return;
        // Face stays 0, the index of MainFace.
        Ellipsis = new TextUnit
        {
            Code = '…', Glyph = (ushort)glyph, Flags = UnitFlags.Starts,
            Advance = face.Shaper.GetHorizontalGlyphAdvance(glyph) / face.UnitsPerEm,
        };
    }
}
