[ChartTemplate("Localization", "", "Localization")]
public class LocalizationTemplate : ChartTemplateBase
{
    public LocalizationDefComponent? localizationDefComponent;
    public OldLocalizationDefComponent? oldLocalizationDefComponent;
    private string _enText = "";

    /// <summary>The English text of the new def.</summary>
    public string EnText
    {
        get => _enText;
        set => _enText = value;
    }

    public override void OnCreated(PropertyEditor.DefEntry entry)
    {
        if (_enText.Length > 0)
            entry.GetComponent<LocalizationDefComponent>()?.en = _enText;
        _enText = "";
    }
}

[ChartTemplate("Localization Test", "", "Localization")]
public class LocalizationTestTemplate : ChartTemplateBase
{
    public LocalizationDefComponent? LocalizationDefComponent;
}
