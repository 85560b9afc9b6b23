/// <summary>The languages that the game's texts are written in. Players with any other language read English.</summary>
public static class TextLanguages
{
    private const string English = "en";

    /// <summary>Each language with its short name, as texts, letters and addresses use it.</summary>
    public static readonly IReadOnlyDictionary<LanguageId, string> Codes = new Dictionary<LanguageId, string>
    {
        [LanguageId.English] = English,
        [LanguageId.French] = "fr",
        [LanguageId.German] = "de",
        [LanguageId.Spanish] = "es",
        [LanguageId.Portuguese] = "pt",
    };

    public static string CodeOf(LanguageId language) => Codes.GetValueOrDefault(language, English);
}
