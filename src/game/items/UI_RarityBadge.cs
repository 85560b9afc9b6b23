/// <summary>Shows the rarity of an item. Common items have no badge.</summary>
public class UI_RarityBadge : BehaviourBase
{
    private const string NoText = "???";

    [Authored] private SceneObject _contentGroup;
    [Authored] private Graphic _bg;
    [Authored] private KxTextLabel _text;
    [Authored, ChartDef("Color")] private string _uncommonColorDefId = "";
    [Authored, ChartDef("Localization")] private string _uncommonLocalizationDefId = "";
    [Authored, ChartDef("Color")] private string _rareColorDefId = "";
    [Authored, ChartDef("Localization")] private string _rareLocalizationDefId = "";
    [Authored, ChartDef("Color")] private string _epicColorDefId = "";
    [Authored, ChartDef("Localization")] private string _epicLocalizationDefId = "";

    /// <summary>Shows the rarity of a definition. The badge is hidden if it has none.</summary>
    public void Setup(BaseDef? def)
    {
        var rarity = def?.GetComponent<RarityDefComponent>();
        // Without a rarity the whole object is switched off, whereas a common rarity keeps it
        // active and hides only the content group. Calling Setup with a definition that has a
        // rarity switches the object on again.
        SceneObject.SetActive(rarity is not null);
        if (rarity is not null)
            Setup(rarity.rarity);
    }

    public void Setup(Rarity inRarity)
    {
        // A rarity without a case here changes nothing, so the badge keeps what it showed before.
        switch (inRarity)
        {
            case Rarity.Common: _contentGroup.SetActive(false); break;
            case Rarity.Uncommon: Show(_uncommonLocalizationDefId, _uncommonColorDefId, new Color(0, 1, 1)); break;
            case Rarity.Rare: Show(_rareLocalizationDefId, _rareColorDefId, new Color(1, 0, 1)); break;
            case Rarity.Epic: Show(_epicLocalizationDefId, _epicColorDefId, new Color(1, 1, 0)); break;
        }
    }

    private void Show(string textId, string colorId, Color otherwise)
    {
        // Needed when a badge is used again: an earlier common item may have hidden the group.
        _contentGroup.SetActive(true);
        _text.Text = LocalizationChartData.GetDefWithDefID(textId)?.localizedString ?? NoText;
        // The colour passed in counts only if the chart has no definition for colorId, just as
        // NoText stands in for a missing text.
        _bg.Color = RarityColors.Find(colorId, otherwise);
    }
}
