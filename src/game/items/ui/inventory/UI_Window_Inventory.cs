/// <summary>What the player owns, by kinds. What is selected stands large on a stage beside the lists.</summary>
public class UI_Window_Inventory : UI_Window, IFilterable
{
    [Authored] private UI_TabGroup _categoryTabGroup;
    [Authored] private List<UI_LazyItemList_ItemInventory> _itemLists = [];
    [Authored] private UI_LazyItemList_MiscItemInventory _miscItemList;
    [Authored] private UI_LazyListItemDetailPanel_ItemInventory _detailPanel;
    [Authored] private UI_StageSubjectPositioner _stagePositioner;

    /// <summary>Without a stage the window is of use all the same.</summary>
    private const float LongestWait = 5;

    private UI_Stage_3DItem? _itemStage;
    private Routine? _stageLoad;
    private bool _stageIsInitialized;
    private GameplayInputHold _inputHold;
    private bool _hidesOthers;

    /// <summary>A copy of the player's look, to put clothes on and off.</summary>
    public ActorInfo? CurrentActorInfoDraft { get; private set; }

    /// <summary>None while the window is closed.</summary>
    public static ActorInfo? Draft => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull()?.CurrentActorInfoDraft;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Inventory>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Inventory>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Inventory>();

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void OnOpen()
    {
        base.OnOpen();
        CurrentActorInfoDraft = UserManager.Me?.ActiveAvatarAppearance?.Clone<ActorInfo>();
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, CloseWindow);
        _inputHold.Take();
        HideOthers(true);
        CoreMessageManager.AddListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
        CoreMessageManager.AddListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
        CoreMessageManager.AddListener<ItemDyeResponse>(OnItemDyeResponse);
        _stageLoad = RoomManager.instance.OrNull()?.AddLevel(LevelDefDefines.UI_3DITEMSTAGE);
        foreach (var list in Lists)
            list.OnItemSelected += OnItemSelected;
        _categoryTabGroup.Setup(0, OnCategoryTabSelected);
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        double begin = Clock.RealTime;
        while (!_stageIsInitialized && Clock.RealTime - begin < LongestWait)
            yield return null;
        PlayOpenAnimation();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UIBack, CloseWindow);
        _inputHold.Release();
        HideOthers(false);
        CoreMessageManager.RemoveListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
        CoreMessageManager.RemoveListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
        CoreMessageManager.RemoveListener<ItemDyeResponse>(OnItemDyeResponse);
        foreach (var list in Lists)
            list.OnItemSelected -= OnItemSelected;
        RemoveStage();
        WearDraft();
    }

    /// <summary>The item has its new colours already.</summary>
    private void OnItemDyeResponse(ItemDyeResponse response)
    {
        if (response.Success && UserManager.Me is { } me)
            CurrentActorInfoDraft?.SyncInventoryItems(me.Inventory);
    }

    private void WearDraft()
    {
        if (CurrentActorInfoDraft is { } draft && UserManager.Me?.ActiveAvatarLookItem is { } look)
        {
            draft.CopyOver(look.info);
            look.SaveAndApply().FireAndForget();
        }
        CurrentActorInfoDraft = null;
    }

    /// <summary>The window needs the whole screen. The requests are counted: each must be taken back once.</summary>
    private void HideOthers(bool hide)
    {
        if (_hidesOthers == hide)
            return;
        _hidesOthers = hide;
        CoreMessageManager.SendMessage(new HideHUDCommand(hide));
    }

    private IEnumerable<UI_LazyItemList_Items> Lists => [.. _itemLists, _miscItemList];

    // --- Stage --------------------------------------------------------------------------------------------------

    private void OnStageLoaded(UI3DItemStageLoadedMessage message)
    {
        if (_itemStage.Exists())
            return;
        _itemStage = message.stage;
        _itemStage.Setup(null);
    }

    private void OnStageInitialized(UI3DItemStageInitializedMessage message)
    {
        _stageIsInitialized = true;
        _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, message.stage);
    }

    /// <summary>A window that closes before its stage has come takes it away as soon as it has.</summary>
    private void RemoveStage()
    {
        if (_itemStage.Exists())
            _itemStage.RemoveScene(LevelDefDefines.UI_3DITEMSTAGE);
        else
            GCR.instance.OrNull()?.StartRoutine(RemoveOnceLoaded(_stageLoad));
        (_itemStage, _stageLoad, _stageIsInitialized) = (null, null, false);
    }

    private static IEnumerator RemoveOnceLoaded(Routine? load)
    {
        while (load is { IsRunning: true })
            yield return null;
        if (CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is not { IsOpenOrOpening: true })
            RoomManager.instance.OrNull()?.RemoveLevel(LevelDefDefines.UI_3DITEMSTAGE);
    }

    private void OnItemSelected(Item? item) => _itemStage.OrNull()?.SetItem(item).FireAndForget();

    public override void OnShow()
    {
        base.OnShow();
        _stagePositioner.Enabled = true;
    }

    public override void OnHide()
    {
        base.OnHide();
        _stagePositioner.Enabled = false;
    }

    // --- Lists --------------------------------------------------------------------------------------------------

    /// <summary>What was selected in the last tab is not in this one.</summary>
    private void OnCategoryTabSelected(int index)
    {
        foreach (var list in Lists)
            list.DeselectCurrentItem();
        _detailPanel.Setup(null);
        _itemStage.OrNull()?.SetItem(null).FireAndForget();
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

    // --- Filters: for all lists at once -------------------------------------------------------------------------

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
