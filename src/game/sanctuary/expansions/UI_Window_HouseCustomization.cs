/// <summary>Lets players choose in which of their homes they live. The choice takes effect when the window closes.</summary>
public class UI_Window_HouseCustomization : FullScreenWindow
{
    [Authored] private UI_StageSubjectPositioner _stageSubjectPositioner;
    [Authored] private UI_LazyItemList_House _itemList;
    [Authored] private UI_HouseOffer _offer;

    private UI_Stage_House? _stage;
    private Routine? _stageLoad;

    public UI_StageSubjectPositioner StageSubjectPositioner => _stageSubjectPositioner;

    /// <summary>The main look of the home on the stage. Null if the player lives there already, or doesn't have it.</summary>
    public string? ChosenHome =>
        _stage.OrNull()?.SanctuaryLook?.item.Id is { } shown && shown != UserManager.Me?.ActiveSanctuaryLookItem?.item.Id ? shown : null;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_HouseCustomization>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_HouseCustomization>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_HouseCustomization>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<UIHouseStageLoadedMessage>(OnHouseStageLoaded);
        this.Listen<UIHouseStageInitializedMessage>(OnHouseStageInitialized);
        // Players who have gone away would lose their choice with the connection.
        this.Listen<PlayerAwayMessage>(_ =>
        {
            if (ChosenHome is not null)
                Close();
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        _stageLoad = RoomManager.instance.OrFail().AddLevel(LevelDefDefines.UI_HOUSESTAGE);
    }

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        yield return UI_Stage.WaitFor(() => _stage.Exists());
        PlayOpenAnimation();
    }

    public void OnHouseStageLoaded(UIHouseStageLoadedMessage inMessage)
    {
        if (_stage.Exists())
            return;
        _stage = inMessage.stage;
        _stageSubjectPositioner.Setup(canvas.OrNull()?.Outermost.Camera, _stage);
        _stage.Setup(null);
    }

    public void OnHouseStageInitialized(UIHouseStageInitializedMessage inMessage)
    {
        inMessage.stage.OnCurrentHouseChanged += OnCurrentHouseChanged;
        _itemList.ManualSetup();
        _offer.Refresh();
    }

    /// <summary>Shows a home that the player has just bought. They live there as soon as they close the window.</summary>
    public void ShowNewHome(SanctuaryClassDefComponent inHome)
    {
        _itemList.ManualSetup();
        _offer.Refresh();
        if (_itemList.Find(inHome) is { } look)
            _stage.OrNull()?.SetItem(look.item).FireAndForget();
    }

    public void OnCurrentHouseChanged(SanctuaryLookItemComponent? inLook) => _itemList.OrNull()?.RefreshAll();

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        if (ChosenHome is { } home)
            SanctuaryController.MoveInto(home).FireAndForget();
        if (_stage.Exists())
            _stage.RemoveScene(LevelDefDefines.UI_HOUSESTAGE);
        else
        {
            UI_Stage.RemoveOnceLoaded(LevelDefDefines.UI_HOUSESTAGE, _stageLoad,
                static () => CoreWindowManager.GetWindow<UI_Window_HouseCustomization>().OrNull() is { IsOpenOrOpening: true });
        }
        (_stage, _stageLoad) = (null, null);
    }
}

/// <summary>Lists the player's homes by their main looks.</summary>
public class UI_LazyItemList_House : UI_LazyItemList<SanctuaryLookItemComponent>
{
    [Authored] private UI_LazyListItem_House _itemTemplateReference;

    private readonly List<SanctuaryLookItemComponent> _dataItems = [];

    public void ManualSetup() => Setup();

    public override void Setup()
    {
        _dataItems.Clear();
        if (UserManager.Me?.Inventory is { } inventory)
            _dataItems.AddRange(inventory.GetAllWithComponentAs<SanctuaryLookItemComponent>().Where(static look => look.IsPrimaryLook));
        base.Setup();
    }

    public void RefreshAll()
    {
        foreach (var look in _dataItems)
            RowOf(look).OrNull()?.Refresh();
    }

    /// <summary>The player's look of a home. Null if they don't have that home.</summary>
    public SanctuaryLookItemComponent? Find(SanctuaryClassDefComponent home) =>
        _dataItems.Find(look => look.ClassDefComponent?.defID == home.defID);

    public static string NameOf(SanctuaryLookItemComponent look) =>
        look.ClassDefComponent?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";

    protected override List<SanctuaryLookItemComponent> GetDataItems() => _dataItems;
    protected override string GetDataItemName(SanctuaryLookItemComponent inData) => NameOf(inData);
    protected override UI_LazyListItem<SanctuaryLookItemComponent> GetListItemPrefab() => _itemTemplateReference;
}

/// <summary>A row for one of the player's homes. A click puts its house on the stage.</summary>
public class UI_LazyListItem_House : UI_LazyListItem<SanctuaryLookItemComponent>
{
    [Authored] private UI_ItemImage _itemImage;
    [Authored] private KxTextLabel _nameText;
    [Authored] private SceneObject _equippedIcon;

    private bool _isEquipped;

    public override void Setup(Action<UI_LazyListItem<SanctuaryLookItemComponent>> inOnClicked, SanctuaryLookItemComponent inData,
        UI_LazyItemList<SanctuaryLookItemComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _nameText.Text = UI_LazyItemList_House.NameOf(inData);
        _itemImage.Setup(inData.GetHouseItem()?.item);
        RefreshEquipped();
    }

    public void RefreshEquipped()
    {
        _isEquipped = Data is not null && UI_Stage_House.instance.OrNull()?.SanctuaryLook == Data;
        Button.OrNull()?.SetIsOnNoNotify(_isEquipped);
        _equippedIcon.SetActive(_isEquipped);
    }

    public override void Refresh()
    {
        base.Refresh();
        RefreshEquipped();
    }

    /// <summary>Does nothing: the row of the house on the stage is marked, not the clicked one.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }

    protected override void OnClicked()
    {
        base.OnClicked();
        if (!_isEquipped && Data is { } look)
            UI_Stage_House.instance.OrNull()?.SetItem(look.item).FireAndForget();
    }
}
