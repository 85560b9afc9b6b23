using System.Numerics;

namespace Tamsel.Engine;

public enum GridCorner { TopLeft, TopRight, BottomLeft, BottomRight }

public enum GridLimit
{
    /// <summary>As many columns as fit.</summary>
    Flexible,

    /// <summary>A fixed number of columns.</summary>
    Columns,

    /// <summary>A fixed number of rows.</summary>
    Rows,
}

/// <summary>Places children in a grid of cells with the same size.</summary>
public class GridLayout : LayoutGroup
{
    [Authored] private Vector2 _cellSize = new(100);
    [Authored] private Vector2 _spacing;
    [Authored] private GridCorner _corner;
    [Authored] private bool _fillsColumns;
    [Authored] private GridLimit _limit;
    [Authored] private int _count = 2;

    public Vector2 CellSize { get => _cellSize; set => Change(ref _cellSize, value); }
    public Vector2 Spacing { get => _spacing; set => Change(ref _spacing, value); }

    /// <summary>The corner where the first child is placed.</summary>
    public GridCorner Corner { get => _corner; set => Change(ref _corner, value); }

    /// <summary>Fills column after column instead of row after row.</summary>
    public bool FillsColumns { get => _fillsColumns; set => Change(ref _fillsColumns, value); }

    public GridLimit Limit { get => _limit; set => Change(ref _limit, value); }

    /// <summary>The number of columns or rows, depending on <see cref="Limit"/>.</summary>
    public int Count { get => _count; set => Change(ref _count, Math.Max(1, value)); }

    public override LayoutSize Measure(int axis)
    {
        int items = Items.Length;
        int least = _limit switch
        {
            GridLimit.Columns when axis == 0 => _count,
            GridLimit.Rows when axis == 1 => _count,
            GridLimit.Columns or GridLimit.Rows => (items + _count - 1) / _count,
            _ when axis == 0 => 1,
            _ => (items + Fitting(0) - 1) / Fitting(0),
        };
        int wished = _limit == GridLimit.Flexible && axis == 0 ? (int)MathF.Ceiling(MathF.Sqrt(items)) : least;
        return new LayoutSize(Extent(axis, least), Extent(axis, wished), -1);
    }

    /// <summary>The size that this many cells need, including padding.</summary>
    protected float Extent(int axis, int cells) => Padding.Sum(axis) + MathF.Max(0, (_cellSize[axis] + _spacing[axis]) * cells - _spacing[axis]);

    /// <summary>How many cells fit into the element along an axis; at least one.</summary>
    protected int Fitting(int axis) =>
        Math.Max(1, (int)MathF.Floor(
            (Rect.Size[axis] - Padding.Sum(axis) + _spacing[axis] + 0.001f) / MathF.Max(0.001f, _cellSize[axis] + _spacing[axis])));

    public override void Arrange(int axis)
    {
        var items = Items;
        if (items.Length == 0)
            return;
        int columns = _limit switch
        {
            GridLimit.Columns => _count,
            GridLimit.Rows => (items.Length + _count - 1) / _count,
            _ => Fitting(0),
        };
        int rows = _limit switch
        {
            GridLimit.Rows => _count,
            GridLimit.Columns => (items.Length + _count - 1) / _count,
            _ => Fitting(1),
        };
        // The cells per line follow from the limits; the number of lines follows from the number of children.
        int line = _fillsColumns ? rows : columns;
        int usedColumns = _fillsColumns ? (items.Length + line - 1) / line : Math.Min(columns, items.Length);
        int usedRows = _fillsColumns ? Math.Min(rows, items.Length) : (items.Length + line - 1) / line;
        int used = axis == 0 ? usedColumns : usedRows;
        float start = StartOf(axis, Extent(axis, used) - Padding.Sum(axis));
        bool fromEnd = axis == 0
            ? _corner is GridCorner.TopRight or GridCorner.BottomRight
            : _corner is GridCorner.BottomLeft or GridCorner.BottomRight;
        for (int i = 0; i < items.Length; i++)
        {
            int cell = axis == 0 == _fillsColumns ? i / line : i % line;
            if (fromEnd)
                cell = used - 1 - cell;
            Put(items[i], axis, start + cell * (_cellSize[axis] + _spacing[axis]), _cellSize[axis]);
        }
    }
}
