/// <summary>Saves the look of a creature under a name, so that the player can use it again later.</summary>
public class UI_Window_SaveAvatarLook : UI_Window
{
    [Authored] private UI_LazyItemList_AvatarLookSaving _itemList;

    private AvatarLookItemComponent? _lookToSave;

    public static void OpenWindow(AvatarLookItemComponent? inLookToSave) =>
        CoreWindowManager.OpenWindow<UI_Window_SaveAvatarLook>(window => window.Setup(inLookToSave));

    public static void QueueWindow(AvatarLookItemComponent? inLookToSave) =>
        CoreWindowManager.QueueWindow<UI_Window_SaveAvatarLook>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inLookToSave));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SaveAvatarLook>();

    public void Setup(AvatarLookItemComponent? inLookToSave)
    {
        if (inLookToSave is null)
        {
            Dbg.LogError("SaveAvatarLook window can't work without a look to save!");
            Close(false);
            return;
        }
        _lookToSave = inLookToSave;
        _itemList.Setup(inLookToSave.info.actorClassDefID);
    }

    public async void SaveLook(AvatarLookItemComponent? inTargetSlot, string? inName)
    {
        if (inTargetSlot is null || _lookToSave is null || string.IsNullOrEmpty(inName))
            return;
        // After a failure the window stays open, so that the player can try again.
        if (!await UI_LoadingBlocker.instance!.BlockInputFor(() => _lookToSave.SaveLookToSlot(inTargetSlot, inName)))
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED));
        else if (this.Exists())
            Close(false);
    }
}

/// <summary>Lists the places where the player can save a look, used and empty ones.</summary>
public class UI_LazyItemList_AvatarLookSaving : UI_LazyItemList_SavedLooks
{
    [Authored] private UI_LazyListItem_AvatarLook _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_AvatarLookSaving _detailPanelReference;

    public void Setup(string inActorClassDefId)
    {
        CollectLooks(inActorClassDefId);
        Setup();
    }

    protected override UI_LazyListItem<AvatarLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<AvatarLookItemComponent> GetDetailPanelReference() => _detailPanelReference;
}

/// <summary>Asks for the name of the look.</summary>
public class UI_LazyListItemDetailPanel_AvatarLookSaving : UI_LazyListItemDetailPanel<AvatarLookItemComponent>
{
    [Authored] private AlphaGroup _groupNoLookSelected;
    [Authored] private AlphaGroup _groupLookSelected;
    [Authored] private TamselButton _saveBtn;
    [Authored] private InputField _nameInput;

    public string LookName
    {
        get => _nameInput.Text;
        set
        {
            _nameInput.SetSilently(value);
            Refresh();
        }
    }

    public override void Setup(UI_LazyListItem<AvatarLookItemComponent>? inDataSrc)
    {
        base.Setup(inDataSrc);
        bool isChosen = inDataSrc.Exists();
        _groupNoLookSelected.SceneObject.SetActive(!isChosen);
        _groupLookSelected.SceneObject.SetActive(isChosen);
        LookName = inDataSrc.OrNull()?.Data?.Name ?? "";
        if (isChosen)
            _nameInput.Activate();
    }

    public override void Refresh() => _saveBtn.Interactable = _dataSrc.Exists() && LookName.Length > 0;

    [Callable]
    public void BtnClicked_Save()
    {
        if (_dataSrc.OrNull()?.Data is { } slot)
            CoreWindowManager.GetWindow<UI_Window_SaveAvatarLook>().OrNull()?.SaveLook(slot, LookName);
    }

    [Callable]
    public void OnInputFieldChanged_Name(string inText) => Refresh();

    [Callable]
    public void OnSubmit(string inText)
    {
        Refresh();
        if (_saveBtn.Interactable)
            BtnClicked_Save();
    }
}
