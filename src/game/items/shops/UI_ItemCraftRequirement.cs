/// <summary>
/// A row for one item in a price. Shows how many of the item the player has and needs. In the take-apart machine, the row shows how many
/// the player gets back instead.
/// </summary>
public class UI_ItemCraftRequirement : BehaviourBase
{
    /// <summary>If true, the row shows how many of the item the player gets back.</summary>
    [Authored] private bool _uncraftingMode;

    /// <summary>If true, the row also shows how many likes the player has, as it does for items.</summary>
    [Authored] private bool _showsOwnedLikes;
    [Authored] private KxTextLabel _nameText;
    [Authored, ChartDef("Color")] private string _commonColorDefId = "";
    [Authored, ChartDef("Color")] private string _uncommonColorDefId = "";
    [Authored, ChartDef("Color")] private string _rareColorDefId = "";
    [Authored, ChartDef("Color")] private string _epicColorDefId = "";
    [Authored] private KxTextLabel _amountText;
    [Authored] private SceneObject _currencyImageGroup;
    [Authored, ChartDef("Color")] private string _notEnoughColorDefId = "";

    /// <summary>The picture of an item that isn't the currency.</summary>
    [Authored] private UI_ItemImage? _itemImage;

    // Marks for players who can't tell the colours of the amount apart.
    [Authored] private SceneObject? _enoughMark;
    [Authored] private SceneObject? _missingMark;

    private PurchaseableDefComponent.CostEntry? _requirement;
    private BaseDef? _itemDef;
    private int _quantity = 1;

    /// <summary>Whether the player has enough of the item.</summary>
    public bool HasRequirement { get; private set; }

    private bool IsLikes => _requirement?.itemDefID == CraftableItemDefDefines.CURRENCY_LIKE;

    /// <param name="inItemRequirement">The item, and how many of it a single thing costs.</param>
    /// <param name="inQuantity">How many things the player wants.</param>
    public void Setup(PurchaseableDefComponent.CostEntry inItemRequirement, int inQuantity)
    {
        if (UserManager.Me is null)
        {
            Dbg.LogError("UI_CraftableItemRequirement cannot function without user inventory data!", this);
            return;
        }
        _requirement = inItemRequirement;
        _itemDef = CraftableItemChartData.GetDefWithDefID(inItemRequirement.itemDefID);
        _currencyImageGroup.SetActive(IsLikes);
        _itemImage.OrNull()?.SceneObject.SetActive(!IsLikes);
        if (!IsLikes)
            _itemImage.OrNull()?.Setup(_itemDef);
        Refresh(inQuantity);
    }

    /// <summary>Updates the row after the player's items or the wanted quantity have changed.</summary>
    public void Refresh(int inQuantity)
    {
        _quantity = inQuantity;
        if (_requirement is null || _itemDef is null || UserManager.Me is not { } me)
            return;
        int amount = _quantity * (_uncraftingMode ? _requirement.RecycleCount : _requirement.count);
        if (IsLikes)
        {
            _nameText.Color = Color.White;
            _nameText.Text = LocalizationChartData.GetString(LocalizationDefDefines.CURRENCY_LIKES);
            _amountText.Text = (_uncraftingMode ? "+ " : _showsOwnedLikes ? $"{NumberText.Write(me.Likes)}/" : "") + NumberText.Write(amount);
            HasRequirement = me.Likes >= amount;
        }
        else
        {
            int owned = me.Inventory.GetItemByDefId(_requirement.itemDefID)?.GetComponent<QuantityItemComponent>()?.value ?? 0;
            ShowName(_itemDef);
            _amountText.Text = _uncraftingMode ? $"+ {NumberText.Write(amount)}" : $"{NumberText.Write(owned)}/{NumberText.Write(amount)}";
            HasRequirement = _uncraftingMode || owned >= amount;
        }
        bool isShort = !HasRequirement && !_uncraftingMode;
        _amountText.Color = isShort ? RarityColors.Find(_notEnoughColorDefId, Color.Red) : Color.White;
        _missingMark.OrNull()?.SetActive(isShort);
        _enoughMark.OrNull()?.SetActive(!isShort && !_uncraftingMode);
    }

    private void ShowName(BaseDef item)
    {
        _nameText.Text = item.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        if (item.GetComponent<RarityDefComponent>() is { } rarity
            && RarityColors.Find(rarity.rarity, _commonColorDefId, _uncommonColorDefId, _rareColorDefId, _epicColorDefId) is { } color)
        {
            _nameText.Color = color;
        }
    }
}
