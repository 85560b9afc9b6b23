/// <summary>Sent when the page with saved looks opens.</summary>
public class MyLooksPanelOpenedMessage : Message;

/// <summary>Base of lists with the player's saved looks for one kind of creature. Empty places come last.</summary>
public abstract class UI_LazyItemList_SavedLooks : UI_LazyItemList<AvatarLookItemComponent>
{
    protected readonly List<AvatarLookItemComponent> _dataItems = [];

    public static string NameOf(AvatarLookItemComponent look) =>
        look.IsEmpty ? LocalizationChartData.GetString(LocalizationDefDefines.LOOK_EMPTY) : look.Name!;

    /// <summary>Collects the looks, unless the list has them already.</summary>
    protected void CollectLooks(string actorClassDefId)
    {
        // Fills the list only while it is empty, so repeated Setup calls don't add the same looks
        // twice. A list that already holds looks must be cleared before it can show a changed
        // inventory or another kind of creature. Without a user or inventory it stays empty, and a
        // later call tries again.
        if (_dataItems.Count == 0 && UserManager.Me?.Inventory is { } inventory)
        {
            // Primary looks stand for the player's creatures themselves and are left out. Empty
            // places pass the filter too, so they also need a matching class to be listed.
            _dataItems.AddRange(inventory.GetAllWithComponentAs<AvatarLookItemComponent>()
                .Where(look => !look.IsPrimaryLook && look.ActorClassDefID == actorClassDefId));
        }
    }

    protected override void OnDisable()
    {
        // Emptying the list here makes the next Setup collect again, possibly for a different
        // creature.
        ClearAllData();
        _dataItems.Clear();
    }

    protected override List<AvatarLookItemComponent> GetDataItems() => _dataItems;
    protected override string GetDataItemName(AvatarLookItemComponent inData) => NameOf(inData);

    /// <summary>
    /// Without a search, false.CompareTo(true) is -1, so a used look named "Zoe" still precedes an
    /// empty place. Two used or two empty entries fall through to ByName, as do all pairs while a
    /// search is active.
    /// </summary>
    protected override void SortData() => Sort((a, b) =>
        CurrentSearchString.Length == 0 && a.data.IsEmpty != b.data.IsEmpty ? a.data.IsEmpty.CompareTo(b.data.IsEmpty) : ByName(a, b));
}

/// <summary>Lists saved looks. A click puts one on the creature.</summary>
public class UI_LazyItemList_AvatarLook : UI_LazyItemList_SavedLooks
{
    [Authored] private UI_LazyListItem_AvatarLook _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_AvatarLook? _detailPanelReference;

    /// <summary>
    /// Read anew on each access, because the stage may be gone or have no creature. Callers must
    /// handle null.
    /// </summary>
    private static CreatureCustomizationTarget? Target => UI_Stage_Avatar.instance.OrNull()?.CurrentLook;

    protected override void OnEnable()
    {
        base.OnEnable();
        CoreMessageManager.SendMessage(new MyLooksPanelOpenedMessage());
        CoreMessageManager.AddListener<InventoryItemAddedEvent>(OnInventoryItemAdded);
        OnItemSelected += ItemSelected;
    }

    protected override void OnDisable()
    {
        CoreMessageManager.RemoveListener<InventoryItemAddedEvent>(OnInventoryItemAdded);
        OnItemSelected -= ItemSelected;
        base.OnDisable();
    }

    public override void Setup()
    {
        // The creature on the stage decides which kind is collected. This has to come before the
        // base Setup, so that GetDataItems has the looks by then.
        if (Target is { } target)
            CollectLooks(target.ClonedInfo.actorClassDefID);
        base.Setup();
    }

    /// <summary>Opens the pack of the star shop that adds room for one more saved look.</summary>
    [Callable]
    public void BtnClicked_BuyLook() =>
        UI_Window_AstralShopItemDetails.OpenWindow(BundlePackChartData.GetDefWithDefID(BundlePackDefDefines.PACK_LOOKSLOT), null, true);

    private void OnInventoryItemAdded(InventoryItemAddedEvent added)
    {
        // CollectLooks skips a list that has entries, so without this a newly bought place would
        // not appear. The kind of item added isn't checked: any added item rebuilds the list.
        _dataItems.Clear();
        Setup();
    }

    /// <summary>Puts a saved look on the creature. Asks the player first, since unsaved changes are lost.</summary>
    private void ItemSelected(AvatarLookItemComponent? inLook) => AskToWear(inLook).FireAndForget();

    private async Task AskToWear(AvatarLookItemComponent? inLook)
    {
        // Both looks are compared as JSON text, so a saved look with the same content as the
        // current one counts as worn and raises no question.
        if (inLook is null || inLook.IsEmpty || Target is not { } target
            || FieldJson.Write(inLook.info) == FieldJson.Write(target.ClonedInfo))
        {
            return;
        }
        if (!await UI_Window_YesNoPopup.Ask(LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_WEARLOOKMESSAGE),
            LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_WEARLOOK), prefersNo: true, isSettled: () => !this.Exists()))
        {
            // The list may have been destroyed while the question was open, so it is checked again
            // after the wait.
            if (this.Exists())
                DeselectCurrentItem();
            return;
        }
        // The saved values are written into the existing ClonedInfo instead of replacing it.
        // Everything is then marked dirty, and this much happens even if the customization window
        // has closed.
        inLook.info.CopyOver(target.ClonedInfo);
        target.ClonedInfo.SetAllDirty(true);
        if (UI_Window_CreatureCustomization.Current.OrNull() is not { } window)
            return;
        window.UpdateClothes(target.ClonedInfo);
        window.RefreshDecalCount();
    }

    protected override UI_LazyListItem<AvatarLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<AvatarLookItemComponent>? GetDetailPanelReference() => _detailPanelReference;
}

/// <summary>Keeps track of the selected look.</summary>
public class UI_LazyListItemDetailPanel_AvatarLook : UI_LazyListItemDetailPanel<AvatarLookItemComponent>;

/// <summary>A row for one saved look.</summary>
public class UI_LazyListItem_AvatarLook : UI_LazyListItem<AvatarLookItemComponent>
{
    [Authored] private UI_AvatarLookImage _itemImage;
    [Authored] private KxTextLabel? _nameText;

    public override void Setup(Action<UI_LazyListItem<AvatarLookItemComponent>> inOnClicked, AvatarLookItemComponent inData,
        UI_LazyItemList<AvatarLookItemComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _itemImage.Setup(inData);
        // A name with markup characters is shown as plain text.
        if (_nameText.Exists())
            _nameText.Text = Markup.Literal(UI_LazyItemList_SavedLooks.NameOf(inData));
        Button.OrNull()?.SetIsOnNoNotify(false);
    }
}
