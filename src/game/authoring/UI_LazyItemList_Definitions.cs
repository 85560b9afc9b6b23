/// <summary>The charts of the authoring tool.</summary>
public class UI_LazyItemList_Charts : UI_LazyItemList<PropertyEditor.Chart>
{
    [Authored] private UI_LazyListItem_Chart _row;

    private List<PropertyEditor.Chart> _charts = [];

    protected override UI_LazyListItem<PropertyEditor.Chart> GetListItemPrefab() => _row;
    protected override List<PropertyEditor.Chart> GetDataItems() => _charts;

    /// <summary>Does nothing: the service sorts them.</summary>
    protected override void SortData() { }

    public void Show(IReadOnlyList<PropertyEditor.Chart> charts)
    {
        // The same charts in the same order keep their rows, and only the texts are drawn again,
        // since a dot may have come or gone.
        if (_charts.SequenceEqual(charts))
        {
            RefreshRows();
            return;
        }
        ClearAllData();
        _charts = [.. charts];
        Setup();
    }

    public void RefreshRows()
    {
        // A chart can be without a row, and is then passed over. A row made later draws itself in
        // its Setup.
        foreach (var row in _charts.Select(RowOf))
            row.OrNull()?.Refresh();
    }
}

public class UI_LazyListItem_Chart : UI_LazyListItem<PropertyEditor.Chart>
{
    [Authored] private KxTextLabel _text;

    public override void Setup(
        Action<UI_LazyListItem<PropertyEditor.Chart>> inOnClicked, PropertyEditor.Chart inData, UI_LazyItemList<PropertyEditor.Chart> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        Refresh();
    }

    public override void Refresh() => _text.Text = Markup.Literal(Data?.label) + (Data is { IsDirty: true } ? " •" : "");
}

/// <summary>The definitions of a chart in the authoring tool. Those with changes that were not sent yet have a dot.</summary>
public class UI_LazyItemList_Definitions : UI_LazyItemList<PropertyEditor.DefEntry>
{
    [Authored] private UI_LazyListItem_Definition _row;

    /// <summary>
    /// This is the list that the caller gave to Show, not a copy. New content needs a new list: the
    /// same one, changed and passed again, would equal itself, and Show would only refresh the
    /// rows.
    /// </summary>
    private List<PropertyEditor.DefEntry> _entries = [];

    /// <summary>Definitions that were chosen before the selected one, and that get the same edits.</summary>
    public HashSet<PropertyEditor.DefEntry> Others { get; } = [];

    protected override UI_LazyListItem<PropertyEditor.DefEntry> GetListItemPrefab() => _row;
    protected override List<PropertyEditor.DefEntry> GetDataItems() => _entries;
    protected override string GetDataItemName(PropertyEditor.DefEntry inData) => $"{inData.SearchLabel} {inData.defID}";

    /// <summary>Most charts keep the order in which they are stored: it holds together what belongs together.</summary>
    protected override void SortData()
    {
        // The first entry's chart decides for the whole list, and an empty list is left alone. A
        // parent chart named "Image" is matched with the ChartName "ImageChart".
        if (_entries is [var first, ..]
            && Objects.All<ChartDataObject>().Exists(chart => chart.SortInEditor && chart.ChartName == $"{first.parentChart.name}Chart"))
            Sort(static (a, b) => StringComparer.OrdinalIgnoreCase.Compare(a.data.DefName, b.data.DefName));
    }

    public void Show(List<PropertyEditor.DefEntry> entries)
    {
        if (_entries.SequenceEqual(entries))
        {
            // The list stays where it was scrolled to.
            RefreshRows();
            return;
        }
        ClearAllData();
        _entries = entries;
        Setup();
    }

    public void RefreshRows()
    {
        foreach (var row in _entries.Select(RowOf))
            row.OrNull()?.Refresh();
    }
}

public class UI_LazyListItem_Definition : UI_LazyListItem<PropertyEditor.DefEntry>
{
    [Authored] private KxTextLabel _text;

    public override void Setup(Action<UI_LazyListItem<PropertyEditor.DefEntry>> inOnClicked, PropertyEditor.DefEntry inData,
        UI_LazyItemList<PropertyEditor.DefEntry> inItemList)
    {
        // This has to come before Refresh, which reads Data and relies on ItemList not being null.
        base.Setup(inOnClicked, inData, inItemList);
        Refresh();
    }

    public override void Refresh()
    {
        // Deletion is tested first because BtnClicked_Delete also makes the entry dirty, and the
        // dot would otherwise hide it.
        _text.Text = Markup.Literal(Data?.DefName) + (Data is { MarkForDelete: true } ? " (deleted)" : Data is { IsDirty: true } ? " •" : "");
        // The mark is renewed here too, because Choose changes Others and then only calls
        // RefreshRows.
        MarkAsSelected(Data == ItemList!.CurrentlySelectedData);
    }

    /// <summary>
    /// A row in Others stays marked even when false is passed. If A is shown and B is clicked with
    /// the shortcut key held, A moves into Others and keeps its mark beside B. The cast means that
    /// these rows work only in a UI_LazyItemList_Definitions.
    /// </summary>
    public override void MarkAsSelected(bool inIsSelected) =>
        base.MarkAsSelected(inIsSelected || ((UI_LazyItemList_Definitions)ItemList!).Others.Contains(Data!));
}
