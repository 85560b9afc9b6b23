/// <summary>
/// The player's bag. Shows their things by kind. The selected one stands on a stage beside the lists. Clothing can be put on and off
/// there: the creature in the world changes when the window closes.
/// </summary>
public partial class UI_Window_Inventory : FullScreenWindow, IFilterable
{
    [Authored] private UI_TabGroup _categoryTabGroup;
    [Authored] private List<UI_LazyItemList_ItemInventory> _itemLists = [];
    [Authored] private UI_LazyItemList_MiscItemInventory _miscItemList;
    [Authored] private UI_LazyItemList_InventoryTradeList _tradeList;
    [Authored] private UI_LazyListItemDetailPanel_ItemInventory _detailPanel;
    [Authored] private UI_StageSubjectPositioner _stagePositioner;

    /// <summary>A copy of the player's look. Clothing is put on and off here.</summary>
    public ActorInfo? CurrentActorInfoDraft { get; private set; }

    /// <summary>The draft of the open window; null if the window is closed.</summary>
    public static ActorInfo? Draft => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull()?.CurrentActorInfoDraft;

    /// <summary>The look to which the draft belongs. After a lost connection, the player can get another creature while the bag is open.</summary>
    private AvatarLookItemComponent? _look;

    private IEnumerable<UI_LazyItemList_Items> Lists => [.. _itemLists, _miscItemList, _tradeList];

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Inventory>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Inventory>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Inventory>();

    protected override void MAwake()
    {
        base.MAwake();
        // Players who have gone away would lose what they have put on with the connection.
        this.Listen<PlayerAwayMessage>(_ => SaveDraft());
        // The player can trade in front of the open bag. What they give away must also come off the creature that the bag shows.
        this.Listen<InventoryItemRemovedEvent>(removed => CurrentActorInfoDraft?.RemoveClothingItem(removed.Item));
    }

    public override void OnOpen()
    {
        // The window waits for its stage as soon as it begins to open.
        LoadStage();
        base.OnOpen();
        _look = UserManager.Me?.ActiveAvatarLookItem;
        CurrentActorInfoDraft = _look?.info.Clone<ActorInfo>();
        CurrentActorInfoDraft?.OnClothingEquip += OnClothingEquip;
        CoreMessageManager.AddListener<ItemDyeResponse>(OnItemDyeResponse);
        foreach (var list in Lists)
            list.OnItemSelected += OnItemSelected;
        _categoryTabGroup.Setup(0, OnCategoryTabSelected);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        CoreMessageManager.RemoveListener<ItemDyeResponse>(OnItemDyeResponse);
        foreach (var list in Lists)
            list.OnItemSelected -= OnItemSelected;
        RemoveStage();
        ApplyDraft();
    }

    /// <summary>Players can close the program while the bag is open.</summary>
    protected override void OnQuit()
    {
        base.OnQuit();
        _look?.SaveBeforeEnd(ApplyDraft);
    }

    /// <summary>The item has its new colours already. The draft and the creature on the stage need them too.</summary>
    private void OnItemDyeResponse(ItemDyeResponse response)
    {
        if (!response.Success || UserManager.Me is not { } me || CurrentActorInfoDraft is not { } draft)
            return;
        draft.SyncInventoryItems(me.Inventory);
        _stage?.Stage.OrNull()?.SetClothing(draft);
        if (_stage?.Stage.OrNull()?.Item is { ItemType: ItemType.Clothing } shown)
            OnItemSelected(shown);
    }

    private void ApplyDraft()
    {
        SaveDraft();
        CurrentActorInfoDraft = null;
    }

    /// <summary>Dresses the player's creature as in the draft. Only its clothing changes, so its body needs no new build.</summary>
    private void SaveDraft()
    {
        if (CurrentActorInfoDraft is { } draft && _look is { } look
            && (look.IsUnsaved || FieldJson.Write(draft) != FieldJson.Write(look.info)))
        {
            draft.CopyOver(look.info);
            look.SaveAndApply(ActorInfoDirtyType.ClothingItems).FireAndForget();
        }
    }

    private void OnCategoryTabSelected(int index)
    {
        foreach (var list in Lists)
            list.DeselectCurrentItem();
        _detailPanel.Setup(null);
        ShowCategoryOnStage(index);
    }

    [Callable]
    public void SetSearch(string text)
    {
        foreach (var list in Lists)
            list.CurrentSearchString = text;
    }

    [Callable]
    public void SetOrder(int method)
    {
        foreach (var list in Lists)
            list.CurrentSortMethod = method;
    }

    // The filters count for all lists.

    public List<string> SupportedFilters => _itemLists[0].SupportedFilters;

    public void AddFilter(string inFilter)
    {
        foreach (var list in Lists)
            list.AddFilter(inFilter);
    }

    public void RemoveFilter(string inFilter)
    {
        foreach (var list in Lists)
            list.RemoveFilter(inFilter);
    }
}
