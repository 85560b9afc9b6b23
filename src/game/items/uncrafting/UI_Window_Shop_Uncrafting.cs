/// <summary>The take-apart machine. It gives back a part of what clothing, dyes and furniture cost.</summary>
public class UI_Window_Shop_Uncrafting : FullScreenWindow
{
    [Authored] private UI_TabGroup _tabGroup;
    [Authored] private UI_LazyItemList_UncraftingShop _itemList;
    [Authored] private UI_StageSubjectPositioner _stagePositioner;
    [Authored] private UI_CraftAnimation _animation;

    private Routine? _stageLoad;
    private bool _awaitsAnswer;

    public UI_Stage_UncraftingShop? Stage { get; private set; }

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Shop_Uncrafting>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Shop_Uncrafting>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Shop_Uncrafting>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<UIUncraftingShopStageLoadedMessage>(message =>
        {
            Stage = message.stage;
            Stage.Setup(null);
        });
        this.Listen<UIUncraftingShopStageInitializedMessage>(message =>
            _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.stage));
    }

    public override void OnOpen()
    {
        base.OnOpen();
        _itemList.OnItemUncraftInitiated += OnItemUncraftInitiated;
        _itemList.OnItemSelected += OnItemSelected;
        _tabGroup.Setup(0, index => _itemList.CategoryIndex = index);
        _stageLoad = RoomManager.instance.OrFail().AddLevel(LevelDefDefines.UI_UNCRAFTINGSHOPSTAGE);
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        yield return UI_Stage.WaitFor(() => Stage.Exists());
        PlayOpenAnimation();
    }

    public override void OnClose(bool inAnimate)
    {
        _animation.GiveUp();
        base.OnClose(inAnimate);
        _itemList.OnItemUncraftInitiated -= OnItemUncraftInitiated;
        _itemList.OnItemSelected -= OnItemSelected;
        if (Stage.Exists())
            Stage.RemoveScene(LevelDefDefines.UI_UNCRAFTINGSHOPSTAGE);
        else
        {
            UI_Stage.RemoveOnceLoaded(LevelDefDefines.UI_UNCRAFTINGSHOPSTAGE, _stageLoad,
                static () => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>().OrNull() is { IsOpenOrOpening: true });
        }
        (Stage, _stageLoad) = (null, null);
    }

    private void OnItemSelected(Item? item) => Stage.OrNull()?.SetItem(item).FireAndForget();

    [Callable]
    public void SetSearch(string text) => _itemList.CurrentSearchString = text;

    [Callable]
    public void SetOrder(int method) => _itemList.CurrentSortMethod = method;

    /// <summary>Takes the item apart after the machine's animation, even if the player selects another item meanwhile.</summary>
    private void OnItemUncraftInitiated(Item item, int quantity) => AskToTakeApart(item, quantity).FireAndForget();

    private async Task AskToTakeApart(Item item, int quantity)
    {
        // This button stands where "Skip" was. A hasty second press must not take more apart before the player sees what the first one has brought.
        if (_animation.IsRunning || _awaitsAnswer)
            return;
        if (FindDoubt(item) is { } doubt
            && (!await UI_Window_YesNoPopup.Ask(LocalizationChartData.GetString(doubt), prefersNo: true, isSettled: () => !this.Exists())
            || !this.Exists() || !IsOpenOrOpening))
            return;
        _animation.Begin(isCrafting => Stage.OrNull()?.SetIsCrafting(isCrafting), () => Request(item, quantity).FireAndForget());
    }

    /// <summary>The question for a player who may have forgotten that the item is in use, or gives nothing back. Null if neither is true.</summary>
    private static string? FindDoubt(Item item)
    {
        if (UserManager.Me?.Inventory is not { } inventory)
            return null;
        if (UI_LazyListItemDetailPanel_UncraftingShop.IsWorthless(item))
            return LocalizationDefDefines.UNCRAFTING_WORTHLESS;
        if (inventory.GetAllWithComponentAs<AvatarLookItemComponent>().Any(look => look.info.ClothingItemIsEquipped(item)))
            return LocalizationDefDefines.UNCRAFTING_WORN;
        SanctuaryLookItemComponent[] homes = [.. inventory.GetAllWithComponentAs<SanctuaryLookItemComponent>()
            .Where(look => look.info.placementInfo?.placement.Contains(item.Id) == true)];
        if (homes.Length == 0)
            return null;
        // It may stand in a house where the player no longer lives. Or it is only part of a saved arrangement, and was put away later.
        string? here = UserManager.Me?.ActiveSanctuaryLookItem?.item.Id;
        return Array.Exists(homes, look => look.item.Id == here) ? LocalizationDefDefines.UNCRAFTING_ATHOME
            : Array.Exists(homes, static look => look.IsPrimaryLook) ? LocalizationDefDefines.UNCRAFTING_ATOTHERHOME
            : LocalizationDefDefines.UNCRAFTING_INSAVEDHOME;
    }

    /// <summary>Takes the item apart, and shows what the player has got back.</summary>
    private async Task Request(Item item, int quantity)
    {
        _awaitsAnswer = true;
        InventoryXtHandler.RequestUncraftItem(item.Id, quantity);
        var response = await ServerAnswers.Await<ItemUncraftResponse>(answer => answer.ItemId == item.Id);
        _awaitsAnswer = false;
        if (!this.Exists())
            return;
        if (response is null)
        {
            ShowError(LocalizationDefDefines.SHOP_NOANSWER);
            return;
        }
        if (!response.Success)
        {
            ShowError(LocalizationDefDefines.UNCRAFTING_REFUSED);
            return;
        }
        if (UI_LazyListItemDetailPanel_UncraftingShop.IsWorthless(item))
            return;
        List<(BaseDef, int)> yields = [.. item.GetDefComponent<PurchaseableDefComponent>()!.Cost
            .Select(cost => (BaseDef.GetDef(cost.itemDefID)!, cost.RecycleCount * quantity))];
        UI_Window_MultiItemPopup.OpenWindow(yields);
    }

    private static void ShowError(string textId) =>
        UI_Window_OkErrorPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED),
            LocalizationChartData.GetString(textId));
}
