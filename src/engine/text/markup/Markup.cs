namespace Tamsel.Engine;

/// <summary>
/// Tags in a text: <c>b i u s</c>, <c>color=#RRGGBB[AA]</c> or <c>color=name</c>, <c>size=120%</c> or <c>size=20</c>,
/// <c>mspace=5.5</c> (the same width for every character), <c>link="id"</c>, <c>noparse</c>. A tag without a closing one applies to
/// the end of the text. A closing tag without an opening one is left out. Anything else in angle brackets is shown.
/// </summary>
public static class Markup
{
    /// <summary>Marks the "&lt;" before it as normal text. This code point is not a character, so texts don't contain it.</summary>
    internal const char Guard = '\uFDD0';

    /// <summary>Surround a text that keeps its own reading direction. Like <see cref="Guard"/>, they are no characters.</summary>
    internal const char Begin = '\uFDD1', End = '\uFDD2';

    /// <summary>
    /// Prepares text written by players for use inside a text with tags. It is shown exactly as it was typed, even inside of
    /// <c>noparse</c>. A Hebrew or Arabic name doesn't turn the sentence around it.
    /// </summary>
    public static string Literal(string? words)
    {
        string literal = words is null ? "" : words.Replace("<", "<\uFDD0");
        return Direction.HasRightToLeft(literal) ? $"{Begin}{literal}{End}" : literal;
    }

    /// <summary>Removes all tags and returns the visible text.</summary>
    public static string Strip(string text)
    {
        if (!text.AsSpan().ContainsAny(MarkedText.Special))
            return text;
        var marked = new MarkedText();
        marked.Read(text, true, FontStyle.Normal);
        return marked.Chars.ToString();
    }
}
