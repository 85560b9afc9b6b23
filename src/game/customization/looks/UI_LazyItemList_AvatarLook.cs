/// <summary>The page with saved looks has opened.</summary>
public class MyLooksPanelOpenedMessage : Message;

/// <summary>Lists of looks that the player has saved for one kind of creature: those with a name first.</summary>
public abstract class UI_LazyItemList_SavedLooks : UI_LazyItemList<AvatarLookItemComponent>
{
    protected readonly List<AvatarLookItemComponent> _dataItems = [];

    protected static string NameOf(AvatarLookItemComponent look) => look.IsEmpty ? "Empty" : look.Name!;

    protected void Gather(string actorClassDefId)
    {
        if (_dataItems.Count == 0 && UserManager.Me?.Inventory is { } inventory)
            _dataItems.AddRange(inventory.GetAllWithComponentAs<AvatarLookItemComponent>().Where(look => !look.IsPrimaryLook && look.ActorClassDefID == actorClassDefId));
    }

    protected override void OnDisable()
    {
        ClearAllData();
        _dataItems.Clear();
    }

    protected override List<AvatarLookItemComponent> GetDataItems() => _dataItems;
    protected override string GetDataItemName(AvatarLookItemComponent inData) => NameOf(inData);

    protected override void SortData() => Sort((a, b) => CurrentSearchString.Length == 0 && a.data.IsEmpty != b.data.IsEmpty ? a.data.IsEmpty.CompareTo(b.data.IsEmpty) : ByName(a, b));
}

/// <summary>Saved looks that the creature can take.</summary>
public class UI_LazyItemList_AvatarLook : UI_LazyItemList_SavedLooks
{
    [Authored] private UI_LazyListItem_AvatarLook _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_AvatarLook? _detailPanelReference;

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
        if (Target is { } target)
            Gather(target.ClonedInfo.actorClassDefID);
        base.Setup();
    }

    private void OnInventoryItemAdded(InventoryItemAddedEvent added)
    {
        ClearAllData();
        _dataItems.Clear();
        Setup();
    }

    /// <summary>The player is asked first: what is not saved goes.</summary>
    private void ItemSelected(AvatarLookItemComponent? inLook)
    {
        if (inLook is null || inLook.IsEmpty || Target is not { } target || FieldJson.Write(inLook.info) == FieldJson.Write(target.ClonedInfo))
            return;
        UI_Window_YesNoPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_WEARLOOK), LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_WEARLOOKMESSAGE), "", "", yes =>
        {
            if (!yes)
            {
                if (this.Exists())
                    DeselectCurrentItem();
                return;
            }
            inLook.info.CopyOver(target.ClonedInfo);
            target.ClonedInfo.SetAllDirty(true);
            UI_Window_CreatureCustomization.Current.OrNull()?.RefreshDecalCount();
        });
    }

    protected override UI_LazyListItem<AvatarLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<AvatarLookItemComponent>? GetDetailPanelReference() => _detailPanelReference;
}

/// <summary>Knows which look was chosen.</summary>
public class UI_LazyListItemDetailPanel_AvatarLook : UI_LazyListItemDetailPanel<AvatarLookItemComponent>;

/// <summary>One saved look.</summary>
public class UI_LazyListItem_AvatarLook : UI_LazyListItem<AvatarLookItemComponent>
{
    [Authored] private UI_AvatarLookImage _itemImage;
    [Authored] private KxTextLabel? _nameText;

    public override void Setup(Action<UI_LazyListItem<AvatarLookItemComponent>> inOnClicked, AvatarLookItemComponent inData, UI_LazyItemList<AvatarLookItemComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _itemImage.Setup(inData);
        if (_nameText.Exists())
            _nameText.Text = inData.IsEmpty ? "Empty" : inData.Name!;
        Button.OrNull()?.SetIsOnNoNotify(false);
    }
}
