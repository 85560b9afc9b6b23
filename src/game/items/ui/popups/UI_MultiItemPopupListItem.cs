/// <summary>A row for one of several items that the player has got.</summary>
public class UI_MultiItemPopupListItem : BehaviourBase
{
    [Authored] private KxTextLabel _nameText;
    [Authored, ChartDef("Color")] private string _commonColorDefId = "";
    [Authored, ChartDef("Color")] private string _uncommonColorDefId = "";
    [Authored, ChartDef("Color")] private string _rareColorDefId = "";
    [Authored, ChartDef("Color")] private string _epicColorDefId = "";
    [Authored] private KxTextLabel _amountText;
    [Authored] private SceneObject _currencyImageGroup;
    [Authored] private UI_ItemImage _currencyItemImage;

    /// <summary>
    /// Fills the row for one item and may be called again for another. The image group is switched
    /// on or off each time, so a row that showed a currency doesn't keep its image.
    /// </summary>
    public void Setup(BaseDef inItemDef, int inQuantity)
    {
        _nameText.Text = inItemDef.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
        _amountText.Text = $"+ {inQuantity}";
        bool isCurrency = inItemDef.defID is CraftableItemDefDefines.CURRENCY_LIKE or CraftableItemDefDefines.CURRENCY_STARFRAGMENT;
        _currencyImageGroup.SetActive(isCurrency);
        // Currencies skip the rarity colours. Other items without a RarityDefComponent count as
        // Common, so they get the colour of _commonColorDefId, or white if the chart has no such
        // definition.
        if (isCurrency)
        {
            _nameText.Color = Color.White;
            _currencyItemImage.Setup(inItemDef);
        }
        else if (ColorOf(inItemDef.GetComponent<RarityDefComponent>()?.rarity ?? Rarity.Common) is { } color)
            _nameText.Color = color;
    }

    /// <summary>
    /// Null stands for a rarity without a colour of its own. Setup then leaves the label's colour
    /// as it is.
    /// </summary>
    private Color? ColorOf(Rarity rarity) => rarity switch
    {
        Rarity.Common => Find(_commonColorDefId, new Color(1, 1, 1)),
        Rarity.Uncommon => Find(_uncommonColorDefId, new Color(0, 1, 1)),
        Rarity.Rare => Find(_rareColorDefId, new Color(1, 0, 1)),
        Rarity.Epic => Find(_epicColorDefId, new Color(1, 1, 0)),
        _ => null,
    };

    /// <summary>
    /// The second colour is used when the chart has no definition with this ID.
    /// </summary>
    private static Color Find(string defId, Color otherwise) => ColorChartData.GetDefWithDefID(defId)?.primaryColor ?? otherwise;
}
