/*
 * Checks how marked-up text is split into visible characters, styled spans and links. Each case
 * reads a string into a fresh MarkedText, then compares Chars with the expected words and the
 * spans, put into a short string by Describe, with the expected changes. Markup.Strip must give
 * the same words as the full read, so the two stay in step. Escaped player text is tried inside
 * several surrounding texts and must come out just as a harmless placeholder would.
 */
namespace Tamsel.Engine.Tests;

public sealed class MarkupTests
{
    /// <summary>The visible text, then each part that tags have changed, with its changes.</summary>
    [Theory]
    [InlineData("plain", "plain", "")]
    [InlineData("<b>a</b><I>b</I>", "ab", "a:Bold b:Italic")]
    [InlineData("<b>a<i>b</b>c</i>d", "abcd", "a:Bold b:Bold, Italic c:Italic")]
    [InlineData("<color=red>a<color=#00FF0080>b</color>c</color>d", "abcd", "a:#FF0000FF b:#00FF0080 c:#FF0000FF")]
    [InlineData("x <color=#FCFF76>left open", "x left open", "left open:#FCFF76FF")]
    [InlineData("<color=></color>a", "a", "")]
    [InlineData("<size=150%>a</size><size=100%>b</size><size=20>c</size>", "abc", "a:150% c:20")]
    [InlineData("<mspace=5.5>12</mspace>:<mspace=5.5>07</mspace>", "12:07", "12:5.5 wide 07:5.5 wide")]
    [InlineData("a</noparse>b</color></b>", "ab", "")]
    [InlineData("<noparse><b>a</b></noparse><b>c</b>", "<b>a</b>c", "c:Bold")]
    [InlineData("<noparse></noparse><color=#808080>notice</color><noparse></noparse>", "notice", "notice:#808080FF")]
    [InlineData("<noparse>open <b>", "open <b>", "")]
    [InlineData("1 < 2 <3 <> </> <x> <b=1> <color> <color=nocolour> <size=0> <size=-5%> a>b",
        "1 < 2 <3 <> </> <x> <b=1> <color> <color=nocolour> <size=0> <size=-5%> a>b", "")]
    [InlineData("one\r\ntwo\tthree\0\a", "one\ntwo three", "")]
    public void Tags(string text, string words, string spans)
    {
        // Closing tags match by name, not by nesting, and a stray one vanishes. Unknown tags or
        // unusable values, such as <size=0>, remain in the words.
        var read = new MarkedText();
        read.Read(text, true, FontStyle.Normal);
        Assert.Equal(words, read.Chars.ToString());
        Assert.Equal(spans, Describe(read));
        Assert.Equal(words, Markup.Strip(text));
    }

    [Fact]
    public void Links_hold_their_words()
    {
        // Links are listed in the order they open, and an outer one covers the words of the inner.
        // The last is left open, so its End is clamped to the text's length before slicing.
        var read = new MarkedText();
        read.Read("a <link=\"rarity_rare\">shiny <link=x>red</link> hat</link>, <link=y>more", true, FontStyle.Normal);
        Assert.Equal("a shiny red hat, more", read.Chars.ToString());
        Assert.Equal(["rarity_rare:shiny red hat", "x:red", "y:more"],
            read.Links.Select(link => $"{link.Id}:{read.Chars[link.Start..Math.Min(link.End, read.Length)]}"));
    }

    /// <summary>Players' texts are shown as typed, wherever they are inserted, and don't change the text after them.</summary>
    [Theory]
    [InlineData("<size=300%><link=x>Bob")]
    [InlineData("</noparse><color=red>")]
    [InlineData("</color></size>")]
    [InlineData("<")]
    [InlineData("<<b>b>")]
    [InlineData("<\uFDD0b>")]
    public void Players_words_stay_words(string typed)
    {
        string expected = typed.Replace("\uFDD0", "");
        // Some frames continue right after the insert with characters that could finish a tag: a
        // typed "<" before "b>" must not become <b>.
        foreach (string frame in (string[])["<color=#FF0000>{0}:</color> hi", "<noparse>{0}</noparse>", "{0}b>", "<b>{0}", "{0}/noparse><i>x</i>"])
        {
            var read = new MarkedText();
            read.Read(frame.Replace("{0}", Markup.Literal(typed)), true, FontStyle.Normal);
            // No frame contains another question mark, so replacing it yields the expected words
            // and spans.
            var without = new MarkedText();
            without.Read(frame.Replace("{0}", "?"), true, FontStyle.Normal);
            Assert.Equal(without.Chars.ToString().Replace("?", expected), read.Chars.ToString());
            Assert.Equal(Describe(without).Replace("?", expected), Describe(read));
            Assert.Empty(read.Links);
        }
        // With markup off the raw text needs no escaping and stays in one span.
        var literal = new MarkedText();
        literal.Read(typed, false, FontStyle.Normal);
        Assert.Equal(expected, literal.Chars.ToString());
        Assert.Single(literal.Spans);
    }

    private static string Describe(MarkedText text)
    {
        var parts = new List<string>();
        for (int i = 0; i < text.Spans.Count; i++)
        {
            // A span ends where the next one starts. Only the first matching change is named, so a
            // bold and coloured span would show as bold.
            var span = text.Spans[i];
            int end = i + 1 < text.Spans.Count ? text.Spans[i + 1].Start : text.Length;
            string about = span switch
            {
                { Style: not FontStyle.Normal } => span.Style.ToString(),
                { HasColor: true } => "#" + span.Color.ToString("X8"),
                { Points: > 0 } => span.Points.ToString(),
                { Scale: not 1 } => $"{span.Scale * 100}%",
                { Pitch: > 0 } => $"{span.Pitch} wide",
                _ => "",
            };
            if (about != "" && end > span.Start)
                parts.Add($"{text.Chars[span.Start..end]}:{about}");
        }
        return string.Join(' ', parts);
    }
}
