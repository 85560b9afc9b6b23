/// <summary>
/// Collects the English text for a new localization def and offers existing defs that begin with
/// it. The field from OnCreateGUI writes to _enText, GetSuggestions compares that text with the
/// chart, and OnCreated passes it to TakeEnglish, which stores and clears it. The text lives in the
/// template instance, so one instance must serve all these steps. The test template shares
/// TakeEnglish but offers no suggestions.
/// </summary>
[ChartTemplate("Localization", "", "Localization")]
public class LocalizationTemplate : ChartTemplateBase
{
    private const string TextChart = "Localization";
    private const int MostSuggestions = 11;

    public LocalizationDefComponent? localizationDefComponent;
    public OldLocalizationDefComponent? oldLocalizationDefComponent;
    /// <summary>
    /// BuildFormat lists this private field too, so renaming it changes LocalFormatHash.
    /// </summary>
    private string _enText = "";

    /// <summary>The English text of the new def.</summary>
    public string EnText
    {
        get => _enText;
        set => _enText = value;
    }

    public override IEnumerable<CreationField> OnCreateGUI() => [new("English", text => _enText = text)];

    /// <summary>The first texts that begin like the new one.</summary>
    public override List<(string Value, string Display)>? GetSuggestions()
    {
        if (PropertyEditor.CurrentProject?.GetChart(TextChart) is not { } chart)
        {
            PropertyEditor.LogError("chart error - missing Localization chart?!");
            return null;
        }
        // Upper and lower case count: "Hel" finds "Hello" but not "hello". An entry without the
        // component counts as an empty text, and no match gives an empty list.
        return [.. chart.defEntries.Select(static entry => (Entry: entry, Text: entry.GetComponent<LocalizationDefComponent>()?.en ?? ""))
            .Where(known => known.Text.StartsWith(_enText, StringComparison.Ordinal)).Take(MostSuggestions)
            .Select(static known => (known.Entry.defID, $"{known.Text} [{known.Entry.DefName}]"))];
    }

    public override void OnCreated(PropertyEditor.DefEntry entry) => TakeEnglish(entry, ref _enText);

    /// <summary>Gives a new def the text that was typed for it. A copy keeps its text if there is none.</summary>
    internal static void TakeEnglish(PropertyEditor.DefEntry entry, ref string text)
    {
        if (text.Length > 0)
            entry.GetComponent<LocalizationDefComponent>()?.en = text;
        // Clears the caller's field through the reference, or the next def would get this text
        // again.
        text = "";
    }
}

[ChartTemplate("Localization Test", "", "Localization")]
public class LocalizationTestTemplate : ChartTemplateBase
{
    public LocalizationDefComponent? LocalizationDefComponent;
    private string _enText = "";

    public override IEnumerable<CreationField> OnCreateGUI() => [new("English", text => _enText = text)];

    public override void OnCreated(PropertyEditor.DefEntry entry) => LocalizationTemplate.TakeEnglish(entry, ref _enText);
}
