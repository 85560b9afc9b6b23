/// <summary>What the player owns, by kinds, with a large picture and more words on what is selected.</summary>
public partial class UI_Window_Inventory : UI_Window
{
    [Authored] private UI_TabGroup _categoryTabGroup;
    [Authored] private List<UI_LazyItemList_ItemInventory> _itemLists = [];
    [Authored] private UI_LazyItemList_MiscItemInventory _miscItemList;
    [Authored] private UI_LazyListItemDetailPanel_ItemInventory _detailPanel;

    private GameplayInputHold _inputHold;
    private bool _hidesOthers;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Inventory>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Inventory>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Inventory>();

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void OnOpen()
    {
        base.OnOpen();
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, CloseWindow);
        _inputHold.Take();
        HideOthers(true);
        _categoryTabGroup.Setup(0, OnCategoryTabSelected);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UIBack, CloseWindow);
        _inputHold.Release();
        HideOthers(false);
    }

    /// <summary>The window needs the whole screen. The requests are counted: each must be taken back once.</summary>
    private void HideOthers(bool hide)
    {
        if (_hidesOthers == hide)
            return;
        _hidesOthers = hide;
        CoreMessageManager.SendMessage(new HideHUDCommand(hide));
    }

    /// <summary>What was selected in the last tab is not in this one.</summary>
    private void OnCategoryTabSelected(int index)
    {
        foreach (var list in _itemLists)
            list.DeselectCurrentItem();
        _miscItemList.DeselectCurrentItem();
        _detailPanel.Setup(null);
    }

    // --- What applies to whatever list is shown -----------------------------------------------------------------

    [Callable]
    public void SetSearch(string text)
    {
        foreach (var list in _itemLists)
            list.CurrentSearchString = text;
        _miscItemList.CurrentSearchString = text;
    }

    [Callable]
    public void SetOrder(int method)
    {
        foreach (var list in _itemLists)
            list.CurrentSortMethod = method;
        _miscItemList.CurrentSortMethod = method;
    }
}
