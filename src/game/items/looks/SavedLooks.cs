using Kx.Waiters;

/// <summary>A look of a creature or of a home. Players keep some of them under names.</summary>
public interface ISavedLook<T>
{
    bool IsPrimaryLook { get; }

    /// <summary>Whether this is a place where no look has been saved yet.</summary>
    bool IsEmpty { get; }
    string? Name { get; }

    /// <summary>Saves a copy under a name.</summary>
    /// <returns>Whether the server has saved it.</returns>
    Task<bool> SaveLookToSlot(T inTargetSlot, string? inSaveSlotName);
}

/// <summary>Base of windows that save a look under a name.</summary>
public abstract class UI_Window_SaveLook<T> : UI_Window where T : class, ISavedLook<T>
{
    private T? _lookToSave;

    /// <summary>Lists the places for looks like this one.</summary>
    protected abstract void ShowSlots(T look);

    public void Setup(T? inLookToSave)
    {
        if (inLookToSave is null)
        {
            Dbg.LogError($"{GetType().Name["UI_Window_".Length..]} window can't work without a look to save!");
            Close(false);
            return;
        }
        _lookToSave = inLookToSave;
        ShowSlots(inLookToSave);
    }

    public virtual void SaveLook(T? inTargetSlot, string? inName) => Save(inTargetSlot, inName).FireAndForget();

    private async Task Save(T? inTargetSlot, string? inName)
    {
        if (inTargetSlot is null || _lookToSave is null || string.IsNullOrWhiteSpace(inName))
            return;
        // After a failure the window stays open, so that the player can try again.
        if (!await UI_LoadingBlocker.instance!.BlockInputFor(() => _lookToSave.SaveLookToSlot(inTargetSlot, inName)))
            UI_Window_OkErrorPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_FAILED));
        else if (this.Exists())
            Close(false);
    }
}

/// <summary>Base of panels that ask for the name of a look.</summary>
public abstract class UI_LazyListItemDetailPanel_LookSaving<T> : UI_LazyListItemDetailPanel<T> where T : class, ISavedLook<T>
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

    /// <summary>The window to which the panel belongs.</summary>
    protected abstract UI_Window_SaveLook<T>? Window { get; }

    public override void Setup(T? inData)
    {
        base.Setup(inData);
        bool isChosen = Data is not null;
        FadeGroup(_groupNoLookSelected, !isChosen);
        FadeGroup(_groupLookSelected, isChosen);
        LookName = Data?.Name ?? "";
        if (isChosen)
            _nameInput.Activate();
    }

    public override void Refresh() => _saveBtn.Interactable = Data is not null && !string.IsNullOrWhiteSpace(LookName);

    [Callable]
    public void BtnClicked_Save()
    {
        if (Data is not null)
            Window.OrNull()?.SaveLook(Data, LookName);
    }

    [Callable]
    public void OnInputFieldChanged_Name(string inText) => Refresh();

    [Callable]
    public void OnSubmit(string inText)
    {
        Refresh();
        if (_saveBtn.Interactable)
            BtnClicked_Save();
        else
            _nameInput.Activate(); // There is no name yet, so the player goes on typing.
    }
}

/// <summary>Base of pictures of a look. The icon loads after a short delay, so that fast scrolling doesn't load many icons in vain.</summary>
public abstract class UI_LookImage<T> : BehaviourBase where T : class, ISavedLook<T>
{
    private const float Delay = 0.25f;

    [Authored] private TexturePicture _iconImage;
    [Authored] private Graphic? _emptyLookImage;
    [Authored] private bool _useEmptyLookImage = true;

    private Waiter? _iconLoadWaiter;
    private T? _look;

    protected abstract void AssignIcon(IconManager icons, T look, TexturePicture image);

    public void Setup(T? inLook)
    {
        Release();
        _iconImage.Enabled = false;
        _look = inLook;
        _iconLoadWaiter = WaitController.DoAfterWait(Delay, Show);
    }

    private void Show()
    {
        if (!_iconImage.Exists() || _look is not { } look)
            return;
        bool isEmpty = look is { IsPrimaryLook: false, IsEmpty: true } && _useEmptyLookImage;
        _emptyLookImage.OrNull()?.SceneObject.SetActive(isEmpty);
        if (!isEmpty && IconManager.instance.OrNull() is { } icons)
            AssignIcon(icons, look, _iconImage);
    }

    protected override void OnDisable() => Release();

    private void Release()
    {
        _iconLoadWaiter?.Cancel();
        if (_look is null)
            return;
        _look = null;
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_iconImage);
    }
}
