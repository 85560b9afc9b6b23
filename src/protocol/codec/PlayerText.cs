using System.Globalization;

/// <summary>Texts that one player writes and others read.</summary>
public static class PlayerText
{
    /// <summary>
    /// Puts the text on one line and removes invisible characters that change how other letters appear. Otherwise a message could
    /// push the rest of a list out of view, or look like the words of somebody else.
    /// </summary>
    public static string Clean(string text)
    {
        if (!text.Any(IsUnwanted))
            return text;
        return string.Concat(text.Select(letter => IsBreak(letter) ? ' ' : letter).Where(letter => !IsUnwanted(letter)));
    }

    private static bool IsUnwanted(char letter) => IsBreak(letter) || char.IsControl(letter) || TurnsDirection(letter) || IsNoCharacter(letter);

    private static bool IsBreak(char letter) => letter is '\n' or '\r' or '\t' or '\v' or '\f' or '\u0085'
        || char.GetUnicodeCategory(letter) is UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator;

    /// <summary>Letters after such a character are shown in another order than they were written in.</summary>
    private static bool TurnsDirection(char letter) => letter is >= '\u202A' and <= '\u202E' or >= '\u2066' and <= '\u2069';

    /// <summary>Codes that no character will ever have. Some functions of .NET throw an exception for them.</summary>
    private static bool IsNoCharacter(char letter) => letter is >= '\uFDD0' and <= '\uFDEF' or '\uFFFE' or '\uFFFF';
}
