/// <summary>A text of the game in all its languages.</summary>
public class LocalizationDef : BaseDef
{
    /// <summary>The text in the player's language. Null for a definition without texts.</summary>
    public string? localizedString => GetComponent<LocalizationDefComponent>()?.LocalizedString;
}

/// <summary>A text in each language. A missing translation shows as an empty text.</summary>
[ChartComponent("Localization")]
public class LocalizationDefComponent : DefComponent
{
    [ChartBool(CSVSetOnExport = false, CSVTrueRequiredToExport = true)] public bool needsTranslation = true;
    [ChartMultiLineString(Label = "English", CSVExportHeader = "en", CSVImportHeader = "en")] public string en = "";
    [ChartMultiLineString(Label = "French", CSVExportHeader = "fr", CSVImportHeader = "fr")] public string fr = "";
    [ChartMultiLineString(Label = "German", CSVExportHeader = "de", CSVImportHeader = "de")] public string de = "";
    [ChartMultiLineString(Label = "Spanish", CSVExportHeader = "es", CSVImportHeader = "es")] public string es = "";
    [ChartMultiLineString(Label = "Portugese", CSVExportHeader = "pt", CSVImportHeader = "pt")] public string pt = "";

    public string LocalizedString => GetLocalizedStringWithLanguage(LocalizationChartData.GetCurrentSystemLanguage());

    public string GetLocalizedStringWithLanguage(Language language) => language switch
    {
        Language.French => fr,
        Language.German => de,
        Language.Spanish => es,
        Language.Portuguese => pt,
        _ => en,
    };

    [ChartSearch("Needs Translation")]
    public static bool NeedsTranslationSearch(DefComponent inDefComponent, string inSearch) =>
        ((LocalizationDefComponent)inDefComponent).needsTranslation;
}
