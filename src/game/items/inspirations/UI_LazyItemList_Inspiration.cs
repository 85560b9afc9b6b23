/// <summary>The player's sketches, except for those that the content no longer has.</summary>
public class UI_LazyItemList_Inspiration : UI_LazyItemList<InspirationItemComponent>
{
    [Authored] private UI_LazyListItem_Inspiration _itemTemplateReference;

    private List<InspirationItemComponent> _dataItems = [];

    public override void Setup()
    {
        ClearAllData();
        _dataItems = [.. (UserManager.Me?.Inventory.GetAllWithComponentAs<InspirationItemComponent>() ?? [])
            .Where(static sketch => sketch.item.Def is not null)];
        base.Setup();
    }

    /// <summary>Adds a sketch that the player has got since the list opened. Its message may have been late.</summary>
    /// <returns>False if the item isn't a sketch, or is listed already.</returns>
    public bool AddNew(Item item) =>
        item.Def is not null && item.GetComponent<InspirationItemComponent>() is { } sketch && !_dataItems.Contains(sketch) && AddItem(sketch);

    protected override List<InspirationItemComponent> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<InspirationItemComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override string GetDataItemName(InspirationItemComponent inData) =>
        inData.item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "Missing";
}

/// <summary>A sketch in the list. A click puts it into the thought bubble, or takes it out.</summary>
public class UI_LazyListItem_Inspiration : UI_LazyListItem<InspirationItemComponent>
{
    /// <summary>Seconds before a row loads its picture. Rows that only scroll by don't load theirs.</summary>
    private const float IconDelay = 0.15f;

    [Authored] private TexturePicture _iconImage;
    [Authored] private KxTextLabel _nameText;

    private UI_Window_Inspirations? _inspirationWindow;
    private Tween? _iconLoad;

    public override void Setup(Action<UI_LazyListItem<InspirationItemComponent>> inOnClicked, InspirationItemComponent inData,
        UI_LazyItemList<InspirationItemComponent> inItemList)
    {
        if (Data == inData)
            return;
        base.Setup(inOnClicked, inData, inItemList);
        if (!_inspirationWindow.Exists())
        {
            _inspirationWindow = GetInParents<UI_Window_Inspirations>()!;
            _inspirationWindow.OnInspirationAdded += RefreshIfMine;
            _inspirationWindow.OnInspirationRemoved += RefreshIfMine;
        }
        _nameText.Text = inData.item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "Missing";
        _iconLoad?.Kill();
        IconManager.instance.OrFail().ReleaseIconFromRawImage(_iconImage);
        _iconImage.SceneObject.SetActive(false);
        _iconLoad = Tweens.Call(IconDelay, () => LoadIcon(inData.item), this);
        Refresh();
    }

    private void LoadIcon(Item sketch)
    {
        _iconImage.SceneObject.SetActive(true);
        IconManager.instance.OrFail().AssignIconToRawImage(sketch, null, null, _iconImage, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
    }

    private void RefreshIfMine(InspirationItemComponent changed)
    {
        if (changed == Data)
            Refresh();
    }

    public override void Refresh() =>
        Button.OrNull()?.SetIsOnNoNotify(Data is not null && _inspirationWindow.OrNull()?.InspirationIsAdded(Data) == true);

    /// <summary>Does nothing: the row shows whether the sketch is in the bubble.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }

    protected override void OnClicked()
    {
        base.OnClicked();
        if (Data is null || _inspirationWindow.OrNull() is not { } window)
            return;
        if (window.InspirationIsAdded(Data))
            window.RemoveInspiration(Data);
        else
            window.AddInspiration(Data);
        Refresh();
    }
}
