using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using HB = HarfBuzzSharp;

namespace Tamsel.Engine;

/// <summary>Converts text of one font face, one script and one direction to glyphs. Use only on the main thread.</summary>
internal static class Shaper
{
    private const int MaxWords = 20_000, MaxWordLength = 40;

    // Ligatures are switched off: letters merged into one glyph couldn't be selected, coloured or animated one by one.
    private static readonly HB.Feature[] _noLigatures = [new(HB.Tag.Parse("liga"), 0), new(HB.Tag.Parse("clig"), 0), new(HB.Tag.Parse("calt"), 0)];
    private static readonly HB.Feature[] _defaultFeatures = [];
    private static readonly HB.Buffer _buffer = new() { ClusterLevel = HB.ClusterLevel.MonotoneCharacters };

    /// <summary>
    /// Adds the units of a text in a script with separate words. Each word is shaped once, together with the space behind it, and then
    /// reused: most texts consist of words that were shown before.
    /// </summary>
    internal static void ShapeWords(FontFace face, ReadOnlySpan<char> text, List<TextUnit> units)
    {
        var words = face.Words.GetAlternateLookup<ReadOnlySpan<char>>();
        for (int start = 0; start < text.Length;)
        {
            int space = text[start..].IndexOf(' '), end = space < 0 ? text.Length : start + space + 1;
            var word = text[start..end];
            int first = units.Count;
            if (words.TryGetValue(word, out var known))
            {
                units.AddRange(known.AsSpan());
            }
            else
            {
                Shape(face, word, units, false, false);
                if (face.Words.Count >= MaxWords)
                    face.Words.Clear();
                if (word.Length <= MaxWordLength)
                    words[word] = CollectionsMarshal.AsSpan(units)[first..].ToArray();
            }
            foreach (ref var unit in CollectionsMarshal.AsSpan(units)[first..])
                unit.Index += start;
            start = end;
        }
    }

    /// <summary>Adds a unit for each character in reading order. Their indexes count from the beginning of this text.</summary>
    /// <param name="complex">True for scripts with connected letters, which need all features of the font.</param>
    internal static void Shape(FontFace face, ReadOnlySpan<char> text, List<TextUnit> units, bool complex, bool backward)
    {
        _buffer.ClearContents();
        _buffer.AddUtf16(text);
        _buffer.GuessSegmentProperties();
        _buffer.Direction = backward ? HB.Direction.RightToLeft : HB.Direction.LeftToRight;
        _buffer.Flags = HB.BufferFlags.RemoveDefaultIgnorables;
        face.Shaper.Shape(_buffer, complex ? _defaultFeatures : _noLigatures);

        var infos = _buffer.GetGlyphInfoSpan();
        var places = _buffer.GetGlyphPositionSpan();
        int nextStart = 0;
        for (int at = 0, done = 0; at < text.Length;)
        {
            // Finds the glyphs for the characters from here to the next cluster. Control characters have none.
            int first = done;
            while (done < infos.Length && ClusterOf(infos, done, backward) <= at)
                done++;
            int end = done < infos.Length ? ClusterOf(infos, done, backward) : text.Length;
            int low = backward ? infos.Length - done : first, count = done - first;
            AddCluster(infos.Slice(low, count), places.Slice(low, count), face.UnitsPerEm, text, at, end, ref nextStart, units);
            at = end;
        }
    }

    private static int ClusterOf(ReadOnlySpan<HB.GlyphInfo> infos, int nth, bool backward) =>
        (int)infos[backward ? infos.Length - 1 - nth : nth].Cluster;

    /// <summary>Adds one unit for each character of a cluster. If the cluster has more glyphs than characters, further units follow.</summary>
    private static void AddCluster(
        ReadOnlySpan<HB.GlyphInfo> glyphs, ReadOnlySpan<HB.GlyphPosition> places, float em,
        ReadOnlySpan<char> text, int at, int end, ref int nextStart, List<TextUnit> units)
    {
        float pen = 0, width = 0;
        foreach (var place in places)
            width += place.XAdvance / em;

        bool isFirst = true;
        for (int glyph = 0; at < end || glyph < glyphs.Length; glyph++)
        {
            int index = Math.Min(at, end - 1), length = 0;
            var rune = new Rune('\uFFFD');
            if (at < end)
                Rune.DecodeFromUtf16(text[at..end], out rune, out length);
            var unit = new TextUnit
            {
                Index = index, Code = rune.Value, Face = -1, Advance = isFirst ? width : 0, Flags = isFirst ? UnitFlags.None : UnitFlags.Follows,
            };
            if (at == nextStart && length > 0)
            {
                unit.Flags |= UnitFlags.Starts;
                nextStart += StringInfo.GetNextTextElementLength(text[at..]);
            }
            if (glyph < glyphs.Length)
            {
                unit.Glyph = (ushort)glyphs[glyph].Codepoint;
                unit.OffsetX = pen + places[glyph].XOffset / em;
                unit.OffsetY = places[glyph].YOffset / em;
                unit.Face = Rune.IsWhiteSpace(rune) ? (short)-1 : (short)0;
                pen += places[glyph].XAdvance / em;
            }
            units.Add(unit);
            isFirst = false;
            at += length;
        }
    }
}
