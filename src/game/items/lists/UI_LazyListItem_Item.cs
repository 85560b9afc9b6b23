/// <summary>Base of rows for items. Shows the icon, the name, the rarity and the quantity.</summary>
public abstract class UI_LazyListItem_Item : UI_LazyListItem<Item>
{
    private const int LargestShownCount = 99;
    private const float FadeSeconds = 0.25f;

    /// <summary>Fades in when the row appears.</summary>
    [Authored] private AlphaGroup? _canvasGroup;
    [Authored] private UI_ItemImage _itemImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private SceneObject? _memberGroup;
    [Authored] private UI_RarityBadge? _rarityBadge;
    [Authored] private SceneObject? _ownedCountBadge;
    [Authored] private KxTextLabel? _ownedCount;

    /// <summary>A mark for items that the player has not looked at yet.</summary>
    [Authored] private SceneObject? _unreadGroup;

    /// <summary>A mark for items that the player got before the game was released.</summary>
    [Authored] private SceneObject? _betaGroup;

    protected override void OnEnable()
    {
        if (!_canvasGroup.Exists())
            return;
        Tweens.Kill(_canvasGroup);
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    public override void Setup(Action<UI_LazyListItem<Item>> inOnClicked, Item inData, UI_LazyItemList<Item> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _nameText.Text = inData.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? inData.Def?.defName ?? "";
        _itemImage.Setup(inData);
        _memberGroup.OrNull()?.SetActive(inData.HasDefComponent<MemberItemDefComponent>());
        _rarityBadge.OrNull()?.Setup(inData.Def);
        bool canHaveMark = inData.ItemType is ItemType.Clothing or ItemType.Furniture;
        _betaGroup.OrNull()?.SetActive(canHaveMark && inData.timeCreated < CoreDateUtils.BetaDateTime);
        RefreshQuantity();
        RefreshUnread();
    }

    public override void Refresh()
    {
        base.Refresh();
        RefreshQuantity();
        RefreshUnread();
    }

    private void RefreshUnread() =>
        _unreadGroup.OrNull()?.SetActive(Data is not null && InventoryHelperManager.instance.OrNull()?.ItemIsUnread(Data) == true);

    /// <summary>How many pieces the player has. Null for items without a quantity.</summary>
    protected virtual int? OwnedCount => Data?.GetComponent<QuantityItemComponent>()?.value;

    public void RefreshQuantity()
    {
        int? count = OwnedCount;
        _ownedCountBadge.OrNull()?.SetActive(count is not null);
        if (_ownedCount.Exists())
            _ownedCount.Text = count > LargestShownCount ? $"{LargestShownCount}+" : $"{count}";
    }
}
