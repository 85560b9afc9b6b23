/// <summary>Builds the coloured texts that show what has changed.</summary>
internal static class DiffText
{
    private const char Stroke = '\u0336';

    /// <param name="color">"red" for what goes away, "lime" for what comes, "blue" for a changed line, "white" for everything else.</param>
    internal static void Add(StringBuilder text, string line, string color, bool bold)
    {
        // A text from a definition must not end the colour, or become part of the marks.
        line = line.Replace("<", "‹").Replace(">", "›");
        text.Append(bold ? "<b>" : "").Append("<color=").Append(color).Append('>').Append(line).Append("</color>").Append(bold ? "</b>" : "")
            .Append('\n');
    }

    internal static string StrikeThrough(string text) => string.Concat(text.Select(static letter => $"{letter}{Stroke}"));
}
