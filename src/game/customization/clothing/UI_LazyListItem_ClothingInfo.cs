/// <summary>A piece of clothing in the list. A click puts it on or takes it off.</summary>
public class UI_LazyListItem_ClothingInfo : UI_LazyListItem<ColorableItemComponent>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private UI_ItemImage _itemImage;
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;
    [Authored] private SceneObject _equippedBadge;
    [Authored] private UI_RarityBadge? _rarityBadge;
    [Authored] private SceneObject _unreadGroup;
    [Authored] private SceneObject? _memberGroup;

    /// <summary>A mark for clothes that the player got before the game was released.</summary>
    [Authored] private SceneObject? _betaGroup;
    [Authored] private TamselAudioInfo _equipAudioInfo = new();
    [Authored] private TamselAudioInfo _removeAudioInfo = new();

    /// <summary>Lets designers choose the colours of a worn piece.</summary>
    [Authored] private TamselButton? _editButton;

    private ActorInfo? _actorInfo;
    /// <summary>
    /// Null when OwnedItem finds nothing for the data. The cell then shows Data.item and has
    /// nothing to mark as read.
    /// </summary>
    private Item? _ownedItem;
    private bool _isEquipped;
    private UI_Window_CreatureCustomization? _window;

    /// <summary>
    /// Keeps the window that it found, and takes the current one again as soon as the kept one no
    /// longer exists.
    /// </summary>
    private UI_Window_CreatureCustomization? Window => _window.Exists() ? _window : _window = UI_Window_CreatureCustomization.Current;

    protected override void OnEnable()
    {
        Tweens.Kill(_canvasGroup);
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    /// <summary>
    /// A piece counts as read once its cell goes out of use, even if the player never clicked it.
    /// </summary>
    protected override void OnDisable() => _ownedItem?.MarkAsRead();

    /// <summary>
    /// Takes the handler off the look, which would otherwise go on calling a destroyed cell.
    /// </summary>
    protected override void OnDestroy() => Observe(null);

    public override void Setup(Action<UI_LazyListItem<ColorableItemComponent>> inOnClicked, ColorableItemComponent inData,
        UI_LazyItemList<ColorableItemComponent> inItemList)
    {
        var owned = UI_LazyItemList_ClothingInfo.OwnedItem(inData);
        // A cell can get new data while it is in use. The piece that it showed until now is then
        // marked as read, but a new setup with the same piece leaves its unread mark alone.
        if (_ownedItem != owned)
            _ownedItem?.MarkAsRead();
        _ownedItem = owned;
        base.Setup(inOnClicked, inData, inItemList);
        var item = owned ?? inData.item;
        SceneObject.Name = item.Def?.defName ?? "";
        _itemImage.Setup(item);
        _nameText.Text = item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? item.Def?.defName ?? "";
        // Must come before the next line, which asks the observed look whether the piece is worn.
        // Without a window there is no look, and the piece counts as not worn.
        Observe(Window.OrNull()?.InfoToDisplay);
        _isEquipped = _actorInfo?.ClothingItemIsEquipped(item) == true;
        RefreshIsEquipped();
        _rarityBadge.OrNull()?.Setup(item.Def);
        _memberGroup.OrNull()?.SetActive(item.HasDefComponent<MemberItemDefComponent>());
        RefreshUnread();
        bool canHaveMark = item.ItemType is ItemType.Clothing or ItemType.Furniture;
        _betaGroup.OrNull()?.SetActive(canHaveMark && item.timeCreated < CoreDateUtils.BetaDateTime);
    }

    private void Observe(ActorInfo? look)
    {
        // Setup runs again and again with the same look. Leaving here keeps the handler from being
        // added twice, which would play each sound twice.
        if (ReferenceEquals(_actorInfo, look))
            return;
        _actorInfo?.OnClothingEquip -= OnClothingItemEquip;
        _actorInfo = look;
        _actorInfo?.OnClothingEquip += OnClothingItemEquip;
    }

    public void RefreshIsEquipped()
    {
        _equippedBadge.SetActive(_isEquipped);
        Button.OrNull()?.SetIsOnNoNotify(_isEquipped);
        _editButton.OrNull()?.SceneObject.SetActive(_isEquipped && UI_CustomizationControl.DesignMode);
    }

    /// <summary>
    /// A piece that the player doesn't own is never shown as unread, nor is anything while there is
    /// no inventory manager.
    /// </summary>
    public void RefreshUnread() =>
        _unreadGroup.SetActive(_ownedItem is not null && InventoryHelperManager.instance.OrNull()?.ItemIsUnread(_ownedItem) == true);

    /// <summary>Does nothing: the clothes that the creature wears are marked, not the clicked ones.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }

    protected override void OnClicked()
    {
        base.OnClicked();
        // The click only asks the look for the change. _isEquipped, the badge and the sound follow
        // in OnClothingItemEquip, when the look reports it. Only putting on needs a free place.
        if (Data is null)
            Dbg.LogError("DATA IS NULL");
        else if (_isEquipped)
            _actorInfo?.RemoveClothingItem(Data.item);
        else if (UI_LazyItemList_ClothingInfo.HasPlaceFor(Data))
            _actorInfo?.AddClothingItem(Data.item);
    }

    public void OnClothingItemEquip(ActorInfoClothingItem inEntry, bool inEquipped)
    {
        // The look reports each piece that changes, so the cell picks out its own by the inventory
        // ID.
        if (Data is null || inEntry.itemInvID != Data.item.Id)
            return;
        (inEquipped ? _equipAudioInfo : _removeAudioInfo).Play(SceneObject);
        _isEquipped = inEquipped;
        RefreshIsEquipped();
        // Marked first, because RefreshUnread asks the inventory for the state.
        _ownedItem?.MarkAsRead();
        RefreshUnread();
    }

    /// <summary>
    /// Looks for the worn entry with this piece's ID. If the piece is not worn, the window's target
    /// becomes null.
    /// </summary>
    [Callable]
    public void BtnClicked_Designer_EditItem() =>
        Window.OrNull()?.DesignerEditClothingTarget = _actorInfo?.clothingItems.Find(worn => worn.itemInvID == Data?.item.Id);
}
