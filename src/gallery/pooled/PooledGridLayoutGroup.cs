using Tamsel.Engine;

/// <summary>
/// An earlier kind of grid for long lists. It makes only as many cells as the scroll view can show, and gives them new numbers while it
/// scrolls. Only the gallery still shows it.
/// </summary>
public sealed class PooledGridLayoutGroup : GridLayout
{
    [Authored] private int _itemCount;

    /// <summary>How much further than the view the cells reach.</summary>
    [Authored] private float _viewportOverflow;
    [Authored] private PooledGridLayoutElement _itemPrefab;
    [Authored] private ScrollView _scrollRect;

    private readonly List<PooledGridLayoutElement> _elements = [];

    /// <summary>The cells. The one for an item is always the same: its number, divided by the number of cells, leaves the cell's place.</summary>
    public IReadOnlyList<PooledGridLayoutElement> LayoutElements => _elements;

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

    /// <summary>The axis along which the lines follow each other.</summary>
    private int Axis => FillsColumns ? 0 : 1;

    private int CellsPerLine => Limit == GridLimit.Flexible ? Fitting(1 - Axis)
        : Limit == GridLimit.Rows == FillsColumns ? Count : Math.Max(1, (_itemCount + Count - 1) / Count);

    private int Lines => (_itemCount + CellsPerLine - 1) / CellsPerLine;

    private float Step(int axis) => CellSize[axis] + Spacing[axis];

    private bool StartsAtEnd(int axis) => axis == 0
        ? Corner is GridCorner.TopRight or GridCorner.BottomRight
        : Corner is GridCorner.BottomLeft or GridCorner.BottomRight;

    protected override void OnStart()
    {
        base.OnStart();
        if (_viewportOverflow == 0)
            AutoSetViewportOverflow();
        _scrollRect.onScroll.Add(OnScroll);
        CreateElements();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (_scrollRect.Exists())
            _scrollRect.onScroll.Remove(OnScroll);
    }

    private void OnScroll(Vector2 position) => UpdateElementIndices();

    /// <summary>Two more lines than the view shows.</summary>
    public void AutoSetViewportOverflow() => _viewportOverflow = 2 * Step(Axis);

    private int CalculateVisibleElements()
    {
        float room = _scrollRect.Viewport.Size[Axis] + _viewportOverflow;
        int lines = (int)MathF.Ceiling(room / (CellSize[Axis] + Spacing[Axis] * 0.5f));
        return Math.Min(lines * CellsPerLine, _itemCount);
    }

    private void CreateElements()
    {
        foreach (var element in _elements)
            element.SceneObject.Destroy();
        _elements.Clear();
        for (int left = CalculateVisibleElements(); left > 0; left--)
        {
            _elements.Add(_itemPrefab.Copy(SceneObject));
            _elements[^1].SceneObject.SetActive(true);
        }
        Rect.AnchoredPosition = default;
        UpdateElementIndices();
    }

    /// <summary>Gives the cells that are out of view the numbers of items that come into view.</summary>
    private void UpdateElementIndices()
    {
        if (_scrollRect.Horizontal && _scrollRect.Vertical)
        {
            Dbg.LogError("Omnidirectional Scroll Rect Not Supported! Should change to be just horizontal or vertical");
            return;
        }
        if (_elements.Count == 0)
            return;
        float scrolled = Axis == 1 ? Rect.AnchoredPosition.Y : -Rect.AnchoredPosition.X;
        int line = (int)MathF.Floor((scrolled - _viewportOverflow / 2) / Step(Axis));
        if (StartsAtEnd(Axis))
            line = Lines - line - _elements.Count / CellsPerLine;
        int first = Math.Clamp(line * CellsPerLine, 0, _itemCount - _elements.Count);
        bool hasChanged = false;
        for (int i = first; i < first + _elements.Count; i++)
        {
            var element = _elements[i % _elements.Count];
            if (element.elementIndex == i)
                continue;
            element.Setup(i);
            hasChanged = true;
        }
        if (hasChanged)
            Layout.Mark(Rect);
    }

    public void RefreshElements()
    {
        foreach (var element in _elements)
            element.Setup(element.elementIndex);
    }

    public override LayoutSize Measure(int axis)
    {
        float extent = Extent(axis, axis == Axis ? Lines : CellsPerLine);
        return new LayoutSize(extent, extent, -1);
    }

    public override void Arrange(int axis)
    {
        int cells = axis == Axis ? Lines : CellsPerLine;
        foreach (var element in _elements)
        {
            int cell = axis == Axis ? element.elementIndex / CellsPerLine : element.elementIndex % CellsPerLine;
            if (StartsAtEnd(axis))
                cell = cells - 1 - cell;
            Put(element.Rect, axis, Padding.Start(axis) + cell * Step(axis), CellSize[axis]);
        }
    }
}
