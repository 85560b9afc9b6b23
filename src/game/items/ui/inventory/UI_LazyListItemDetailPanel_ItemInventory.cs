/// <summary>What is said of the selected item, and what can be done with it.</summary>
public class UI_LazyListItemDetailPanel_ItemInventory : UI_LazyListItemDetailPanel<Item>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private UI_RarityBadge _rarityBadge;

    /// <summary>On while others see that the player would give the item away.</summary>
    [Authored] private TamselButton _tradeBtn;

    private Item? _item;

    /// <summary>
    /// Null when nothing is selected and also when the item can't be traded; Refresh hides the
    /// button in both cases.
    /// </summary>
    private TradableItemComponent? Tradable => _item?.GetComponent<TradableItemComponent>();

    protected override void OnCreate()
    {
        _canvasGroup.Alpha = 0;
        CoreMessageManager.AddListener<InventoryListResponse>(OnInventoryUpdated);
        CoreMessageManager.AddListener<ItemAddedOrRemovedFromTradeList>(OnItemAddedOrRemovedFromTradeList);
    }

    protected override void OnDestroy()
    {
        CoreMessageManager.RemoveListener<InventoryListResponse>(OnInventoryUpdated);
        CoreMessageManager.RemoveListener<ItemAddedOrRemovedFromTradeList>(OnItemAddedOrRemovedFromTradeList);
    }

    /// <summary>
    /// Null means that nothing is selected. The panel then fades out, and the method returns before
    /// the texts are set, so the last item stays readable during the fade.
    /// </summary>
    public override void Setup(UI_LazyListItem<Item>? inDataSrc)
    {
        _item = inDataSrc.OrNull()?.Data;
        _canvasGroup.BlocksPointer = _item is not null;
        // Stops a fade that still runs, so that quick changes of the selection don't leave two
        // tweens working on the same alpha.
        Tweens.Kill(_canvasGroup);
        _canvasGroup.TweenAlpha(_item is null ? 0 : 1, FadeSeconds);
        if (_item is null)
            return;
        _nameText.Text = _item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? _item.Def?.defName ?? "";
        _descriptionText.Text = _item.GetDefComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
        _rarityBadge.Setup(_item.Def);
        Refresh();
    }

    public override void Refresh()
    {
        _tradeBtn.SceneObject.SetActive(Tradable is not null);
        // Without notifying, or showing the state would call ToggleBtnClicked_TradeList.
        _tradeBtn.SetIsOnNoNotify(Tradable?.isInTradeList == true);
    }

    // --- Trade list ---------------------------------------------------------------------------------------------

    [Callable]
    public void ToggleBtnClicked_TradeList(bool isOn)
    {
        // Sends a request only if the wish differs from the known state. The state isn't changed
        // here; Refresh reads it again when a trade list or inventory message arrives.
        if (Tradable is { } tradable && tradable.isInTradeList != isOn)
            TradeXtHandler.TradeListUpdateRequest(tradable.item.Id, isOn);
    }

    private void OnItemAddedOrRemovedFromTradeList(ItemAddedOrRemovedFromTradeList message)
    {
        if (message.TradeableItemComponent == Tradable)
            Refresh();
    }

    private void OnInventoryUpdated(InventoryListResponse message)
    {
        // Compared by id, so updates that don't concern the shown item change nothing here.
        if (_item is not null && message.Items.Exists(sent => sent.Id == _item.Id))
            Refresh();
    }
}
