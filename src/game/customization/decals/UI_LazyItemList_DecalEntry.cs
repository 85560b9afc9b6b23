/*
 * Keeps the decals of the edited creature as rows, with the add button in front of them. Setup
 * gathers the entries from the body parts and listens to the look, whose events for added and
 * removed decals then keep the rows in step until OnDisable detaches them. Choosing a row leads to
 * the edit page. A new decal comes from the selection window, is placed by the detail panel and
 * then selected here or shown there, depending on which page is open. The customization window
 * supplies the count of decals, which drives the label and the add button.
 */
using Kx.Waiters;

/// <summary>Sent when the page with the creature's decals opens.</summary>
public class DecalPanelOpenedMessage : Message;

/// <summary>Lists the decals of the creature, the newest first. A button before them adds a new one.</summary>
public class UI_LazyItemList_DecalEntry : UI_LazyItemList<ActorInfoDecalEntry>
{
    private const float PoseSeconds = 0.5f, SelectSeconds = 0.25f;

    [Authored] private UI_LazyListItem_DecalEntry _listItemTemplate;
    [Authored] private UI_LazyListItemDetailPanel_DecalEntry _detailPanelReference;
    [Authored] private TamselButton _addDecalBtn;
    [Authored] private UI_AvatarPositioner _avatarPositioner;
    [Authored] private UI_CustomizationPageNavigationController _navigationController;
    [Authored] private UI_CustomizationPageInfo _editDecalPageInfo;
    [Authored] private Color _redDecalCountColor = Color.Red;
    [Authored] private KxTextLabel? _decalCountText;

    /// <summary>Hides and shows the decals that parts of the body come with.</summary>
    [Authored] private TamselButton _defaultDecalsButton;

    /// <summary>
    /// GetDataItems hands this same list to the base class. Entries are in the order of the body
    /// parts, and SortData shows them in reverse.
    /// </summary>
    private readonly List<ActorInfoDecalEntry> _dataItems = [];
    /// <summary>
    /// The look whose events Setup attached to, or null before that. OnDisable detaches from this
    /// one, even if EditedLook has changed in the meantime.
    /// </summary>
    private ActorInfo? _observedLook;
    private UI_Window_CreatureCustomization? _window;

    public UI_AvatarPositioner AvatarPositioner => _avatarPositioner;
    public UI_CustomizationPageNavigationController NavigationController => _navigationController;
    public UI_CustomizationPageInfo EditDecalPageInfo => _editDecalPageInfo;

    /// <summary>
    /// Looks the window up again when the remembered one no longer exists. The result may still be
    /// null.
    /// </summary>
    private UI_Window_CreatureCustomization? Window => _window.Exists() ? _window : _window = UI_Window_CreatureCustomization.Current;

    protected override void OnEnable()
    {
        base.OnEnable();
        // The colliders take the pose of the moment they are updated, so this waits half a second
        // after the page opens.
        WaitController.DoAfterWait(PoseSeconds, UpdateColliders).SetID(this);
        CoreMessageManager.SendMessage(new DecalPanelOpenedMessage());
        if (Window.OrNull() is not { } window)
            return;
        window.OnDecalCountChanged += OnDecalCountChanged;
        // The event reports only later changes, so the current count is applied once by hand.
        OnDecalCountChanged(window.CurrentDecalCount);
    }

    protected override void OnDisable()
    {
        OnItemSelected -= OnDecalSelected;
        _observedLook?.OnDecalAdded -= OnDecalAdded;
        _observedLook?.OnDecalRemoved -= OnDecalRemoved;
        // With null here, the next Setup reads the decals again and attaches its handlers again.
        _observedLook = null;
        ClearAllData();
        // Setup appends to this list, so entries left in it would show up twice when the page
        // returns.
        _dataItems.Clear();
        Layout.RemoveChild(_addDecalBtn.Rect);
        Window.OrNull()?.OnDecalCountChanged -= OnDecalCountChanged;
    }

    /// <summary>Updates the colliders of the creature, so that the pointer hits the creature in its current pose.</summary>
    internal static void UpdateColliders()
    {
        if (UI_Stage_Avatar.instance.OrNull()?.CurrentLook?.actor.OrNull() is not { } actor)
            return;
        foreach (var part in actor.AttachedBodyParts)
        {
            if (part.instanceRenderer.OrNull() is not { } skin)
                continue;
            // A part that already has a collision mesh is updated to the current pose. One that
            // has none gets the component now, and later calls update it.
            if (skin.Get<SkinnedCollisionMesh>() is { } known)
                known.UpdateCollisionMesh();
            else
                skin.SceneObject.Add<SkinnedCollisionMesh>();
        }
    }

    public override void Setup()
    {
        // Gathers and attaches only once for each time the page is open, as further calls find
        // _observedLook set. Without an edited look nothing is attached, and a later call can try
        // again.
        if (_observedLook is null && UI_Stage_Avatar.EditedLook is { } look)
        {
            _observedLook = look;
            _dataItems.AddRange(look.AttachedBodyParts.SelectMany(static part => part.DecalEntries));
            look.OnDecalAdded += OnDecalAdded;
            look.OnDecalRemoved += OnDecalRemoved;
            OnItemSelected += OnDecalSelected;
            _defaultDecalsButton.SetIsOnNoNotify(look.defaultDecalsEnabled);
            ShowDefaultDecalsButton();
        }
        base.Setup();
        PutAddButtonFirst();
    }

