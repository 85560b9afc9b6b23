/// <summary>One thing that the player owns.</summary>
public class UI_LazyListItem_ItemInventory : UI_LazyListItem_Item
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private SceneObject _unreadGroup;

    protected override void OnStart()
    {
        base.OnStart();
        CoreMessageManager.AddListener<InventoryItemChangedEvent>(OnItemChanged);
    }

    protected override void OnDestroy() => CoreMessageManager.RemoveListener<InventoryItemChangedEvent>(OnItemChanged);

    protected override void OnEnable()
    {
        // The row fades in whenever it is enabled. An earlier fade is stopped first, then alpha
        // starts from 0 again.
        Tweens.Kill(_canvasGroup);
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, FadeSeconds);
    }

    public override void Setup(Action<UI_LazyListItem<Item>> inOnClicked, Item inData, UI_LazyItemList<Item> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        RefreshUnread();
    }

    public override void Refresh()
    {
        base.Refresh();
        RefreshUnread();
    }

    /// <summary>
    /// The mark is hidden for a row without data, for a read item and while the manager is missing,
    /// since null == true is false.
    /// </summary>
    public void RefreshUnread() => _unreadGroup.SetActive(Data is not null && InventoryHelperManager.instance.OrNull()?.ItemIsUnread(Data) == true);

    private void OnItemChanged(InventoryItemChangedEvent changed)
    {
        // The event isn't meant for one row alone, so a row that shows another item skips it.
        if (changed.Item == Data)
            Refresh();
    }
}
