/// <summary>A grid with a limited number of rows. When they are full, it grows sideways.</summary>
public class EmojiGridLayoutGroup : GridLayout
{
    /// <summary>The element around the grid. The grid never gets higher than it.</summary>
    [Authored] private Rect? _heightLimiter;

    /// <summary>The greatest number of rows. No limit if 0 or less.</summary>
    [Authored] private float _maxRows = -1;

    public Action? OnWidthCalculated;

    /// <summary>Whether the grid is wider than the element around it.</summary>
    public bool ExceedsBounds { get; private set; }

    public override LayoutSize Measure(int axis)
    {
        bool isLimited = Limit == GridLimit.Flexible && _maxRows > 0 && _heightLimiter.Exists();
        var size = base.Measure(axis);
        if (axis == 0)
        {
            if (isLimited)
            {
                int rows = Math.Max(1, (int)MathF.Floor((LimitedHeight - Padding.Vertical + Spacing.Y + 0.001f) / (CellSize.Y + Spacing.Y)));
                float width = Extent(0, (Items.Length + rows - 1) / rows);
                size = new LayoutSize(width, width, -1);
            }
            ExceedsBounds = _heightLimiter.Exists() && size.Min > _heightLimiter.Width;
            OnWidthCalculated?.Invoke();
        }
        else if (_maxRows > 0 && _heightLimiter.Exists())
        {
            float height = Math.Min(size.Min, LimitedHeight);
            size = new LayoutSize(height, height, -1);
        }
        return size;
    }

    private float LimitedHeight => Math.Min(_heightLimiter!.Height, Padding.Vertical + (CellSize.Y + Spacing.Y) * _maxRows - Spacing.Y);
}
