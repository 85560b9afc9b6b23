/// <summary>Saves the player's home as it is now under a name, so that they can have it back later.</summary>
public class UI_Window_SaveSanctuaryLook : UI_Window_SaveLook<SanctuaryLookItemComponent>
{
    [Authored] private UI_LazyItemList_SanctuaryLookSaving _itemList;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<SanctuaryExitMessage>(static _ => CloseWindow());

    public static void OpenWindow(SanctuaryLookItemComponent? inLookToSave) =>
        CoreWindowManager.OpenWindow<UI_Window_SaveSanctuaryLook>(window => window.Setup(inLookToSave));

    public static void QueueWindow(SanctuaryLookItemComponent? inLookToSave) =>
        CoreWindowManager.QueueWindow<UI_Window_SaveSanctuaryLook>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inLookToSave));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SaveSanctuaryLook>();

    /// <summary>
    /// For buttons: saves the home in which the player lives. The server copies what it knows, so it gets the latest changes first.
    /// </summary>
    [Callable]
    public static void OpenForMyHome()
    {
        SanctuaryController.instance.OrNull()?.SaveChanges();
        OpenWindow(UserManager.Me?.ActiveSanctuaryLookItem);
    }

    /// <summary>Sends changes once more: furniture that was still loading when the window opened is in the home now.</summary>
    public override void SaveLook(SanctuaryLookItemComponent? inTargetSlot, string? inName)
    {
        SanctuaryController.instance.OrNull()?.SaveChanges();
        base.SaveLook(inTargetSlot, inName);
    }

    protected override void ShowSlots(SanctuaryLookItemComponent look) => _itemList.Setup(look.ClassDefComponent?.defID);
}

/// <summary>Lists the places where the player can save a look, used and empty ones.</summary>
public class UI_LazyItemList_SanctuaryLookSaving : UI_LazyItemList_SavedHomes
{
    [Authored] private UI_LazyListItem_SanctuaryLook _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_SanctuaryLookSaving _detailPanelReference;

    public void Setup(string? inSanctuaryClassDefId)
    {
        CollectLooks(inSanctuaryClassDefId);
        Setup();
    }

    protected override UI_LazyListItem<SanctuaryLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<SanctuaryLookItemComponent> GetDetailPanelReference() => _detailPanelReference;
}

/// <inheritdoc />
public class UI_LazyListItemDetailPanel_SanctuaryLookSaving : UI_LazyListItemDetailPanel_LookSaving<SanctuaryLookItemComponent>
{
    protected override UI_Window_SaveLook<SanctuaryLookItemComponent>? Window => CoreWindowManager.GetWindow<UI_Window_SaveSanctuaryLook>();
}
