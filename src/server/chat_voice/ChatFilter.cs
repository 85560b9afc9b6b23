using System.Globalization;
using System.Text;

namespace Tamsel.Server;

/// <summary>
/// Finds words that do not belong into a friendly place. Most are only marked, and each player decides whether to read them;
/// what "forbidden.txt" names is passed on to nobody.
/// </summary>
[ServerPart]
internal sealed class ChatFilter
{
    private readonly HashSet<string> _rude = Read("rude.txt");
    private readonly string[] _forbidden = [.. Read("forbidden.txt").Select(phrase => $" {phrase} ")];

    private static HashSet<string> Read(string file)
    {
        using var text = new StreamReader(typeof(ChatFilter).Assembly.GetManifestResourceStream(file)!);
        return [.. text.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Where(line => line[0] != '#').Select(Plain)];
    }

    public (string Mask, bool Allowed) Judge(string text)
    {
        string plain = Plain(text);
        var mask = new StringBuilder();
        var words = new StringBuilder(" ");
        for (int start = 0, end; start < plain.Length; start = end + 1)
        {
            for (end = start; end < plain.Length && char.IsLetterOrDigit(plain[end]); end++) { }
            if (end == start)
                continue;
            string word = plain[start..end];
            words.Append(word).Append(' ');
            if (_rude.Contains(word))
                mask.Append(mask.Length > 0 ? " " : "").Append(CultureInfo.InvariantCulture, $"{start}:{end - start}");
        }
        string all = words.ToString();
        return (mask.ToString(), !Array.Exists(_forbidden, phrase => all.Contains(phrase, StringComparison.Ordinal)));
    }

    /// <summary>Small letters without marks, and those for which digits and signs stand in. Every character keeps its place.</summary>
    private static string Plain(string text) => string.Create(text.Length, text, static (plain, text) =>
    {
        for (int i = 0; i < text.Length; i++)
        {
            plain[i] = text[i] switch
            {
                '0' => 'o', '1' or '!' => 'i', '3' => 'e', '4' or '@' => 'a', '5' or '$' => 's', '7' => 't', 'ß' => 's',
                // Letters of their own: without their marks they make other words.
                'ñ' or 'Ñ' => 'ñ', 'ç' or 'Ç' => 'ç',
                > '\x7F' and var letter when !char.IsSurrogate(letter) => char.ToLowerInvariant(letter.ToString().Normalize(NormalizationForm.FormD)[0]),
                var letter => char.ToLowerInvariant(letter),
            };
        }
        // A mark at the end of a word is one.
        for (int i = text.Length - 1; i >= 0; i--)
        {
            if (text[i] == '!' && (i + 1 == text.Length || !char.IsLetterOrDigit(plain[i + 1])))
                plain[i] = '!';
        }
    });
}
