/// <summary>
/// Base of small windows in which people who make content choose a definition. The window closes after the choice. Closing it in any other
/// way chooses nothing.
/// </summary>
public abstract class UI_Window_DefPicker<T> : UI_Window where T : DefComponent
{
    private Action<T>? _onItemChosenCallback;

    protected abstract UI_LazyItemList<T> ItemList { get; }

    public void Setup(Action<T>? callback) => _onItemChosenCallback = callback;

    public override void OnOpen()
    {
        base.OnOpen();
        ItemList.OnItemClicked += OnItemChosen;
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        ItemList.OnItemClicked -= OnItemChosen;
    }

    public void OnItemChosen(T def)
    {
        _onItemChosenCallback?.Invoke(def);
        Close();
    }
}

/// <summary>Base of the lists in those windows.</summary>
public abstract class UI_LazyItemList_DefPicker<T> : UI_LazyItemList<T> where T : DefComponent
{
    private List<T> _dataItems = [];

    protected abstract IEnumerable<T> FindItems();

    public override void Setup()
    {
        ClearAllData();
        _dataItems = [.. FindItems()];
        base.Setup();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ClearAllData();
    }

    protected override List<T> GetDataItems() => _dataItems;
    protected override string GetDataItemName(T inData) => inData.GetComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? inData.defName;
    protected override List<string> GetDataItemFilters(T inData) => inData.GetComponent<FilterDefComponent>()?.Filters ?? [];
    protected override List<string> GetDataItemTags(T inData) => inData.GetComponent<TagDefComponent>()?.Tags ?? [];
}
