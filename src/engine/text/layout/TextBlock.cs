/*
 * Turns the lines of a shaped text into positioned glyphs, underline and strikethrough bars, and
 * one entry per unit in a TextInfo. Place reads Text and Lines as they stand, so both must be
 * filled first, and its results replace those of the previous call. For each line, PlaceLine sorts
 * the units into visual order in the shared list _order, moves a pen from left to right over them
 * and then derives the bars from the character edges it has just written. FindLinks runs last and
 * converts link ranges from text indexes to unit indexes. Y grows upwards throughout.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>A complete text: its characters, their glyphs, the lines, and the position of each glyph.</summary>
internal sealed class TextBlock
{
    private readonly List<PlacedGlyph> _glyphs = [];
    private readonly List<TextBar> _bars = [];
    /// <summary>
    /// Working list for the line being placed: indexes of its units from left to right, without
    /// those that follow another. SortVisually fills it; HangingSpaces, PlaceLine and AddBars
    /// depend on it.
    /// </summary>
    private readonly List<int> _order = [];

    internal TextBlock() => Lines = new LineSetter(Text);

    internal ShapedText Text { get; } = new();
    internal LineSetter Lines { get; }
    /// <summary>
    /// A view into the list, not a copy. The next call of Place clears and refills that list, so
    /// don't keep the span beyond it.
    /// </summary>
    internal ReadOnlySpan<PlacedGlyph> Glyphs => CollectionsMarshal.AsSpan(_glyphs);
    internal ReadOnlySpan<TextBar> Bars => CollectionsMarshal.AsSpan(_bars);

    /// <summary>Places the lines in a rectangle and writes all characters to <paramref name="info"/>.</summary>
    internal void Place(Area room, Alignment alignment, TextInfo info)
    {
        _glyphs.Clear();
        _bars.Clear();
        var units = Text.Units;
        var lines = Lines.Lines;
        // A larger array replaces the old one without copying, since the loop below writes the
        // entries anew. The extra half avoids a new array each time a text grows a little.
        if (info.Characters.Length < units.Length + lines.Length)
            info.Characters = new TextCharacter[(units.Length + lines.Length) * 3 / 2];
        info.LineCount = lines.Length;
        info.CharacterCount = units.Length;

        var share = alignment.Share();
        // A vertical share of 1 puts the text at the top of the room, 0 at its bottom. With a top
        // of 100, a height of 100, a text 40 high and a share of 0.5, the text begins at 100 - 60
        // * 0.5 = 70 and ends at 30.
        float top = room.Top - (room.Height - Lines.Extent.Y) * (1 - share.Y);
        for (int i = 0, next = 0; i < lines.Length; i++)
        {
            ref readonly var line = ref lines[i];
            var start = new Vector2(room.Left + (room.Width - line.Width) * share.X, top - line.Baseline);
            float end = PlaceLine(line, i, start, info);
            // Line breaks and characters that were cut off are placed at the end of the line, without a width.
            next = i + 1 < lines.Length ? lines[i + 1].First : units.Length;
            for (int rest = line.End; rest < next; rest++)
                info.Characters[rest] = CharacterFor(units[rest], i, line, start.Y, end, end);
        }
        FindLinks(info);
    }

    /// <summary>
    /// Builds a fresh entry, so IsVisible and FirstVertex go back to false and 0 with each placing.
    /// The source index is looked up through the unit's index in the text without tags.
    /// </summary>
    private TextCharacter CharacterFor(in TextUnit unit, int number, in TextLine line, float baseline, float left, float right) => new()
    {
        Source = Text.Words.Sources[unit.Index], Code = unit.Code, Line = number, RunsLeft = (unit.Level & 1) != 0,
        Baseline = baseline, Left = left, Right = right, Top = baseline + line.Ascent, Bottom = baseline - line.Descent,
    };

    private float PlaceLine(in TextLine line, int number, Vector2 pen, TextInfo info)
    {
        var units = Text.Units;
        SortVisually(line);
        // Must come after sorting, because the hanging spaces are read from the visual order.
        pen.X -= HangingSpaces(line);
        float characterLeft = pen.X, end = pen.X;
        foreach (int first in _order)
        {
            characterLeft = pen.X;
            // Takes the unit itself and then the further glyphs of the same character. The offsets
            // of them all count from characterLeft, which therefore stays fixed while the pen
            // moves on. Following units get an entry whose left and right edges are equal.
            for (int i = first; i == first || i < line.End && units[i].Is(UnitFlags.Follows); i++)
            {
                ref readonly var unit = ref units[i];
                float width = Lines.WidthOf(unit), size = Lines.SizeOf(unit);
                pen.X += width;
                info.Characters[i] = CharacterFor(unit, number, line, pen.Y, i == first ? characterLeft : pen.X, pen.X);
                // Centres the glyph if its character has a width other than its own advance. A
                // width of 10 with an advance of 0.6 at size 10 leaves 4, so the glyph moves right
                // by 2. With normal widths this is 0.
                float inset = (width - unit.Advance * size) / 2;
                if (unit.Face >= 0)
                    Add(unit, Text.Faces[unit.Face], i, size, new Vector2(characterLeft + inset + unit.OffsetX * size, pen.Y + unit.OffsetY * size));
            }
            end = MathF.Max(end, pen.X);
        }
        if (line.IsCut)
        {
            // A cut line may have no units left; its first index then stands in for the last unit.
            // The ellipsis takes the span from that unit, but the text's main face and base size.
            int last = Math.Max(line.End - 1, line.First);
            Add(Text.Ellipsis with { Span = units[last].Span }, Text.MainFace, last, Lines.Size, pen);
        }
        AddBars(line, FontStyle.Underline, Text.MainFace.Underline, info);
        AddBars(line, FontStyle.Strikethrough, Text.MainFace.Strikethrough, info);
        return end;
    }

    private void Add(in TextUnit unit, FontFace face, int character, float size, Vector2 pen) =>
        _glyphs.Add(new PlacedGlyph { Face = face, Glyph = unit.Glyph, Size = size, Pen = pen, Character = character, Span = unit.Span });

    /// <summary>Sorts the line's characters as they appear from left to right.</summary>
    private void SortVisually(in TextLine line)
    {
        var units = Text.Units;
        _order.Clear();
        int highest = 0;
        for (int i = line.First; i < line.End; i++)
        {
            if (units[i].Is(UnitFlags.Follows))
                continue;
            _order.Add(i);
            highest = Math.Max(highest, units[i].Level);
        }
        // Reverses every run at or above a level, from the highest level down to 1, so numbers
        // inside right-to-left words are turned twice and stay readable. Levels 0 1 2 2 1 give the
        // order 0 1 3 2 4 after level 2 and 0 4 2 3 1 after level 1.
        for (int level = highest; level > 0; level--)
        {
            for (int start = 0; start < _order.Count; start++)
            {
                int end = start;
                while (end < _order.Count && units[_order[end]].Level >= level)
                    end++;
                if (end - start > 1)
                    _order.Reverse(start, end - start);
                // The entry at end is already known to lie below this level, so the loop's own
                // increment may skip it.
                start = end;
            }
        }
    }

    /// <summary>
    /// The width of spaces at the end of a line from right to left. They appear at its left end and are placed outside of the line.
    /// </summary>
    private float HangingSpaces(in TextLine line)
    {
        var units = Text.Units;
        float width = 0;
        // If the leftmost unit is also the first in reading order, spaces there are leading ones
        // and stay inside the line.
        if (_order.Count == 0 || _order[0] == line.First)
            return 0;
        foreach (int i in _order)
        {
            if (!units[i].Is(UnitFlags.Space))
                break;
            width += Lines.WidthOf(units[i]);
        }
        return width;
    }

    /// <summary>Adds underlines or strikethrough lines. Neighbouring characters with the same colour and size share one.</summary>
    private void AddBars(in TextLine line, FontStyle style, float height, TextInfo info)
    {
        if ((Text.Words.Styles & style) == 0)
            return;
        var units = Text.Units;
        // Trailing spaces get no bar. They are found in reading order, since in visual order they
        // may stand at the left. A value of -1 in before means that there is no bar to extend.
        int end = line.End, before = -1;
        while (end > line.First && units[end - 1].Is(UnitFlags.Space))
            end--;
        foreach (int i in _order)
        {
            int span = units[i].Span;
            if (i >= end || (Text.Words.Spans[span].Style & style) == 0)
            {
                before = -1;
                continue;
            }
            ref readonly var character = ref info.Characters[i];
            // The main face sets height and thickness even for glyphs from other faces, which
            // keeps the bar straight. At size 40, a height of -0.1 and a thickness of 0.05 give a
            // bar from 5 to 3 below the baseline.
            float size = Lines.SizeOf(units[i]), middle = character.Baseline + height * size, half = Text.MainFace.LineThickness * size / 2;
            if (before >= 0 && LooksAlike(units[before].Span, span))
            {
                // The newest bar belongs to the left neighbour, as each style is finished before
                // the next begins. The larger index is kept because visual order can run backwards
                // through the text.
                ref var bar = ref CollectionsMarshal.AsSpan(_bars)[^1];
                (bar.Place, bar.Character) = (bar.Place with { Max = new Vector2(character.Right, bar.Place.Top) }, Math.Max(bar.Character, i));
            }
            else
            {
                var place = new Area(new(character.Left, middle - half), new(character.Right, middle + half));
                _bars.Add(new TextBar { Place = place, Span = span, Character = i });
            }
            before = i;
        }
    }

    /// <summary>
    /// Compares only what changes a bar's look, so a bar runs on through a span that merely adds
    /// italics or a link.
    /// </summary>
    private bool LooksAlike(int a, int b)
    {
        if (a == b)
            return true;
        ref readonly var first = ref Text.Words.SpanAt(a);
        ref readonly var second = ref Text.Words.SpanAt(b);
        return first.Color == second.Color && first.HasColor == second.HasColor
            && first.Scale == second.Scale && first.Points == second.Points;
    }

    private void FindLinks(TextInfo info)
    {
        info.Links.Clear();
        var units = Text.Units;
        foreach (var link in Text.Words.Links)
        {
            // Link ranges count characters, while one character may have several units, so both
            // ends are searched by Index. An unclosed link ends at int.MaxValue and thus reaches
            // the last unit; an empty one gets a count of 0.
            int first = 0;
            while (first < units.Length && units[first].Index < link.Start)
                first++;
            int end = first;
            while (end < units.Length && units[end].Index < link.End)
                end++;
            info.Links.Add(new TextLink(link.Id, first, end - first));
        }
    }
}
