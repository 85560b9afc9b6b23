/// <summary>The price of the chosen thing, and how many of it the player wants.</summary>
public class UI_LazyListItemDetailPanel_CraftableItem_Shop : UI_LazyListItemDetailPanel_Price<BaseDef>
{
    [Authored] private KxTextLabel _craftBtnText;

    /// <summary>Shows how many likes the player gets for an order. Hidden for things that the player buys.</summary>
    [Authored] private KxTextLabel _paysText;

    private bool _isWaiting;
    private bool _wasSelected;

    /// <summary>Whether the shop still has to answer the last purchase. Until then, a second click buys nothing.</summary>
    public bool IsWaiting
    {
        get => _isWaiting;
        set
        {
            // Players who use keys often buy several things in a row, but a button that is off can't stay selected.
            if (value && !_isWaiting)
                _wasSelected = ReferenceEquals(Focus.Selected, _craftBtn.SceneObject);
            _isWaiting = value;
            RefreshCraftButton();
            if (!value && _wasSelected && _craftBtn.Interactable)
                GetInParents<UI_Panel>().OrNull()?.SelectAgain(_craftBtn.SceneObject);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<InventoryListResponse>(_ => RefreshCosts());
        this.Listen<InventoryListRemovedResponse>(_ => RefreshCosts());
    }

    protected override BaseDef DefOf(BaseDef data) => data;

    public override void Setup(BaseDef? inData)
    {
        base.Setup(inData);
        if (Data is { } thing)
        {
            var price = thing.GetComponent<PurchaseableDefComponent>();
            int likes = price?.PaidLikes ?? 0;
            _paysText.SceneObject.SetActive(likes > 0);
            _paysText.Text = LocalizationChartData.Format(LocalizationDefDefines.SHOP_PAYS, likes);
            _quantityGroup.SetActive(likes == 0 && price?.IsUnique != true);
            _craftBtnText.Text = LocalizationChartData.GetString(likes > 0 ? LocalizationDefDefines.SHOP_HANDOVER
                : price?.CostsOnlyMoney == true ? LocalizationDefDefines.SHOP_BUY : LocalizationDefDefines.SHOP_MAKE);
        }
        RefreshCraftButton();
    }

    protected override void RefreshCosts()
    {
        base.RefreshCosts();
        RefreshCraftButton();
    }

    public void RefreshCraftButton() =>
        _craftBtn.Interactable = !_isWaiting && Data is not null && _requirementItems.TrueForAll(row => row.HasRequirement);
}
