/// <summary>
/// A grid for any number of items that only has the cells in view. When it scrolls, cells that leave the view come back at the other end.
/// </summary>
public class PooledGridLayoutGroup : GridLayout
{
    /// <summary>Cells change ends when they are this share of the overflow outside the view.</summary>
    private const float MarginShare = 0.7f;

    [Authored] private int _itemCount;
    [Authored] private PooledGridLayoutElement _itemPrefab;
    [Authored] private ScrollView _scrollRect;

    private readonly List<PooledGridLayoutElement> _elements = [];
    private int _lowerElementIndex;

    /// <summary>The length beyond the view that is filled with cells.</summary>
    public float ViewportOverflow { get; set; }

    public int ItemCount
    {
        get => _itemCount;
        set
        {
            _itemCount = value;
            if (IsOn)
                CreateElements();
        }
    }

    /// <summary>The cells, in the order of their items.</summary>
    public IReadOnlyList<PooledGridLayoutElement> Elements => _elements;

    /// <summary>The axis along which new lines are added.</summary>
    private int LineAxis => FillsColumns ? 0 : 1;

    private int CellsPerLine => Limit == (FillsColumns ? GridLimit.Rows : GridLimit.Columns) ? Count
        : Limit == GridLimit.Flexible ? Fitting(1 - LineAxis) : Math.Max(1, (_itemCount + Count - 1) / Count);

    private int Lines => (_itemCount + CellsPerLine - 1) / CellsPerLine;

    private bool BeginsAtEnd(int axis) =>
        Corner == GridCorner.BottomRight || Corner == (axis == 0 ? GridCorner.TopRight : GridCorner.BottomLeft);

    protected override void OnStart()
    {
        if (_scrollRect.Horizontal && _scrollRect.Vertical)
            Dbg.LogError("Omnidirectional Scroll Rect Not Supported! Should change to be just horizontal or vertical", this);
        _scrollRect.onScroll.Add(OnScroll);
        AutoSetViewportOverflow();
        CreateElements();
    }

    protected override void OnDestroy() => _scrollRect.OrNull()?.onScroll.Remove(OnScroll);

    private void OnScroll(Vector2 position) => UpdateElementIndices();

    public void AutoSetViewportOverflow()
    {
        int axis = Limit == GridLimit.Columns ? 1 : 0;
        ViewportOverflow = 2 * (CellSize[axis] + Spacing[axis]);
    }

    private int CalculateVisibleElements()
    {
        int axis = LineAxis;
        float room = _scrollRect.Viewport.Size[axis] + ViewportOverflow;
        return Math.Min((int)MathF.Ceiling(room / (CellSize[axis] + Spacing[axis] * 0.5f)) * CellsPerLine, _itemCount);
    }

    public void CreateElements()
    {
        foreach (var old in _elements)
            old.SceneObject.Destroy();
        _elements.Clear();
        _lowerElementIndex = 0;
        Rect.AnchoredPosition = Vector2.Zero;
        int count = CalculateVisibleElements();
        for (int i = 0; i < count; i++)
        {
            var element = _itemPrefab.Copy(SceneObject);
            element.SceneObject.SetActive(true);
            element.Setup(i);
            _elements.Add(element);
        }
        MarkLayout();
    }

    /// <summary>Shows all items again, because they have changed.</summary>
    public void RefreshElements()
    {
        foreach (var element in _elements)
            element.Setup(element.elementIndex);
    }

    /// <summary>Gives cells that have left the view the next items at the other end.</summary>
    public void UpdateElementIndices()
    {
        if (_elements.Count == 0)
            return;
        int before = _lowerElementIndex, low = BeginsAtEnd(LineAxis) ? 1 : -1;
        while (_lowerElementIndex + _elements.Count < _itemCount && SideOf(_lowerElementIndex) == low)
            Move(0, _elements.Count - 1, _lowerElementIndex++ + _elements.Count);
        while (_lowerElementIndex > 0 && SideOf(_lowerElementIndex + _elements.Count - 1) == -low)
            Move(_elements.Count - 1, 0, --_lowerElementIndex);
        if (before != _lowerElementIndex)
            MarkLayout();
    }

    private void Move(int from, int to, int item)
    {
        var element = _elements[from];
        _elements.RemoveAt(from);
        _elements.Insert(to, element);
        element.Setup(item);
    }

    /// <returns>-1 if an item's cell is wholly before the view, 1 if it is behind it, 0 if it is in view.</returns>
    private int SideOf(int item)
    {
        int axis = LineAxis, line = item / CellsPerLine;
        if (BeginsAtEnd(axis))
            line = Lines - 1 - line;
        var view = _scrollRect.Viewport;
        var corner = view.ToLocal(Rect.ToWorld(new Vector3(Rect.Area.Left, Rect.Area.Top, 0)));
        float start = axis == 0 ? corner.X - view.Area.Left : view.Area.Top - corner.Y;
        start += Padding.Start(axis) + line * (CellSize[axis] + Spacing[axis]);
        float margin = ViewportOverflow * MarginShare;
        return start + CellSize[axis] < -margin ? -1 : start > view.Size[axis] + margin ? 1 : 0;
    }

    public override LayoutSize Measure(int axis)
    {
        float size = Extent(axis, axis == LineAxis ? Lines : CellsPerLine);
        return new LayoutSize(size, size, -1);
    }

    public override void Arrange(int axis)
    {
        int cells = axis == LineAxis ? Lines : CellsPerLine;
        float start = StartOf(axis, Extent(axis, cells) - Padding.Sum(axis));
        foreach (var element in _elements)
        {
            int cell = axis == LineAxis ? element.elementIndex / CellsPerLine : element.elementIndex % CellsPerLine;
            if (BeginsAtEnd(axis))
                cell = cells - 1 - cell;
            Put(element.Rect, axis, start + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }
}
