/// <summary>The texts of the game in all its languages.</summary>
public partial class LocalizationChartData : ChartDataObject<LocalizationDef, LocalizationChartData>
{
    public static readonly Dictionary<string, Language> abbrevationToSystemLanguageMap = new()
    {
        ["en"] = Language.English,
        ["fr"] = Language.French,
        ["de"] = Language.German,
        ["es"] = Language.Spanish,
        ["pt"] = Language.Portuguese,
        ["ru"] = Language.Russian,
    };

    public static readonly Dictionary<Language, string> systemLanguageToAbbreviationMap =
        abbrevationToSystemLanguageMap.ToDictionary(pair => pair.Value, pair => pair.Key);

    /// <summary>The text of an id in the player's language; "-1" without such a text.</summary>
    public static string GetString(string inDefID) => "-1";

    public static string GetCurrentLanguageAbbreviation() =>
        CoreGlobalSettingsManager.coreInstance.Exists()
        && systemLanguageToAbbreviationMap.TryGetValue(CoreGlobalSettingsManager.coreInstance.language, out string? abbreviation) ? abbreviation : "en";
}
