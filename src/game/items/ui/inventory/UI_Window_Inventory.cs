/// <summary>Shows the player's items in lists, one for each kind. The selected item stands on a stage beside the lists.</summary>
public class UI_Window_Inventory : UI_Window, IFilterable
{
    [Authored] private UI_TabGroup _categoryTabGroup;
    [Authored] private List<UI_LazyItemList_ItemInventory> _itemLists = [];
    [Authored] private UI_LazyItemList_MiscItemInventory _miscItemList;
    [Authored] private UI_LazyListItemDetailPanel_ItemInventory _detailPanel;
    [Authored] private UI_StageSubjectPositioner _stagePositioner;

    /// <summary>How many seconds the window waits for its stage. After that, it opens without one.</summary>
    private const float StageTimeout = 5;

    private UI_Stage_3DItem? _itemStage;
    /// <summary>
    /// Null without a RoomManager. RemoveOnceLoaded then has nothing to wait for.
    /// </summary>
    private Routine? _stageLoad;
    private bool _stageIsInitialized;
    private GameplayInputHold _inputHold;
    private HideHudHold _hudHold;

    /// <summary>A copy of the player's look. Clothes are put on and taken off there until the window closes.</summary>
    public ActorInfo? CurrentActorInfoDraft { get; private set; }

    /// <summary>The look in <see cref="CurrentActorInfoDraft"/>. Null while the window is closed.</summary>
    public static ActorInfo? Draft => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull()?.CurrentActorInfoDraft;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Inventory>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Inventory>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Inventory>();

    public override void OnOpen()
    {
        base.OnOpen();
        // A clone, so trying on clothes leaves the real look alone until ApplyDraft. Without a
        // user or a look it is null, and the steps that use it are skipped.
        CurrentActorInfoDraft = UserManager.Me?.ActiveAvatarAppearance?.Clone<ActorInfo>();
        _inputHold.Take();
        _hudHold.Take();
        // Added before AddLevel, so that no message of the loading stage is missed. OnClose
        // removes the same three listeners.
        CoreMessageManager.AddListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
        CoreMessageManager.AddListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
        CoreMessageManager.AddListener<ItemDyeResponse>(OnItemDyeResponse);
        _stageLoad = RoomManager.instance.OrNull()?.AddLevel(LevelDefDefines.UI_3DITEMSTAGE);
        foreach (var list in Lists)
            list.OnItemSelected += OnItemSelected;
        _categoryTabGroup.Setup(0, OnCategoryTabSelected);
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    /// <summary>
    /// Waits until OnStageInitialized sets the flag or StageTimeout has passed. If the stage is
    /// ready after 1.2 seconds, the window opens then; if it never comes, the window opens after 5.
    /// </summary>
    private IEnumerator OpenOnceStageIsThere()
    {
        double begin = Clock.RealTime;
        while (!_stageIsInitialized && Clock.RealTime - begin < StageTimeout)
            yield return null;
        PlayOpenAnimation();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _inputHold.Release();
        _hudHold.Release();
        CoreMessageManager.RemoveListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
        CoreMessageManager.RemoveListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
        CoreMessageManager.RemoveListener<ItemDyeResponse>(OnItemDyeResponse);
        foreach (var list in Lists)
            list.OnItemSelected -= OnItemSelected;
        // The listeners are gone by now, so a stage that finishes later can't be stored in the
        // closed window.
        RemoveStage();
        ApplyDraft();
    }

    /// <summary>Copies the item's new colours to the look.</summary>
    private void OnItemDyeResponse(ItemDyeResponse response)
    {
        // The draft was cloned at opening and doesn't know of later dyes. Without this step,
        // ApplyDraft would copy the old colours back over the look.
        if (response.Success && UserManager.Me is { } me)
            CurrentActorInfoDraft?.SyncInventoryItems(me.Inventory);
    }

    private void ApplyDraft()
    {
        // Without a look item there is nowhere to save, and the draft is dropped.
        if (CurrentActorInfoDraft is { } draft && UserManager.Me?.ActiveAvatarLookItem is { } look)
        {
            draft.CopyOver(look.info);
            look.SaveAndApply().FireAndForget();
        }
        CurrentActorInfoDraft = null;
    }

    /// <summary>
    /// Put together anew at each read, with the misc list last. OnOpen subscribes and OnClose
    /// unsubscribes through it, so _itemLists must not change in between.
    /// </summary>
    private IEnumerable<UI_LazyItemList_Items> Lists => [.. _itemLists, _miscItemList];

    private void OnStageLoaded(UI3DItemStageLoadedMessage message)
    {
        // Keeps the first stage; a second message is ignored while that one exists.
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

    /// <summary>Removes the stage. If it is still loading, it is removed as soon as it has loaded.</summary>
    private void RemoveStage()
    {
        if (_itemStage.Exists())
            _itemStage.RemoveScene(LevelDefDefines.UI_3DITEMSTAGE);
        else
            GCR.instance.OrNull()?.StartRoutine(RemoveOnceLoaded(_stageLoad));
        (_itemStage, _stageLoad, _stageIsInitialized) = (null, null, false);
    }

    /// <summary>
    /// Static and run on GCR, so it needs no window and can go on after this one has closed.
    /// </summary>
    private static IEnumerator RemoveOnceLoaded(Routine? load)
    {
        while (load is { IsRunning: true })
            yield return null;
        // If the window was opened again during the wait, the level serves the new opening and
        // must stay.
        if (CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is not { IsOpenOrOpening: true })
            RoomManager.instance.OrNull()?.RemoveLevel(LevelDefDefines.UI_3DITEMSTAGE);
    }

    /// <summary>
    /// Null clears the stage. Until a stage has loaded, a selection has no effect on it.
    /// </summary>
    private void OnItemSelected(Item? item) => _itemStage.OrNull()?.SetItem(item).FireAndForget();

    public override void OnShow()
    {
        base.OnShow();
        // Off while the window is hidden, such as when UI_Window_EditItem borrows the stage with a
        // positioner of its own.
        _stagePositioner.Enabled = true;
    }

    public override void OnHide()
    {
        base.OnHide();
        _stagePositioner.Enabled = false;
    }

    /// <summary>Clears the selection, since the selected item is not in the new tab.</summary>
    private void OnCategoryTabSelected(int index)
    {
        foreach (var list in Lists)
            list.DeselectCurrentItem();
        // The panel and the stage are cleared directly, so this doesn't depend on whether the
        // lists report the lost selection.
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
        // 1 sorts by rarity, 2 puts unread and then newer items first, any other number sorts by
        // name.
        foreach (var list in Lists)
            list.CurrentSortMethod = method;
    }

    // Filters apply to all lists.
    public List<string> SupportedFilters => _itemLists[0].SupportedFilters;

    public void AddFilter(string inFilter)
    {
        // SupportedFilters reads only the first list, yet the filter is set on the others too, so
        // that it still holds after a change of tab.
        foreach (var list in Lists)
            list.AddFilter(inFilter);
    }

    public void RemoveFilter(string inFilter)
    {
        foreach (var list in Lists)
            list.RemoveFilter(inFilter);
    }
}
