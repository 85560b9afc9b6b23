using System.Globalization;
using System.Text;

namespace Tamsel.Server;

/// <summary>
/// Finds words that don't fit a friendly place. Words in "rude.txt" are only marked, and each player decides whether to see them.
/// Messages with a phrase of "forbidden.txt" reach nobody.
/// </summary>
[ServerPart]
internal sealed class ChatFilter
{
    private readonly HashSet<string> _rudeWords = Read("rude.txt");
    private readonly string[] _forbiddenPhrases = [.. Read("forbidden.txt").Select(phrase => $" {phrase} ")];

    private static HashSet<string> Read(string file)
    {
        using var text = new StreamReader(typeof(ChatFilter).Assembly.GetManifestResourceStream(file)!);
        return [.. text.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Where(line => line[0] != '#').Select(Simplify)];
    }

    /// <returns>The places of rude words (see <see cref="ChatMessage"/>), and whether others may read the message.</returns>
    public (string Mask, bool IsAllowed) Judge(string text)
    {
        string simple = Simplify(text);
        var mask = new StringBuilder();
        var words = new StringBuilder(" ");
        for (int start = 0, end; start < simple.Length; start = end + 1)
        {
            for (end = start; end < simple.Length && char.IsLetterOrDigit(simple[end]); end++) { }
            if (end == start)
                continue;
            string word = simple[start..end];
            words.Append(word).Append(' ');
            // Digits can stand for letters, but a mere number is no word.
            if (_rudeWords.Contains(word) && text.AsSpan(start, end - start).ContainsAnyExceptInRange('0', '9'))
                mask.Append(mask.Length > 0 ? " " : "").Append(CultureInfo.InvariantCulture, $"{start}:{end - start}");
        }
        string all = words.ToString();
        return (mask.ToString(), !Array.Exists(_forbiddenPhrases, phrase => all.Contains(phrase, StringComparison.Ordinal)));
    }

    /// <summary>
    /// Returns the text in small letters without accents. Digits and signs that are often written for letters become these letters. Every
    /// character keeps its place.
    /// </summary>
    private static string Simplify(string text) => string.Create(text.Length, text, static (simple, text) =>
    {
        for (int i = 0; i < text.Length; i++)
        {
            simple[i] = text[i] switch
            {
                '0' => 'o',
                '1' or '!' => 'i',
                '3' => 'e',
                '4' or '@' => 'a',
                '5' or '$' => 's',
                '7' => 't',
                'ß' => 's',
                // Without their accents, these letters would make other words.
                'ñ' or 'Ñ' => 'ñ',
                'ç' or 'Ç' => 'ç',
                > '\x7F' and var letter when !char.IsSurrogate(letter) =>
                    char.ToLowerInvariant(letter.ToString().Normalize(NormalizationForm.FormD)[0]),
                var letter => char.ToLowerInvariant(letter),
            };
        }
        // At the end of a word, "!" is no letter.
        for (int i = text.Length - 1; i >= 0; i--)
        {
            if (text[i] == '!' && (i + 1 == text.Length || !char.IsLetterOrDigit(simple[i + 1])))
                simple[i] = '!';
        }
    });
}
