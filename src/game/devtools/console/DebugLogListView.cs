/*
 * Lays out the rows of a DebugLogBook by arithmetic: all have the same height except the open one,
 * which pushes those below it down by ExtraHeight. ShowRows runs each frame, turns the scroll
 * position into a range of rows, and moves items between logItemsAtIndices and the pool.
 * OnLogEntriesUpdated also sets the height of the content and fills the visible rows again, which
 * is needed whenever the book has changed. Nothing is shown until Show has handed over a book.
 */
namespace Kx.Debug;

/// <summary>
/// The rows of the log. Only those that can be seen exist, so that any number of lines costs the same. A click opens a row: it then shows the
/// whole line with the calls that led to it.
/// </summary>
public class DebugLogListView : BehaviourBase, IResizeHandler
{
    private const int None = -1;

    [Authored] private Rect viewportTransform;
    [Authored] private DebugLogItem _itemTemplate;
    [Authored] private float logItemHeight = 30;
    [Authored] private Color logItemNormalColor1;
    [Authored] private Color logItemNormalColor2;
    [Authored] private Color logItemSelectedColor;

    private readonly Dictionary<int, DebugLogItem> logItemsAtIndices = [];
    private readonly Stack<DebugLogItem> pooledLogItems = [];
    private readonly List<int> _gone = [];
    private DebugLogBook? _book;
    private int indexOfSelectedLogEntry = None;
    private float heightOfSelectedLogEntry;

    /// <summary>
    /// What the open row adds to the plain height: 90 high instead of 30 gives 60.
    /// </summary>
    private float ExtraHeight => indexOfSelectedLogEntry == None ? 0 : heightOfSelectedLogEntry - logItemHeight;

    internal void Show(DebugLogBook book)
    {
        _book = book;
        Rebuild();
    }

    /// <summary>Fills all rows anew.</summary>
    public void Rebuild()
    {
        foreach (var item in logItemsAtIndices.Values)
            PoolLogItem(item);
        logItemsAtIndices.Clear();
        OnLogEntriesUpdated();
    }

    /// <summary>
    /// The selection is checked first, because the height of the content depends on it: 100 rows of
    /// 30 with 60 extra make 3060. Rows that were visible before are filled again too, since their
    /// index may now stand for another line or their count may have grown.
    /// </summary>
    public void OnLogEntriesUpdated()
    {
        if (_book is null)
            return;
        // The book may have begun anew.
        if (indexOfSelectedLogEntry >= _book.Count)
            indexOfSelectedLogEntry = None;
        Rect.SizeOffset = Rect.SizeOffset with { Y = MathF.Max(1, _book.Count * logItemHeight + ExtraHeight) };
        ShowRows();
        foreach (var (index, item) in logItemsAtIndices)
            Fill(item, index);
    }

    protected override void OnLateUpdate()
    {
        if (_book is not null)
            ShowRows();
    }

    void IResizeHandler.OnResized() => ShowRows();

    /// <summary>Makes rows for all lines in the viewport, and takes back the others.</summary>
    private void ShowRows()
    {
        if (_book is null)
            return;
        float top = Rect.AnchoredPosition.Y, bottom = top + viewportTransform.Height;
        // An empty book gives last = -1, so the loop below makes no rows and those left over are
        // taken back.
        int first = Math.Max(0, IndexAt(top)), last = Math.Min(_book.Count - 1, IndexAt(bottom));
        _gone.Clear();
        foreach (int index in logItemsAtIndices.Keys)
        {
            if (index < first || index > last)
                _gone.Add(index);
        }
        // Rows are taken back before new ones are made, so that scrolling reuses them and the
        // template is copied only when the pool is empty.
        foreach (int index in _gone)
        {
            PoolLogItem(logItemsAtIndices[index]);
            logItemsAtIndices.Remove(index);
        }
        for (int i = first; i <= last; i++)
        {
            if (!logItemsAtIndices.ContainsKey(i))
                Fill(logItemsAtIndices[i] = PopLogItem(), i);
        }
    }

    /// <summary>
    /// Finds the row at a distance from the top, the reverse of the offset in Fill. With rows of 30
    /// and row 2 open at 90, row 2 covers 60 to 150: 45 gives row 1, 100 gives row 2, and 160 gives
    /// (160 - 60) / 30, row 3.
    /// </summary>
    private int IndexAt(float offset)
    {
        float selectedEnd = indexOfSelectedLogEntry * logItemHeight + heightOfSelectedLogEntry;
        if (indexOfSelectedLogEntry == None || offset < indexOfSelectedLogEntry * logItemHeight)
            return (int)MathF.Floor(offset / logItemHeight);
        return offset < selectedEnd ? indexOfSelectedLogEntry : (int)MathF.Floor((offset - ExtraHeight) / logItemHeight);
    }

    private void Fill(DebugLogItem item, int index)
    {
        bool isSelected = index == indexOfSelectedLogEntry;
        float offset = index * logItemHeight + (indexOfSelectedLogEntry != None && index > indexOfSelectedLogEntry ? ExtraHeight : 0);
        item.Rect.AnchoredPosition = new Vector2(0, -offset);
        item.Rect.SizeOffset = item.Rect.SizeOffset with { Y = isSelected ? heightOfSelectedLogEntry : logItemHeight };
        item.Show(_book![index], index, isSelected, _book.isCollapseOn);
        item.SetColor(isSelected ? logItemSelectedColor : index % 2 == 0 ? logItemNormalColor1 : logItemNormalColor2);
    }

    private DebugLogItem PopLogItem()
    {
        var item = pooledLogItems.Count > 0 ? pooledLogItems.Pop() : _itemTemplate.Copy(SceneObject);
        item.SceneObject.SetActive(true);
        return item;
    }

    private void PoolLogItem(DebugLogItem item)
    {
        item.SceneObject.SetActive(false);
        pooledLogItems.Push(item);
    }

    /// <summary>
    /// Changes only the index. The rows look as before until Rebuild or OnLogEntriesUpdated runs.
    /// </summary>
    public void DeselectSelectedLogItem() => indexOfSelectedLogEntry = None;

    public void OnLogItemClicked(DebugLogItem item)
    {
        bool isOpen = item.Index == indexOfSelectedLogEntry;
        DeselectSelectedLogItem();
        if (!isOpen)
        {
            indexOfSelectedLogEntry = item.Index;
            // Measured before Rebuild, while the item still holds the clicked entry. The lower
            // bound keeps ExtraHeight from becoming negative.
            heightOfSelectedLogEntry = MathF.Max(logItemHeight, item.HeightWhenOpen());
        }
        Rebuild();
    }
}
