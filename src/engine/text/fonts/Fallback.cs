/*
 * Asks the system's font manager, through Skia, for a face that has a character, and remembers the
 * answers. Find tries its stored answers, then the faces already opened, and only then Match,
 * which searches the system and opens a face. Emoji calls Match directly, once, and its face joins
 * the same _faces that Find looks through.
 */
using SkiaSharp;

namespace Tamsel.Engine;

/// <summary>Finds system fonts for characters that a text's own font doesn't have, such as emoji.</summary>
internal static class Fallback
{
    /// <summary>
    /// A null is stored too, so a character that no font has is searched for only once per style.
    /// </summary>
    private static readonly Dictionary<(int Code, FontStyle Style), FontFace?> _found = [];
    /// <summary>
    /// Added is the requested style, not the typeface's own: one typeface can serve both normal and
    /// bold text, but is opened differently for each.
    /// </summary>
    private static readonly Dictionary<(string Family, int Weight, SKFontStyleSlant Slant, FontStyle Added), FontFace> _faces = [];
    private static readonly string[] _emojiLanguage = ["und-Zsye"];
    private static FontFace? _emoji;
    private static bool _searchedEmoji;

    /// <summary>The font for coloured emoji; null if the system has none.</summary>
    internal static FontFace? Emoji
    {
        get
        {
            if (!_searchedEmoji)
            {
                _searchedEmoji = true;
                _emoji = Match(0x1F600, FontStyle.Normal, _emojiLanguage);
                if (_emoji is null)
                    Log.Warning("No font for emoji was found: install one, such as the package fonts-noto-color-emoji");
            }
            return _emoji;
        }
    }

    /// <summary>A system font that has the character, in the requested style; null if there is none.</summary>
    internal static FontFace? Find(int code, FontStyle style)
    {
        style &= FontStyle.Bold | FontStyle.Italic;
        if (_found.TryGetValue((code, style), out var face))
            return face;
        foreach (var (key, known) in _faces)
        {
            if (key.Added == style && known.Has(code))
                return _found[(code, style)] = known;
        }
        return _found[(code, style)] = Match(code, style, null);
    }

    /// <summary>The system's font for plain text.</summary>
    internal static FontFace? Any(FontStyle style) => Find('a', style);

    private static FontFace? Match(int code, FontStyle style, string[]? languages)
    {
        bool bold = (style & FontStyle.Bold) != 0, italic = (style & FontStyle.Italic) != 0;
        var wanted = new SKFontStyle(
            bold ? SKFontStyleWeight.Bold : SKFontStyleWeight.Normal, SKFontStyleWidth.Normal,
            italic ? SKFontStyleSlant.Italic : SKFontStyleSlant.Upright);
        var typeface = SKFontManager.Default.MatchCharacter(null, wanted, languages, code);
        if (typeface is null)
            return null;
        var key = (typeface.FamilyName, typeface.FontWeight, typeface.FontSlant, style);
        if (_faces.TryGetValue(key, out var face))
            return face;
        // The flags are true where the typeface lacks what was asked for: bold with a weight of
        // 400 gives true, with 700 false.
        return _faces[key] = FontFace.Open(typeface,
            bold && typeface.FontWeight < (int)SKFontStyleWeight.SemiBold, italic && typeface.FontSlant == SKFontStyleSlant.Upright);
    }
}
