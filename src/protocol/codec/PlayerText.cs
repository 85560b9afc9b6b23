/// <summary>Texts that one player writes and others read.</summary>
public static class PlayerText
{
    /// <summary>
    /// Puts the text on one line and removes invisible characters that change how other letters appear. Otherwise a message could
    /// push the rest of a list out of view, or look like the words of somebody else.
    /// </summary>
    public static string Clean(string text) =>
        string.Concat(text.Select(letter => IsBlank(letter) ? ' ' : letter).Where(letter => !IsUnwanted(letter)));

    private static bool IsUnwanted(char letter) => char.IsControl(letter) || TurnsDirection(letter) || IsNoCharacter(letter);

    /// <summary>Line breaks, spaces of all kinds, and letters of Korean and Braille that look like spaces.</summary>
    private static bool IsBlank(char letter) => char.IsWhiteSpace(letter) || letter is '\u115F' or '\u1160' or '\u2800' or '\u3164' or '\uFFA0';

    /// <summary>Letters after such a character are shown in another order than they were written in.</summary>
    private static bool TurnsDirection(char letter) => letter is >= '\u202A' and <= '\u202E' or >= '\u2066' and <= '\u2069';

    /// <summary>Codes that no character will ever have. Some functions of .NET throw an exception for them.</summary>
    private static bool IsNoCharacter(char letter) => letter is >= '\uFDD0' and <= '\uFDEF' or '\uFFFE' or '\uFFFF';
}
