using System.Globalization;

/// <summary>The texts of the game in all its languages.</summary>
[ChartEntry("Text", typeof(LocalizationDefComponent), "LocalizationTemplate")]
public class LocalizationChartData : ChartDataObject<LocalizationDef, LocalizationChartData>
{
    private const string NoText = "-1";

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

    /// <summary>Lets the engine's labels find their texts by def id.</summary>
    [AtStart(StartMoment.Earliest)]
    private static void ServeLabels() => LocalizedText.Source = static id => BaseDef.GetDefComponent<LocalizationDefComponent>(id)?.LocalizedString;

    /// <summary>The text of a def in the player's language; "-1" if there is none.</summary>
    public static string GetString(string inDefID) => Get(inDefID, NoText);

    public static string Get(string inDefID, string inDefault = NoText) =>
        BaseDef.GetDefComponent<LocalizationDefComponent>(inDefID)?.LocalizedString ?? inDefault;

    /// <summary>The text of a def, with values in place of {0}, {1} and so on.</summary>
    public static string Format(string inDefID, params object[] parameters) =>
        string.Format(GetString(inDefID),
            [.. parameters.Select(static value => value is int or long ? NumberText.Write(Convert.ToInt64(value)) : value)]);

    public static Language GetCurrentSystemLanguage() =>
        CoreGlobalSettingsManager.coreInstance.Exists() ? CoreGlobalSettingsManager.coreInstance.language : Language.English;

    /// <summary>How the player's language writes days and numbers.</summary>
    public static CultureInfo CurrentCulture => CultureInfo.GetCultureInfo(GetCurrentLanguageAbbreviation());

    public static string GetCurrentLanguageAbbreviation() => GetLanguageAbbreviation(GetCurrentSystemLanguage());

    public static string GetLanguageAbbreviation(Language language) => systemLanguageToAbbreviationMap.GetValueOrDefault(language, "en");

    public static Language GetSystemLanguageByAbbreviation(string abbreviation) =>
        abbrevationToSystemLanguageMap.GetValueOrDefault(abbreviation, Language.English);
}

/// <summary>Texts for the start of the program, such as errors of the connection.</summary>
[ChartEntry("Text", typeof(LocalizationDefComponent), "LocalizationTemplate")]
public class SystemLocalizationChartData : ChartDataObject<LocalizationDef, SystemLocalizationChartData>
{
    public static string GetString(string inDefID) => LocalizationChartData.GetString(inDefID);

    [NotYetUsed("Use LocalizationChartData.")]
    public static string Get(string inDefID, string inDefault = "-1") => GetString(inDefID);

    [NotYetUsed("Use LocalizationChartData.")]
    public static string Format(string inDefID, params object[] parameters) => LocalizationChartData.Format(inDefID, parameters);
}
