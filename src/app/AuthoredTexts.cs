using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Reads texts from the authored files, so that labels show them although the game and its databases aren't running.</summary>
internal static class AuthoredTexts
{
    private const string Folder = "assets";

    internal static readonly string[] Languages = [.. TextLanguages.Codes.Values];

    /// <summary>Labels show this language from now on.</summary>
    internal static void Show(string language)
    {
        var texts = new Dictionary<string, string>();
        foreach (string file in Directory.Exists(Folder) ? Directory.EnumerateFiles(Folder, "*.xml", SearchOption.AllDirectories) : [])
        {
            if (!File.ReadLines(file).Any(static line => line.Contains(" en=\"", StringComparison.Ordinal)))
                continue;
            foreach (var text in XDocument.Load(file).Descendants())
            {
                if (IdOf(text) is { } id && ((string?)text.Attribute(language) ?? (string?)text.Attribute("en")) is { } words)
                    texts[id] = words;
            }
        }
        LocalizedText.Source = texts.GetValueOrDefault;
    }

    /// <summary>
    /// A text has an id of its own. The name and the description of a thing are written inside it: the builder makes their ids from the
    /// thing's, in six digits, with a number before it.
    /// </summary>
    private static string? IdOf(XElement text) => text.Name.LocalName switch
    {
        "Text" => (string?)text.Attribute("id"),
        "Name" => (string?)text.Parent?.Attribute("id") is { } owner ? $"1{owner.PadLeft(6, '0')}" : null,
        "Description" => (string?)text.Parent?.Attribute("id") is { } owner ? $"2{owner.PadLeft(6, '0')}" : null,
        _ => null,
    };
}
