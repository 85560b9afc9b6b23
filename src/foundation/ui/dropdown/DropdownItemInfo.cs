/// <summary>A value in a dropdown list.</summary>
[Authored]
public class DropdownItemInfo
{
    /// <summary>Shown if there is no translated text.</summary>
    [Authored] private string _text = "";
    [ChartDef("Localization")] public string localizationDefId = "";
    public Sprite? sprite;

    public DropdownItemInfo() { }

    public DropdownItemInfo(string inText) => _text = inText;

    public string Text => localizationDefId.Length > 0 ? LocalizationChartData.Get(localizationDefId, _text) : _text;
}
