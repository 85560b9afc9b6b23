namespace Tamsel.Engine;

/// <summary>
/// Tags in a text: <c>b i u s</c>, <c>color=#RRGGBB[AA]</c> or <c>color=name</c>, <c>size=120%</c> or <c>size=20</c>,
/// <c>mspace=5.5</c> (the same width for every character), <c>link="id"</c>, <c>noparse</c>. A tag that is left open holds to the end,
/// a closing one without an opening one vanishes, anything else in angle brackets is shown.
/// </summary>
public static class Markup
{
    /// <summary>Follows a "&lt;" that opens no tag. A code point that no text holds; never shown.</summary>
    internal const char Guard = '\uFDD0';

    /// <summary>
    /// What a player wrote, to be put into a text with tags: it is shown as it was typed, whatever it holds and wherever it is put,
    /// inside of <c>noparse</c> too.
    /// </summary>
    public static string Literal(string? words) => words is null ? "" : words.Replace("<", "<\uFDD0");

    /// <summary>The words that a text with tags shows.</summary>
    public static string Strip(string text)
    {
        if (!text.AsSpan().ContainsAny(MarkedText.Special))
            return text;
        var marked = new MarkedText();
        marked.Read(text, true, FontStyle.Normal);
        return marked.Chars.ToString();
    }
}
