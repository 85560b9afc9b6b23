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

    public void Setup(BaseDef inItemDef, int inQuantity)
    {
        _nameText.Text = inItemDef.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
        _amountText.Text = "+ " + NumberText.Write(inQuantity);
        // These two ids alone count as currency. Their rows show a picture and a white name,
        // whatever rarity the item has.
        bool isCurrency = inItemDef.defID is CraftableItemDefDefines.CURRENCY_LIKE or CraftableItemDefDefines.CURRENCY_STARFRAGMENT;
        _currencyImageGroup.SetActive(isCurrency);
        if (isCurrency)
        {
            _nameText.Color = Color.White;
            _currencyItemImage.Setup(inItemDef);
        }
        else if (RarityColors.Find(inItemDef.GetComponent<RarityDefComponent>()?.rarity ?? Rarity.Common,
            _commonColorDefId, _uncommonColorDefId, _rareColorDefId, _epicColorDefId) is { } color)
        {
            // An item without a rarity component is looked up as Common. If the lookup gives null,
            // this step is skipped and the label keeps the colour that it already had.
            _nameText.Color = color;
        }
    }
}
