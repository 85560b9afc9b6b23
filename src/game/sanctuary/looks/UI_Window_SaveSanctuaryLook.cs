/// <summary>Saves the player's home as it is now under a name, so that they can have it back later.</summary>
public class UI_Window_SaveSanctuaryLook : UI_Window
{
    [Authored] private UI_LazyItemList_SanctuaryLookSaving _itemList;

    private SanctuaryLookItemComponent? _lookToSave;

    public static void OpenWindow(SanctuaryLookItemComponent? inLookToSave) =>
        CoreWindowManager.OpenWindow<UI_Window_SaveSanctuaryLook>(window => window.Setup(inLookToSave));

    public static void QueueWindow(SanctuaryLookItemComponent? inLookToSave) =>
        CoreWindowManager.QueueWindow<UI_Window_SaveSanctuaryLook>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inLookToSave));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SaveSanctuaryLook>();

    /// <summary>For buttons: saves the home in which the player lives.</summary>
    [Callable]
    public static void OpenForMyHome() => OpenWindow(UserManager.Me?.ActiveSanctuaryLookItem);

    public void Setup(SanctuaryLookItemComponent? inLookToSave)
    {
        if (inLookToSave is null)
        {
            Dbg.LogError("SaveSanctuaryLook window can't work without a look to save!");
            Close(false);
            return;
        }
        _lookToSave = inLookToSave;
        _itemList.Setup(inLookToSave.ClassDefComponent?.defID);
    }

    public async void SaveLook(SanctuaryLookItemComponent? inTargetSlot, string? inName)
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

/// <summary>Asks for the name of the look.</summary>
public class UI_LazyListItemDetailPanel_SanctuaryLookSaving : UI_LazyListItemDetailPanel<SanctuaryLookItemComponent>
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

    public override void Setup(UI_LazyListItem<SanctuaryLookItemComponent>? inDataSrc)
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
            CoreWindowManager.GetWindow<UI_Window_SaveSanctuaryLook>().OrNull()?.SaveLook(slot, LookName);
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
