/// <summary>Sent when the page with the player's creatures opens.</summary>
public class SwitchAvatarPanelOpenedMessage : Message;

/// <summary>Lists the player's creatures. There is one of each kind.</summary>
public class UI_LazyItemList_PrimaryAvatarLook : UI_LazyItemList<AvatarLookItemComponent>
{
    [Authored] private UI_LazyListItem_PrimaryAvatarLook _itemTemplateReference;

    private readonly List<AvatarLookItemComponent> _dataItems = [];
    /// <summary>
    /// Kept from OnEnable, so that OnDisable unsubscribes from the same stage even if the static
    /// instance has changed since.
    /// </summary>
    private UI_Stage_Avatar? _stage;

    protected override void OnEnable()
    {
        base.OnEnable();
        CoreMessageManager.SendMessage(new SwitchAvatarPanelOpenedMessage());
        _stage = UI_Stage_Avatar.instance;
        _stage.OrNull()?.OnCurrentLookChanged += OnCurrentLookChanged;
    }

    protected override void OnDisable()
    {
        _stage.OrNull()?.OnCurrentLookChanged -= OnCurrentLookChanged;
        ClearAllData();
        _dataItems.Clear();
    }

    public override void Setup()
    {
        // Collected once per opening, since OnDisable empties the list. No class is compared here,
        // unlike in the lists of saved looks, so creatures of all kinds appear together.
        if (_dataItems.Count == 0 && UserManager.Me?.Inventory is { } inventory)
            _dataItems.AddRange(inventory.GetAllWithComponentAs<AvatarLookItemComponent>().Where(static look => look.IsPrimaryLook));
        base.Setup();
    }

    /// <summary>
    /// The target is not needed: a change affects two rows, the one that loses its mark and the one
    /// that gains it, so all are refreshed and each works out its own state.
    /// </summary>
    public void OnCurrentLookChanged(CreatureCustomizationTarget inTarget) => RefreshAll();

    public void RefreshAll()
    {
        // A look may have no row at the moment; it is skipped.
        foreach (var look in _dataItems)
            RowOf(look).OrNull()?.Refresh();
    }

    protected override List<AvatarLookItemComponent> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<AvatarLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
    /// <summary>
    /// Gives the name without styling, while the row itself shows the styled one. A creature whose
    /// definition has no name gets an empty string, not null.
    /// </summary>
    protected override string GetDataItemName(AvatarLookItemComponent inData) =>
        inData.info.ClassDefComponent?.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
}

/// <summary>A row for one of the player's creatures. A click puts it on the stage.</summary>
public class UI_LazyListItem_PrimaryAvatarLook : UI_LazyListItem<AvatarLookItemComponent>
{
    [Authored] private UI_AvatarLookImage _itemImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private TamselAudioUI? _equipLookSound;

    private static UI_Stage_Avatar? Stage => UI_Stage_Avatar.instance;

    /// <summary>
    /// Compares item ids, not look objects. The state is never stored, so a row is only as current
    /// as its last RefreshEquipped.
    /// </summary>
    private bool IsEquipped => Data is not null && Stage.OrNull()?.CurrentLook?.Item.Id == Data.item.Id;

    public override void Setup(Action<UI_LazyListItem<AvatarLookItemComponent>> inOnClicked, AvatarLookItemComponent inData,
        UI_LazyItemList<AvatarLookItemComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _nameText.Text = inData.info.ClassDefComponent?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _itemImage.Setup(inData);
        // Comes after the base Setup because IsEquipped depends on Data.
        RefreshEquipped();
    }

    /// <summary>
    /// Sets the mark without notifying listeners, so that refreshing a row doesn't act like a
    /// click.
    /// </summary>
    public void RefreshEquipped() => Button.OrNull()?.SetIsOnNoNotify(IsEquipped);

    public override void Refresh()
    {
        base.Refresh();
        RefreshEquipped();
    }

    /// <summary>Does nothing: the row of the creature on the stage is marked, not the clicked one.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }

    protected override void OnClicked()
    {
        base.OnClicked();
        // A click on the creature already on the stage changes nothing. Otherwise the change runs
        // on after this method returns, and the mark moves when the stage raises
        // OnCurrentLookChanged.
        if (!IsEquipped && Data is { } look && Stage.OrNull() is { } stage)
            ChangeTo(look, stage).FireAndForget();
    }

    private async Task ChangeTo(AvatarLookItemComponent look, UI_Stage_Avatar stage)
    {
        _equipLookSound.OrNull()?.PlaySound();
        var place = stage.ActiveCameraSetting.VirtualCamera.ScreenPosition;
        // Flips the vertical coordinate and keeps the horizontal one: a Y of 0.3 becomes 0.7.
        UI_LoadingBlocker.instance.OrNull()?.Show(place with { Y = 1 - place.Y });
        try
        {
            await stage.SetCurrentLook(look, true);
        }
        finally
        {
            // Runs even if the change of look throws. Otherwise the blocker would stay on the
            // screen.
            UI_LoadingBlocker.instance.OrNull()?.Hide();
        }
    }
}
