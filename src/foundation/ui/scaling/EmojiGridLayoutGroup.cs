/// <summary>A grid that grows to the side once it has a certain number of rows.</summary>
public class EmojiGridLayoutGroup : GridLayout
{
    /// <summary>Holds the grid; it is never higher.</summary>
    [Authored] private Rect? _heightLimiter;

    /// <summary>Below 1 for any number.</summary>
    [Authored] private float _maxRows = -1;

    public Action? OnWidthCalculated;

    /// <summary>It is wider than what holds it.</summary>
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
