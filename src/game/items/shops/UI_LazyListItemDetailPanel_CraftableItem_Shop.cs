using System.Globalization;

/// <summary>The price of the chosen thing, and how many of it the player wants.</summary>
public class UI_LazyListItemDetailPanel_CraftableItem_Shop : UI_LazyListItemDetailPanel<BaseDef>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;
    [Authored] private UI_RarityBadge _rarityBadge;
    [Authored] private UI_ItemCraftRequirement _requirementTemplate;
    [Authored] private Transform _requirementParent;
    [Authored] private InputField _quantityInputField;
    [Authored] private KxButton _craftBtn;
    [Authored] private KxTextLabel _craftBtnText;

    /// <summary>What an order pays. Orders are filled one at a time.</summary>
    [Authored] private KxTextLabel _paysText;
    [Authored] private SceneObject _quantityGroup;

    private readonly List<UI_ItemCraftRequirement> _requirementItems = [];
    private int _chosenQuantity = 1;
    private bool _isWaiting;

    public int ChosenQuantity
    {
        get => _chosenQuantity;
        set
        {
            int quantity = Math.Clamp(value, 1, ShopLimits.MaxQuantity);
            _quantityInputField.SetSilently(quantity.ToString(CultureInfo.InvariantCulture));
            if (quantity == _chosenQuantity)
                return;
            _chosenQuantity = quantity;
            RefreshCosts();
        }
    }

    /// <summary>Whether the shop still has to answer the last purchase. Until then, a second click buys nothing.</summary>
    public bool IsWaiting
    {
        get => _isWaiting;
        set
        {
            _isWaiting = value;
            RefreshCraftButton();
        }
    }

    protected override void OnCreate()
    {
        this.Listen<InventoryListResponse>(_ => RefreshCosts());
        this.Listen<InventoryListRemovedResponse>(_ => RefreshCosts());
    }

    public override void Setup(UI_LazyListItem<BaseDef>? inDataSrc)
    {
        base.Setup(inDataSrc);
        var thing = inDataSrc.OrNull()?.Data;
        _canvasGroup.BlocksPointer = thing is not null;
        Tweens.Kill(_canvasGroup);
        _canvasGroup.TweenAlpha(thing is null ? 0 : 1, FadeSeconds);
        if (thing is null)
        {
            RefreshCraftButton();
            return;
        }
        _nameText.Text = thing.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "Name Missing";
        _rarityBadge.Setup(thing);
        var price = thing.GetComponent<PurchaseableDefComponent>();
        int likes = price?.PaidLikes ?? 0;
        _paysText.SceneObject.SetActive(likes > 0);
        _paysText.Text = LocalizationChartData.Format(LocalizationDefDefines.SHOP_PAYS, likes);
        _quantityGroup.SetActive(likes == 0);
        _craftBtnText.Text = LocalizationChartData.GetString(likes > 0 ? LocalizationDefDefines.SHOP_HANDOVER : LocalizationDefDefines.SHOP_MAKE);
        _chosenQuantity = 1;
        _quantityInputField.SetSilently("1");
        SpawnRequirementItems(price);
        RefreshCraftButton();
    }

    private void SpawnRequirementItems(PurchaseableDefComponent? price)
    {
        foreach (var row in _requirementItems)
            row.SceneObject.Destroy();
        _requirementItems.Clear();
        foreach (var cost in price?.Cost ?? [])
        {
            var row = _requirementTemplate.SceneObject.Copy(_requirementParent.SceneObject).Get<UI_ItemCraftRequirement>()!;
            row.Setup(cost, _chosenQuantity);
            row.SceneObject.SetActive(true);
            _requirementItems.Add(row);
        }
    }

    private void RefreshCosts()
    {
        foreach (var row in _requirementItems)
            row.Refresh(_chosenQuantity);
        RefreshCraftButton();
    }

    public void RefreshCraftButton() =>
        _craftBtn.Interactable = !_isWaiting && _dataSrc.Exists() && _requirementItems.TrueForAll(row => row.HasRequirement);

    // Beyond the most, the number begins at one again.

    [Callable]
    public void BtnClicked_IncreaseChosenQuantity() => ChosenQuantity = _chosenQuantity == ShopLimits.MaxQuantity ? 1 : _chosenQuantity + 1;

    [Callable]
    public void BtnClicked_DecreaseChosenQuantity() => ChosenQuantity = _chosenQuantity == 1 ? ShopLimits.MaxQuantity : _chosenQuantity - 1;

    [Callable]
    public void InputEnded_ChosenQuantity(string text) =>
        ChosenQuantity = int.TryParse(text, CultureInfo.InvariantCulture, out int quantity) ? quantity : _chosenQuantity;
}
