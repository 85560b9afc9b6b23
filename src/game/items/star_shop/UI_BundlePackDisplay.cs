/// <summary>Shows a pack of the star shop: its picture, name and text, its price, and how much is in it.</summary>
public class UI_BundlePackDisplay : BehaviourBase
{
    [Authored] private UI_ItemImage _itemImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel? _descriptionText;
    [Authored] private KxTextLabel _costText;
    [Authored] private UI_RarityBadge _rarityBadge;

    /// <summary>Shows how many there are of the first thing, if the pack holds several kinds of things.</summary>
    [Authored] private SceneObject? _countGroup;
    [Authored] private KxTextLabel? _countLabel;

    /// <summary>The background of season passes, which are shown larger than other packs.</summary>
    [Authored] private SceneObject? _seasonPassBackground;

    /// <summary>If true, shows the large picture and the detailed text.</summary>
    [Authored] private bool _showsDetails;

    public void Setup(BaseDef inDef)
    {
        _nameText.Text = inDef.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        if (_descriptionText.Exists())
            _descriptionText.Text = (_showsDetails ? inDef.GetComponent<LocalizedDetailedDescriptionDefComponent>() : null)?.Description
                ?? inDef.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
        if (inDef.GetComponent<PurchaseableDefComponent>()?.Cost is [{ itemDefID: CraftableItemDefDefines.CURRENCY_STARFRAGMENT } price])
            _costText.Text = NumberText.Write(price.count);

        var things = inDef.GetComponent<BundlePackDefComponent>()?.CraftableItems ?? [];
        _countGroup.OrNull()?.SetActive(things.Count > 1);
        _countLabel.OrNull()?.Text = "x" + NumberText.Write(things.FirstOrDefault()?.count ?? 0);
        var only = things is [var entry] ? BaseDef.GetDef(entry.itemDefID) : null;
        _rarityBadge.Setup(only);
        bool isSeasonPass = only?.GetComponent<ItemDefComponent>()?.itemType == ItemType.SeasonPass;
        _seasonPassBackground.OrNull()?.SetActive(isSeasonPass);
        // Only places with this background are wide enough for a larger picture.
        ShowPicture(inDef, things, isSeasonPass && _seasonPassBackground.Exists());
    }

    private void ShowPicture(BaseDef pack, List<BundlePackDefComponent.CraftableItemsEntry> things, bool isLarge)
    {
        if (pack.GetComponent<Icon2DDefComponent>() is { imageDefID: not ("" or "-1") })
            UI_Window_AstralShop_v2.SetupImage(_itemImage, pack, _showsDetails, isLarge, false);
        else if (things.FirstOrDefault() is { } first && BaseDef.GetDef(first.itemDefID) is { } thing)
            UI_Window_AstralShop_v2.SetupImage(_itemImage, thing, _showsDetails, isLarge, true);
    }
}
