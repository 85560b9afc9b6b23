/*
 * Checks line breaking, measuring, cutting, automatic sizing and the placing of characters, all
 * with one font and mostly at size 20. Set fills the shared block's text and then its lines, after
 * which a test may read the extent, cut the lines or call Place, which fills the shared TextInfo.
 * Shown turns the lines back into strings for comparison. Since block and info are reused, each
 * step works on the text set last.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class TextLayoutTests
{
    private readonly TextBlock _block = new();
    private readonly TextInfo _info = new();

    /// <summary>
    /// Returns the shared block, so an extent must be read before the next call refills it, as the
    /// sums of widths below do.
    /// </summary>
    private TextBlock Set(string text, float width = float.PositiveInfinity, float size = 20, float spacing = 1, bool markup = true)
    {
        _block.Text.Set(text, markup, InterFonts.Medium, FontStyle.Normal);
        _block.Lines.Set(new TextSetting { Size = size, Width = width, Spacing = spacing });
        return _block;
    }

    private string[] Shown()
    {
        // An entry stays null for a line without units and becomes "" below. The ellipsis is not
        // among the units, only flagged by IsCut.
        var shown = new string[_block.Lines.Lines.Length];
        for (int i = 0; i < shown.Length; i++)
        {
            var line = _block.Lines.Lines[i];
            foreach (var unit in _block.Text.Units[line.First..line.End])
                shown[i] += char.ConvertFromUtf32(unit.Code);
            shown[i] = (shown[i] ?? "").TrimEnd() + (line.IsCut ? "…" : "");
        }
        return shown;
    }

    /// <summary>Widths at font size 20.</summary>
    [Theory]
    [InlineData(150, "The quick brown fox jumps", "The quick|brown fox|jumps")]
    [InlineData(1000, "two\n\nlines\n", "two||lines|")]
    [InlineData(110, "Vraiment ? Oui, ça alors !", "Vraiment ?|Oui, ça|alors !")]
    [InlineData(150, "Port du Marché : de l'huile", "Port du|Marché : de|l'huile")]
    [InlineData(120, "« Où êtes-vous ? »", "« Où êtes-|vous ? »")]
    [InlineData(85, "Dis « Oui », Ada", "Dis|« Oui »,|Ada")]
    [InlineData(140, "Donaudampfschifffahrt", "Donaudampfs|chifffahrt")]
    [InlineData(90, "¿Dónde está? ¡Aquí!", "¿Dónde|está?|¡Aquí!")]
    [InlineData(60, "👩‍👩‍👧👩‍👩‍👧👩‍👩‍👧 🇫🇷", "👩‍👩‍👧👩‍👩‍👧|👩‍👩‍👧 🇫🇷")]
    [InlineData(85, "5\u00A0000\u00A0€ net", "5\u00A0000\u00A0€|net")]
    [InlineData(1, "ab", "a|b")]
    public void Lines_break_where_a_reader_expects(float width, string text, string lines)
    {
        // Words are split inside only when they can't fit a line, and even at width 1 each line
        // takes one character. No-break spaces, French punctuation and joined emoji stay with
        // their neighbours.
        Set(text, width);
        Assert.Equal(lines.Split('|'), Shown());
    }

    [Fact]
    public void Sizes_and_widths_are_exact()
    {
        // One line is 1.21 times the font size high, here 24.2.
        var plain = Set("AVATAR").Lines.Extent;
        Assert.Equal(20 * 1.21f, plain.Y, 0.1f);
        Assert.True(plain.X < Set("A").Lines.Extent.X * 3 + Set("V").Lines.Extent.X + Set("T").Lines.Extent.X + Set("R").Lines.Extent.X - 1,
            "Pairs are kerned");
        // A text must fit into the width that was measured for it, at any size.
        foreach (float size in (float[])[9, 12.5f, 20, 33.3f])
        {
            var extent = Set("größer, cœur d’été; ¿qué?", size: size).Lines.Extent;
            Assert.Equal(extent, Set("größer, cœur d’été; ¿qué?", extent.X, size).Lines.Extent);
        }
        // Spacing applies between lines: 1.5 adds half a line height once for two lines.
        Assert.Equal(Set("a\nb").Lines.Extent.Y + 0.5f * plain.Y, Set("a\nb", spacing: 1.5f).Lines.Extent.Y, 0.01f);
        // The largest piece sets the height of the whole line. With markup off the same tag is
        // only words and changes nothing.
        Assert.Equal(plain.Y * 3, Set("a<size=300%>b").Lines.Extent.Y, 0.01f);
        Assert.Equal(plain.Y, Set("<size=300%>b", markup: false).Lines.Extent.Y, 0.01f);
        Assert.Equal(Set("<mspace=11>11:11").Lines.Extent.X, Set("<mspace=11>08:47").Lines.Extent.X);
    }

    [Fact]
    public void Text_without_room_ends_in_an_ellipsis()
    {
        // A height of 50 holds two lines of 24.2 but not three, and the ellipsis itself has to fit
        // into the width.
        Set("This is far too long for two lines of text", 150).Lines.Cut(new Vector2(150, 50), ellipsis: true);
        Assert.Equal(["This is far too", "long for two…"], Shown());
        Assert.True(_block.Lines.Extent.X <= 150);
        // There is room for "Happy.…", so the full stop is missing from the result because it is
        // dropped before an ellipsis, not for lack of space.
        float room = Set("Happy.…").Lines.Extent.X + 1;
        Set("Happy. And you?").Lines.Cut(new Vector2(room, 50), ellipsis: true);
        Assert.Equal(["Happy…"], Shown());
        Set("Donaudampfschifffahrt").Lines.Cut(new Vector2(100, 50), ellipsis: false);
        Assert.Equal(["Donauda"], Shown());
    }

    [Fact]
    public void Automatic_size_fills_the_room_without_tearing_words()
    {
        _block.Text.Set("Donaudampf fährt", true, InterFonts.Medium, FontStyle.Normal);
        // The size is sought between 8 and 72. A width of at least 117 out of 120 shows that it
        // grew as far as the longest word allows.
        _block.Lines.SetFitting(new Vector2(120, 100), true, 8, 72, 1);
        Assert.Equal(["Donaudampf", "fährt"], Shown());
        Assert.InRange(_block.Lines.Extent.X, 117, 120.01f);
        // Two lines at size 8 are about 19 high and don't fit into 10, so the size rests at its
        // lower bound.
        _block.Lines.SetFitting(new Vector2(10, 10), true, 8, 72, 1);
        Assert.Equal(8, _block.Lines.Size);
    }

    [Fact]
    public void Every_character_is_known_by_its_place()
    {
        Set("A <b>é</b>e\u0301\n<link=l>😀</link>");
        _block.Place(new Area(0, 0, 200, 100), Alignment.BottomRight, _info);
        var all = _info.Characters.AsSpan(0, _info.CharacterCount).ToArray();
        // Source counts places in the raw string, tags included: <b> takes 2 to 4, so é is at 5.
        Assert.Equal(['A', ' ', 'é', 'e', 0x301, '\n', 0x1F600], all.Select(c => c.Code));
        Assert.Equal([0, 1, 5, 10, 11, 12, 21], all.Select(c => c.Source));
        Assert.Equal([0, 0, 0, 0, 0, 0, 1], all.Select(c => c.Line));
        Assert.Equal(200, all[^1].Right, 0.01f);
        // The line break ends at the right edge too, so it adds no width to its line.
        Assert.Equal(200, all[5].Right, 0.01f);
        Assert.Equal(20 * 0.2412f, all[^1].Baseline, 0.1f);
        // The link starts at 6, counted in visible characters, whereas Source for the same emoji
        // is 21.
        Assert.Equal([new TextLink("l", 6, 1)], _info.Links);
    }

    [Fact]
    public void Right_to_left_words_stand_from_the_right()
    {
        Set("ab שלום 12");
        _block.Place(new Area(0, 0, 200, 100), Alignment.TopLeft, _info);
        // Characters keep their reading order and Left tells where they stand: 3 to 6 are the
        // Hebrew letters, 8 and 9 the digits.
        var left = _info.Characters.AsSpan(0, 10).ToArray().Select(c => c.Left).ToArray();
        Assert.True(left[3] > left[4] && left[4] > left[5] && left[5] > left[6], "The Hebrew word runs to the left");
        Assert.True(left[8] < left[6] && left[8] < left[9] && left[2] < left[8], "The number after it stands to its left and reads to the right");
    }

    [Theory]
    [InlineData("{0} wants to trade.", "אבג", "", "גבא wants to trade.")]
    [InlineData("{0}: {1}", "אבג", "שלום, דן!", "גבא: !ןד ,םולש")]
    [InlineData("<b>{0}:</b> <noparse>{1}</noparse>", "Ada", "<i>שלום</i> 12", "Ada: <i>םולש</i> 12")]
    [InlineData("{0}, {1} (2)", "אבג", "דהו", "גבא, והד (2)")]
    public void Names_keep_their_direction_and_so_does_the_sentence(string sentence, string first, string second, string seen)
    {
        // A Hebrew name at the start must not turn the whole sentence around, nor pull the
        // punctuation after it to its other side.
        Set(string.Format(sentence, Markup.Literal(first), Markup.Literal(second)));
        _block.Place(new Area(0, 0, 900, 100), Alignment.TopLeft, _info);
        var characters = _info.Characters.AsSpan(0, _info.CharacterCount).ToArray();
        // Sorting by Left gives the text as the eye meets it from left to right.
        Assert.Equal(seen, string.Concat(characters.OrderBy(character => character.Left).Select(character => (char)character.Code)));
    }
}
