using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Reads texts from the authored files, so that labels show them although the game and its databases aren't running.</summary>
internal static class AuthoredTexts
{
    private const string Folder = "assets";

    internal static readonly string[] Languages = ["en", "fr", "de", "es", "pt"];

    /// <summary>Labels show this language from now on.</summary>
    internal static void Show(string language)
    {
        var texts = new Dictionary<string, string>();
        foreach (string file in Directory.Exists(Folder) ? Directory.EnumerateFiles(Folder, "*.xml", SearchOption.AllDirectories) : [])
        {
            if (!File.ReadLines(file).Any(static line => line.Contains("<Chart name=\"Localization\"", StringComparison.Ordinal)))
                continue;
            foreach (var text in XDocument.Load(file).Descendants("Text"))
            {
                if ((string?)text.Attribute("id") is { } id && ((string?)text.Attribute(language) ?? (string?)text.Attribute("en")) is { } words)
                    texts[id] = words;
            }
        }
        LocalizedText.Source = texts.GetValueOrDefault;
    }
}
