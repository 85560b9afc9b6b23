using Services.Chat;

/// <summary>Lists chat messages. Each row is as high as its text. A hidden label measures the texts.</summary>
public class UI_LazyItemList_ChatEntry : UI_LazyItemList<ChatEntry>
{
    [Authored] private UI_LazyListItem_ChatEntry _listItemPrefab;
    [Authored] private UI_LazyListItemDetailPanel_ChatEntry? _detailPanel;
    [Authored] private KxTextLabel? _sizeCalculationTarget;

    private List<ChatEntry> _dataItems = [];

    protected override void OnEnable()
    {
        base.OnEnable();
        Layout.SetDirty();
    }

    public void Setup(List<ChatEntry> entries)
    {
        // All lists share this row. Players choose the size of its text in the chat window.
        _sizeCalculationTarget.OrNull()?.FontSize = _listItemPrefab.TextSize;
        if (_dataItems.Count > 0)
            ClearAllData();
        _dataItems = [.. entries];
        Setup();
    }

    protected override void SortData() { }
    protected override UI_LazyListItem<ChatEntry> GetListItemPrefab() => _listItemPrefab;
    protected override UI_LazyListItemDetailPanel<ChatEntry>? GetDetailPanelReference() => _detailPanel;
    protected override List<ChatEntry> GetDataItems() => _dataItems;
    protected override string GetDataItemName(ChatEntry inData) => "";

    protected override LazyLayoutInfo CreateLayoutInfo(ChatEntry inItem)
    {
        if (!_sizeCalculationTarget.Exists())
            return base.CreateLayoutInfo(inItem);
        var size = GetItemSize(inItem);
        return new LazyLayoutInfo { preferredWidth = size.X, preferredHeight = size.Y };
    }

    public Vector2 GetItemSize(ChatEntry entry)
    {
        float width = Layout.Rect.Width - Layout.padding.Horizontal;
        string text = $"{entry.DisplayData.DisplayName}: {entry.DisplayData.DisplayMessage}";
        return new Vector2(width, _sizeCalculationTarget.OrNull()?.PreferredSize(text, width).Y ?? 0);
    }

    /// <summary>Measures all rows again, after the width of the list or the size of the text has changed.</summary>
    public void RefreshItemSizes()
    {
        foreach (var item in Items)
        {
            var size = GetItemSize(item.data);
            (item.layoutElement.layoutInfo.preferredWidth, item.layoutElement.layoutInfo.preferredHeight) = (size.X, size.Y);
        }
        Layout.SetDirty();
    }

    public void SetTextSize(int textSize)
    {
        _listItemPrefab.SetTextSize(textSize);
        foreach (var row in Pool?.GetAllLivingItems() ?? [])
            ((UI_LazyListItem_ChatEntry)row).SetTextSize(textSize);
        if (_sizeCalculationTarget.Exists())
            _sizeCalculationTarget.FontSize = textSize;
        RefreshItemSizes();
    }
}

public class UI_LazyListItemDetailPanel_ChatEntry : UI_LazyListItemDetailPanel<ChatEntry>;
