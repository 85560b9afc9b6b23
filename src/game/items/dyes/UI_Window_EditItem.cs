/// <summary>Changes the colours of one of the player's items. The item stands on a stage and shows them at once.</summary>
public class UI_Window_EditItem : FullScreenWindow
{
    [Authored] private UI_StageSubjectPositioner _stagePositioner;
    [Authored] private KxTextLabel _itemNameText;

    /// <summary>A switch that shows the item on the player's creature.</summary>
    [Authored] private TamselButton _avatarPreviewToggleBtn;
    [Authored] private UI_EditItemPanel_Dyes _dyes;

    /// <summary>
    /// Set by Setup and null again after OnClose, so code that runs late must check it.
    /// </summary>
    private ItemStage? _stage;

    public Item? Item { get; private set; }

    public static void OpenWindow(Item inItemToEdit) => CoreWindowManager.OpenWindow<UI_Window_EditItem>(window => window.Setup(inItemToEdit));

    public static void QueueWindow(Item inItemToEdit) =>
        CoreWindowManager.QueueWindow<UI_Window_EditItem>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inItemToEdit));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_EditItem>();

    protected override void MAwake()
    {
        base.MAwake();
        // The player can trade in front of this window, and give the item away.
        this.Listen<InventoryItemRemovedEvent>(removed =>
        {
            // Losing only part of a stack leaves the window open. The dye panel listens to the
            // same event and drops choices whose dye is gone.
            if (removed.IsFullyRemoved && removed.Item == Item)
                Close();
        });
    }

    public void Setup(Item item)
    {
        Item = item;
        _itemNameText.Text = item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _avatarPreviewToggleBtn.SceneObject.SetActive(item.ItemType == ItemType.Clothing);
        // Runs before the stage is sure to exist or to hold this item. The colours it sends may
        // therefore reach nothing, which is why OnStageReady and ShowItem send them again.
        _dyes.Setup(item);
        if (UI_Stage_3DItem.instance.OrNull() is not { } shared)
        {
            _stage = ItemStage.Load(this, _stagePositioner, OnStageReady, item);
            return;
        }
        _stage = ItemStage.Share(this, _stagePositioner, shared);
        _avatarPreviewToggleBtn.SetIsOnNoNotify(shared.IsShowingAvatar);
        ShowItem(shared).FireAndForget();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // Comes before the stage is left, so that colours that weren't applied are taken back
        // there. After a confirmed dyeing the panel has no choices left, and the new colours stay.
        _dyes.Leave();
        _stage?.Leave();
        // Only a shared stage needs handing over: an open or opening inventory is shown again,
        // otherwise the creature is taken off the stage. This still reads _stage, so the field is
        // cleared last.
        if (_stage is { IsOwn: false } shared)
        {
            if (CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpenOrOpening: true } inventory)
                inventory.Show();
            else
                shared.Stage.OrNull()?.DespawnAvatar().FireAndForget();
        }
        _stage = null;
    }

    private void OnStageReady()
    {
        // Without a stage the comparison gives false, and the switch is off.
        _avatarPreviewToggleBtn.SetIsOnNoNotify(_stage?.Stage.OrNull()?.IsShowingAvatar == true);
        _dyes.RefreshPreview();
    }

    private async Task ShowItem(UI_Stage_3DItem stage)
    {
        await stage.SetItem(Item);
        // The window may have closed during the wait. Its colours must not be put on a stage that
        // others may use by then.
        if (IsOpenOrOpening)
            _dyes.RefreshPreview();
    }

    [Callable]
    public void ToggleBtnClicked_ShowAvatarPreview(bool isOn)
    {
        // Without a stage the switch goes back to its old position. NoNotify keeps this from
        // calling the method again.
        if (_stage?.Stage.OrNull() is { } stage)
            ShowOnCreature(stage, isOn).FireAndForget();
        else
            _avatarPreviewToggleBtn.SetIsOnNoNotify(!isOn);
    }

    private async Task ShowOnCreature(UI_Stage_3DItem stage, bool isOn)
    {
        // The chosen colours are sent again once the creature has come or gone.
        await (isOn ? stage.SpawnAvatar() : stage.DespawnAvatar());
        if (IsOpenOrOpening)
            _dyes.RefreshPreview();
    }
}
