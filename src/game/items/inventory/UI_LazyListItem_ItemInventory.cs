/// <summary>A row for one of the player's items.</summary>
public class UI_LazyListItem_ItemInventory : UI_LazyListItem_Item
{
    [Authored] private SceneObject _equippedIcon;

    /// <summary>The look that the player is changing in the inventory window. In other windows, the one that they wear.</summary>
    private ActorInfo? _actorInfo;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<InventoryItemChangedEvent>(OnItemChanged);
    }

    protected override void OnDestroy()
    {
        _actorInfo?.OnClothingEquip -= OnClothingItemEquip;
    }

    public override void Setup(Action<UI_LazyListItem<Item>> inOnClicked, Item inData, UI_LazyItemList<Item> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        // Setup can run again for another item. Without leaving the earlier look first, the row
        // would still react to it, or hear twice from the same one.
        _actorInfo?.OnClothingEquip -= OnClothingItemEquip;
        // Other items have no look, so their icon stays hidden.
        _actorInfo = inData.ItemType == ItemType.Clothing ? UI_Window_Inventory.Draft ?? UserManager.Me?.ActiveAvatarAppearance : null;
        _actorInfo?.OnClothingEquip += OnClothingItemEquip;
        SetupEquipped(_actorInfo?.ClothingItemIsEquipped(inData) == true);
    }

    public void SetupEquipped(bool inIsEquipped) => _equippedIcon.SetActive(inIsEquipped);

    /// <summary>
    /// Compares ids, because the look reports changes to any of its clothing.
    /// </summary>
    private void OnClothingItemEquip(ActorInfoClothingItem worn, bool isEquipped)
    {
        if (worn.itemInvID == Data?.Id)
            SetupEquipped(isEquipped);
    }

    /// <summary>
    /// The event carries the inventory's own object, which was updated in place. A row that shows
    /// this object therefore only has to redraw.
    /// </summary>
    private void OnItemChanged(InventoryItemChangedEvent changed)
    {
        if (changed.Item == Data)
            Refresh();
    }
}
