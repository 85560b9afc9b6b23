/// <summary>Changes the colours of one of the player's items. The item stands on a stage and shows them at once.</summary>
public class UI_Window_EditItem : FullScreenWindow
{
    [Authored] private UI_StageSubjectPositioner _stagePositioner;
    [Authored] private KxTextLabel _itemNameText;

    /// <summary>A switch that shows the item on the player's creature.</summary>
    [Authored] private TamselButton _avatarPreviewToggleBtn;
    [Authored] private UI_EditItemPanel_Dyes _dyes;

    private UI_Stage_3DItem? _itemStage;
    /// <summary>
    /// True only if this window loaded the stage level itself. OnClose then removes the stage; a
    /// borrowed one is left standing.
    /// </summary>
    private bool _isStageOwner;

    public Item? Item { get; private set; }

    public static void OpenWindow(Item inItemToEdit) => CoreWindowManager.OpenWindow<UI_Window_EditItem>(window => window.Setup(inItemToEdit));

    public static void QueueWindow(Item inItemToEdit) =>
        CoreWindowManager.QueueWindow<UI_Window_EditItem>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inItemToEdit));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_EditItem>();

    public void Setup(Item item)
    {
        Item = item;
        _itemNameText.Text = item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _avatarPreviewToggleBtn.SceneObject.SetActive(item.ItemType == ItemType.Clothing);
        _dyes.Setup(item);
        // A stage that already stands, such as the one of the inventory, is borrowed: no level is
        // loaded, no listeners are added and _isStageOwner stays false.
        if (UI_Stage_3DItem.instance.OrNull() is { } stage)
        {
            UseStage(stage);
            ShowItem().FireAndForget();
            return;
        }
        _isStageOwner = true;
        // The listeners come before AddLevel, so that no message of the loading stage is missed.
        CoreMessageManager.AddListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
        CoreMessageManager.AddListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
        RoomManager.instance.OrNull()?.AddLevel(LevelDefDefines.UI_3DITEMSTAGE);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _dyes.Leave();
        // Three endings: an own stage is removed along with the listeners; a borrowed one goes
        // back to the inventory if that is open, which is shown again; otherwise only the creature
        // is taken off it.
        if (_isStageOwner)
        {
            CoreMessageManager.RemoveListener<UI3DItemStageLoadedMessage>(OnStageLoaded);
            CoreMessageManager.RemoveListener<UI3DItemStageInitializedMessage>(OnStageInitialized);
            _itemStage.OrNull()?.RemoveScene(LevelDefDefines.UI_3DITEMSTAGE);
        }
        else if (CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpenOrOpening: true } inventory)
            inventory.Show();
        else
            _itemStage.OrNull()?.DespawnAvatar().FireAndForget();
        (_itemStage, _isStageOwner) = (null, false);
    }

    /// <summary>
    /// A stage that this window loaded gets the item here, so this path doesn't need ShowItem. The
    /// dyes follow in OnStageInitialized.
    /// </summary>
    private void OnStageLoaded(UI3DItemStageLoadedMessage message) => message.stage.Setup(Item);

    private void OnStageInitialized(UI3DItemStageInitializedMessage message)
    {
        UseStage(message.stage);
        _dyes.RefreshPreview();
    }

    private void UseStage(UI_Stage_3DItem stage)
    {
        _itemStage = stage;
        _stagePositioner.Setup(canvas.OrNull()?.Outermost.Camera, stage);
        // Takes over what the stage shows, without notifying, or the switch would call
        // ToggleBtnClicked_ShowAvatarPreview and spawn or remove the creature again.
        _avatarPreviewToggleBtn.SetIsOnNoNotify(stage.IsShowingAvatar);
    }

    private async Task ShowItem()
    {
        await _itemStage!.SetItem(Item);
        // The window may have closed during the wait, and OnClose has then already called Leave on
        // the dyes.
        if (IsOpenOrOpening)
            _dyes.RefreshPreview();
    }

    [Callable]
    public void ToggleBtnClicked_ShowAvatarPreview(bool isOn)
    {
        // Without a stage there is nothing to switch, so the button goes back: after a click to
        // true it is set to false.
        if (!_itemStage.Exists())
            _avatarPreviewToggleBtn.SetIsOnNoNotify(!isOn);
        else
            ShowOnCreature(isOn).FireAndForget();
    }

    private async Task ShowOnCreature(bool isOn)
    {
        await (isOn ? _itemStage!.SpawnAvatar() : _itemStage!.DespawnAvatar());
        if (IsOpenOrOpening)
            _dyes.RefreshPreview();
    }
}