    /// <summary>
    /// The button is there only while at least one listed decal is a default one, as it would have
    /// nothing to switch otherwise.
    /// </summary>
    private void ShowDefaultDecalsButton() => _defaultDecalsButton.SceneObject.SetActive(_dataItems.Exists(static decal => decal.isDefault));

    private void PutAddButtonFirst()
    {
        // The button takes index 0, so the rows begin at 1. OnDecalAdded relies on the same
        // numbers.
        _firstItemSiblingIndexOffset = 1;
        var element = Layout.GetChild(_addDecalBtn.Rect) ?? Layout.AddChild(_addDecalBtn.Rect);
        element.SetActive(true);
        Layout.SetSiblingIndex(element, 0);
    }

    /// <summary>
    /// Filtering can change what the layout shows, so the button is made active and moved to the
    /// front again afterwards.
    /// </summary>
    protected override void PostListFilter(int inShownItemsCount, int inNextIndex) => PutAddButtonFirst();

    protected override List<ActorInfoDecalEntry> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<ActorInfoDecalEntry> GetListItemPrefab() => _listItemTemplate;
    protected override UI_LazyListItemDetailPanel<ActorInfoDecalEntry> GetDetailPanelReference() => _detailPanelReference;
    /// <summary>
    /// Comparing b with a sorts by falling index: entries at 0, 1 and 2 appear as 2, 1, 0.
    /// </summary>
    protected override void SortData() => Sort((a, b) => _dataItems.IndexOf(b.data).CompareTo(_dataItems.IndexOf(a.data)));

    /// <summary>Opens a decal in the editor.</summary>
    private void OnDecalSelected(ActorInfoDecalEntry? inDecal)
    {
        if (inDecal is null)
            return;
        // Nobody can move what is hidden.
        if (inDecal.isDefault)
            UI_Stage_Avatar.EditedLook?.SetDefaultDecalsEnabled(true);
        _editDecalPageInfo.SetTitle("");
        _navigationController.NavigateForwardToPage(_editDecalPageInfo);
    }

    private void OnDecalAdded(ActorInfoDecalEntry inDecal)
    {
        // An entry that is listed already gets no second row. Index 1 is the place right after the
        // add button, so the new decal comes before the older ones.
        if (!_dataItems.Contains(inDecal))
            AddItem(inDecal, inFromSetup: false, inSiblingIndex: 1);
    }

    private void OnDecalRemoved(ActorInfoDecalEntry inDecal)
    {
        if (_dataItems.Contains(inDecal))
            RemoveItem(inDecal);
        ShowDefaultDecalsButton();
    }

    /// <summary>
    /// Also called by OnEnable for the first display. With a limit of 20, a count of 5 reads "05 /
    /// 20". At 20 the add button stops working, as 20 is not below 20, and only a number over the
    /// limit turns red.
    /// </summary>
    public void OnDecalCountChanged(int inCount)
    {
        if (Window.OrNull() is not { } window)
            return;
        string number = window.MaxDecalsExceeded ? $"<color=#{_redDecalCountColor.ToHex()}>{inCount:D2}</color>" : $"{inCount:D2}";
        if (_decalCountText.Exists())
            _decalCountText.Text = window.IsDesignerMode ? "No Limit" : $"{number} / {window.MaxDecals:D2}";
        _addDecalBtn.Interactable = inCount < window.MaxDecals;
    }

    [Callable]
    public void BtnClicked_AddDecal() => CoreWindowManager.OpenWindow<UI_Window_SelectDecal>(window => window.Setup(Add));

    private void Add(BaseDef def)
    {
        // The selection window holds this method as its callback and may call it after the list is
        // gone.
        if (!this.Exists())
            return;
        DeselectCurrentItem();
        if (UI_Stage_Avatar.EditedLook?.AddDecal(def) is not { } decal)
            return;
        // The decal is passed along because the panel may have no decal of its own yet, or still
        // show another one.
        _detailPanelReference.PositionDecalAtDefaultPosition(decal);
        // The editor of the decal before may have opened meanwhile. This list reads all decals again when it returns.
        if (IsOn)
            WaitController.DoAfterWait(SelectSeconds, () => SelectItem(decal)).SetID(this);
        else if (_detailPanelReference.IsOn)
            _detailPanelReference.Setup(decal);
    }

    [Callable]
    public void BtnClicked_RemoveAllDecals() => AskToRemoveAll().FireAndForget();

    /// <summary>The question closes with the mirror, for example when the leader of a party takes the player along.</summary>
    private async Task AskToRemoveAll()
    {
        bool isSure = await UI_Window_YesNoPopup.Ask(
            LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_REMOVEDECALSMESSAGE),
            LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_REMOVEDECALS),
            prefersNo: true, isQueued: true, isSettled: () => !this.Exists());
        if (isSure)
            UI_Stage_Avatar.EditedLook?.RemoveAllDecals();
    }

    [Callable]
    public void ToggleBtnClicked_ShowDefaultDecals(bool inOn)
    {
        // The look has to change before the rows are shown again, because a row asks the look
        // whether its decal is visible.
        UI_Stage_Avatar.EditedLook?.SetDefaultDecalsEnabled(inOn);
        // Rows call this method too, when they show a default decal. The button wasn't clicked
        // then and has to be set from here.
        _defaultDecalsButton.SetIsOnNoNotify(inOn);
        foreach (var decal in _dataItems.Where(static decal => decal.isDefault))
            ShowAgain(decal);
    }
}
