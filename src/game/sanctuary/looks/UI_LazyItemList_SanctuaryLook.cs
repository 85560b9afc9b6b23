/// <summary>Base of lists with the saved looks of one home. Empty places come last.</summary>
public abstract class UI_LazyItemList_SavedHomes : UI_LazyItemList<SanctuaryLookItemComponent>
{
    /// <summary>
    /// GetDataItems hands out this very list, so CollectLooks refills it instead of making a new
    /// one.
    /// </summary>
    protected readonly List<SanctuaryLookItemComponent> _dataItems = [];

    /// <summary>
    /// The name is read only for looks that aren't empty, and those must have one.
    /// </summary>
    public static string NameOf(SanctuaryLookItemComponent look) =>
        look.IsEmpty ? LocalizationChartData.GetString(LocalizationDefDefines.LOOK_EMPTY) : look.Name!;

    /// <summary>
    /// Leaves out primary looks and those of other kinds of home. Without an inventory the list
    /// ends up empty. A null id matches looks that have no class definition, as both sides are null
    /// then.
    /// </summary>
    protected void CollectLooks(string? sanctuaryClassDefId)
    {
        _dataItems.Clear();
        if (UserManager.Me?.Inventory is { } inventory)
        {
            _dataItems.AddRange(inventory.GetAllWithComponentAs<SanctuaryLookItemComponent>()
                .Where(look => !look.IsPrimaryLook && look.ClassDefComponent?.defID == sanctuaryClassDefId));
        }
    }

    protected override void OnDisable()
    {
        ClearAllData();
        _dataItems.Clear();
    }

    protected override List<SanctuaryLookItemComponent> GetDataItems() => _dataItems;
    protected override string GetDataItemName(SanctuaryLookItemComponent inData) => NameOf(inData);

    /// <summary>
    /// False sorts before true, so without a search "Attic", an empty place and "Barn" become
    /// "Attic", "Barn", empty place. During a search, or between two looks of the same sort, ByName
    /// alone decides.
    /// </summary>
    protected override void SortData() => Sort((a, b) =>
        CurrentSearchString.Length == 0 && a.data.IsEmpty != b.data.IsEmpty ? a.data.IsEmpty.CompareTo(b.data.IsEmpty) : ByName(a, b));
}

/// <summary>Lists the saved looks of the home in which the player lives. A click loads one.</summary>
public class UI_LazyItemList_SanctuaryLook : UI_LazyItemList_SavedHomes
{
    [Authored] private UI_LazyListItem_SanctuaryLook _itemTemplateReference;

    public static SanctuaryLookItemComponent? CurrentPrimaryLook => UserManager.Me?.ActiveSanctuaryLookItem;

    /// <summary>
    /// Paired with OnDisable. Without the removal there, each reopening would add the handler
    /// again, and one click would ask several times.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        OnItemSelected += ItemSelected;
    }

    protected override void OnDisable()
    {
        OnItemSelected -= ItemSelected;
        base.OnDisable();
    }

    /// <summary>
    /// The looks are collected first, so that the base class finds them when it asks for the data.
    /// </summary>
    public override void Setup()
    {
        CollectLooks(CurrentPrimaryLook?.ClassDefComponent?.defID);
        base.Setup();
    }

    /// <summary>
    /// Asks the player before a saved look replaces the furniture that stands in the home now. An empty place doesn't stay selected.
    /// </summary>
    private void ItemSelected(SanctuaryLookItemComponent? inLook) => AskToLoad(inLook).FireAndForget();

    private async Task AskToLoad(SanctuaryLookItemComponent? inLook)
    {
        if (inLook is null)
            return;
        // An empty place skips the question and goes straight to the deselection below, as does a
        // "no". The list can be destroyed while the question is open, so it is checked before it
        // is touched again.
        if (!inLook.IsEmpty && await UI_Window_YesNoPopup.Ask(LocalizationChartData.GetString(LocalizationDefDefines.HOMELOOK_LOADMESSAGE),
            LocalizationChartData.GetString(LocalizationDefDefines.HOMELOOK_LOAD), prefersNo: true))
        {
            // LoadSanctuaryLook does nothing if this look is already the active one.
            CoreWindowManager.CloseWindow<UI_Window_SanctuaryDecorate>();
            SanctuaryController.LoadSanctuaryLook(inLook);
        }
        else if (this.Exists())
            DeselectCurrentItem();
    }

    protected override UI_LazyListItem<SanctuaryLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
}

/// <summary>A row for one saved look of a home.</summary>
public class UI_LazyListItem_SanctuaryLook : UI_LazyListItem<SanctuaryLookItemComponent>
{
    [Authored] private UI_SanctuaryLookImage _itemImage;
    [Authored] private KxTextLabel _nameText;

    /// <summary>
    /// Saving can change a look while its row is on screen. Only the active row with the same item
    /// id redraws itself.
    /// </summary>
    protected override void OnCreate() => this.Listen<SanctuaryLookSaveResponse>(answer =>
    {
        if (SceneObject.Active && answer.ItemId == Data?.item.Id)
            Refresh();
    });

    public override void Setup(Action<UI_LazyListItem<SanctuaryLookItemComponent>> inOnClicked, SanctuaryLookItemComponent inData,
        UI_LazyItemList<SanctuaryLookItemComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        Refresh();
        // Starts the row unselected through the call that doesn't notify, so that filling the list
        // isn't taken for a click.
        Button.OrNull()?.SetIsOnNoNotify(false);
    }

    /// <summary>
    /// Runs from Setup and after a save. Without data, the name is blank. Names go through
    /// Markup.Literal, so that characters in them aren't read as markup.
    /// </summary>
    public override void Refresh()
    {
        base.Refresh();
        _itemImage.Setup(Data);
        _nameText.Text = Data is { } look ? Markup.Literal(UI_LazyItemList_SavedHomes.NameOf(look)) : "";
    }
}
