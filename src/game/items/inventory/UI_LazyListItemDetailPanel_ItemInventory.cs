/// <summary>Describes the selected item, and offers what the player can do with it.</summary>
public class UI_LazyListItemDetailPanel_ItemInventory : UI_LazyListItemDetailPanel<Item>
{
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private UI_RarityBadge _rarityBadge;

    /// <summary>Buttons for clothing. Only one of them is visible.</summary>
    [Authored] private SceneObject _putOnBtn;
    [Authored] private SceneObject _takeOffBtn;

    /// <summary>The button for items that can be dyed.</summary>
    [Authored] private SceneObject _dyeBtn;

    /// <summary>Shows where an ingredient is found.</summary>
    [Authored] private SceneObject _harvestPointGroup;
    [Authored] private UI_ItemImage _harvestPointImage;

    /// <summary>A switch that shows other players that the owner would trade the item.</summary>
    [Authored] private TamselButton _tradeBtn;

    /// <summary>
    /// The draft whose changes the panel follows. It is null unless wearable clothing is selected
    /// and a draft exists. Set it only through ObserveLook, which keeps the event subscription in
    /// step.
    /// </summary>
    private ActorInfo? _actorInfo;
    /// <summary>
    /// The state last shown by the buttons. It decides whether a click puts the item on or takes it
    /// off.
    /// </summary>
    private bool _isEquipped;

    /// <summary>
    /// Looked up anew at each use, so it follows the selection. Null if nothing is selected or the
    /// item has no such component.
    /// </summary>
    private TradableItemComponent? Tradable => Data?.GetComponent<TradableItemComponent>();

    protected override void OnCreate()
    {
        _canvasGroup.Alpha = 0;
        this.Listen<InventoryListResponse>(OnInventoryUpdated);
        this.Listen<ItemAddedOrRemovedFromTradeList>(OnItemAddedOrRemovedFromTradeList);
    }

    /// <summary>
    /// Ends the subscription, because the draft could otherwise go on calling a destroyed panel.
    /// </summary>
    protected override void OnDestroy()
    {
        ObserveLook(null);
    }

    public override void Setup(Item? inData)
    {
        base.Setup(inData);
        FadeWithSelection(_canvasGroup);
        bool canBeWorn = Data is { ItemType: ItemType.Clothing } && Data.GetDefComponent<ActorClothingDefComponent>() is not null;
        // Comes before the return below, so that clearing the selection also ends the subscription
        // to the draft.
        ObserveLook(canBeWorn ? UI_Window_Inventory.Draft : null);
        if (Data is null)
            return;
        _nameText.Text = Data.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? Data.Def?.defName ?? "";
        // Each room has its own floor and walls, most of them equal. Players must know which ones they dye.
        string room = Markup.Literal(UserManager.Me?.ActiveSanctuaryLookItem?.NameOfRoomWith(Data));
        // Trim removes the line break that is left over when one part is empty: "Soft" with no
        // room gives "Soft" and not "Soft" with an empty line below.
        _descriptionText.Text = $"{Data.GetDefComponent<LocalizedDescriptionDefComponent>()?.Description}\n{room}".Trim();
        _rarityBadge.Setup(Data.Def);
        _dyeBtn.SetActive(Data.HasComponent<ColorableItemComponent>());
        ShowHarvestPoint(Data);
        Refresh();
    }

    private void ShowHarvestPoint(Item item)
    {
        // Items other than ingredients get no harvest point, which hides the group below. The same
        // happens if the point has no 2D icon.
        var point = item is { ItemType: ItemType.Ingredient, defID: { } id } ? HarvestPointChartData.GetHarvestPointWithIngredient(id) : null;
        bool hasPicture = point?.GetComponent<Icon2DDefComponent>() is not null;
        _harvestPointGroup.SetActive(hasPicture);
        if (hasPicture)
            _harvestPointImage.Setup(point!.def, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
    }

    /// <summary>
    /// Updates the trade switch only. Name, description and picture are set once per selection, in
    /// Setup.
    /// </summary>
    public override void Refresh()
    {
        _tradeBtn.SceneObject.SetActive(Tradable is { CanBeOffered: true });
        // Set without notifying, so that showing the current state isn't taken for a click by the
        // player.
        _tradeBtn.SetIsOnNoNotify(Tradable?.isInTradeList == true);
    }

    /// <summary>Listens to the look, to show whether it contains the item.</summary>
    private void ObserveLook(ActorInfo? draft)
    {
        // The handler must leave the old look before the field is replaced. Selecting another
        // garment with the same draft removes and adds it again, so it stays registered once.
        _actorInfo?.OnClothingEquip -= OnClothingItemEquip;
        _actorInfo = draft;
        _actorInfo?.OnClothingEquip += OnClothingItemEquip;
        if (Data is not null)
            SetupEquipped(draft?.ClothingItemIsEquipped(Data) == true);
    }

    public void SetupEquipped(bool inIsEquipped)
    {
        _isEquipped = inIsEquipped;
        // Without a look to change, both buttons are hidden, whatever the argument says.
        if (_actorInfo is null)
        {
            _putOnBtn.SetActive(false);
            _takeOffBtn.SetActive(false);
        }
        else if (inIsEquipped)
            ButtonPair.Swap(_putOnBtn, _takeOffBtn);
        else
            ButtonPair.Swap(_takeOffBtn, _putOnBtn);
    }

    /// <summary>
    /// The look reports all its clothing, so other garments are filtered out by id. This is also
    /// how the buttons follow a click, since BtnClicked_Equip doesn't switch them itself.
    /// </summary>
    private void OnClothingItemEquip(ActorInfoClothingItem worn, bool isEquipped)
    {
        if (worn.itemInvID == Data?.Id)
            SetupEquipped(isEquipped);
    }

    /// <summary>
    /// Puts the item on or takes it off, depending on _isEquipped. The draft gets a copy of the
    /// item and not the inventory's own object.
    /// </summary>
    [Callable]
    public void BtnClicked_Equip()
    {
        if (_actorInfo is null || Data is null)
            Dbg.LogError("Uh Oh! No actor info in inventory window!");
        else if (_isEquipped)
            _actorInfo.RemoveClothingItem(Data);
        else
            _actorInfo.AddClothingItem(ColorableItemComponent.CopyOf(Data).item);
    }

    [Callable]
    public void BtnClicked_Edit()
    {
        if (Data is null)
            return;
        CoreWindowManager.HideWindow<UI_Window_Inventory>();
        UI_Window_EditItem.OpenWindow(Data);
    }

    /// <summary>
    /// Sends a request only if the switch differs from the item's state. Turning it on for an item
    /// that is already in the trade list does nothing.
    /// </summary>
    [Callable]
    public void ToggleBtnClicked_TradeList(bool isOn)
    {
        if (Tradable is { } tradable && tradable.isInTradeList != isOn)
            TradeXtHandler.TradeListUpdateRequest(tradable.item.Id, isOn);
    }

    private void OnItemAddedOrRemovedFromTradeList(ItemAddedOrRemovedFromTradeList message)
    {
        if (message.TradeableItemComponent == Tradable)
            Refresh();
    }

    /// <summary>
    /// The sent items serve only to find out whether the selected one is among them. The new values
    /// are already in Data, because the inventory updates its items in place before this message
    /// goes out.
    /// </summary>
    private void OnInventoryUpdated(InventoryListResponse message)
    {
        if (Data is not null && message.Items.Exists(sent => sent.Id == Data.Id))
            Refresh();
    }
}
