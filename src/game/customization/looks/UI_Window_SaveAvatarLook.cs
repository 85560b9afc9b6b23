/// <summary>Saves the look of a creature under a name, so that the player can use it again later.</summary>
public class UI_Window_SaveAvatarLook : UI_Window_SaveLook<AvatarLookItemComponent>
{
    [Authored] private UI_LazyItemList_AvatarLookSaving _itemList;

    public override bool ClosesForTrade => true;

    /// <summary>
    /// The look is handed over in a callback that receives the window, so callers need no reference
    /// to it.
    /// </summary>
    public static void OpenWindow(AvatarLookItemComponent? inLookToSave) =>
        CoreWindowManager.OpenWindow<UI_Window_SaveAvatarLook>(window => window.Setup(inLookToSave));

    /// <summary>
    /// Does the same setup as OpenWindow, but waits in the queue at the lowest priority.
    /// </summary>
    public static void QueueWindow(AvatarLookItemComponent? inLookToSave) =>
        CoreWindowManager.QueueWindow<UI_Window_SaveAvatarLook>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inLookToSave));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SaveAvatarLook>();

    /// <summary>
    /// The class of the look being saved decides which places are offered, not the creature on the
    /// stage.
    /// </summary>
    protected override void ShowSlots(AvatarLookItemComponent look) => _itemList.Setup(look.info.actorClassDefID);
}

/// <summary>Lists the places where the player can save a look, used and empty ones.</summary>
public class UI_LazyItemList_AvatarLookSaving : UI_LazyItemList_SavedLooks
{
    [Authored] private UI_LazyListItem_AvatarLook _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_AvatarLookSaving _detailPanelReference;

    /// <summary>
    /// Takes the class from the caller, then runs the inherited Setup on the collected looks. While
    /// the list has entries, CollectLooks ignores the class, so another class takes effect only
    /// after OnDisable has emptied the list.
    /// </summary>
    public void Setup(string inActorClassDefId)
    {
        CollectLooks(inActorClassDefId);
        Setup();
    }

    protected override UI_LazyListItem<AvatarLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<AvatarLookItemComponent> GetDetailPanelReference() => _detailPanelReference;
}

/// <inheritdoc />
public class UI_LazyListItemDetailPanel_AvatarLookSaving : UI_LazyListItemDetailPanel_LookSaving<AvatarLookItemComponent>
{
    /// <summary>
    /// Looked up on each access, so the panel holds no reference to a window that may have closed.
    /// </summary>
    protected override UI_Window_SaveLook<AvatarLookItemComponent>? Window => CoreWindowManager.GetWindow<UI_Window_SaveAvatarLook>();
}
