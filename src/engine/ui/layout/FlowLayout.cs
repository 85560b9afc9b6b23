using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Places children side by side, with the size that they request. A child that doesn't fit any more starts the next row. Children of
/// different height stand in the middle of their row.
/// </summary>
public class FlowLayout : LayoutGroup
{
    [Authored] private Vector2 _spacing;

    public Vector2 Spacing { get => _spacing; set => Change(ref _spacing, value); }

    public override LayoutSize Measure(int axis)
    {
        var items = Items;
        if (axis == 1)
        {
            float height = Rows(items, place: false) + Padding.Vertical;
            return new LayoutSize(height, height, -1);
        }
        var (widest, all) = (0f, 0f);
        foreach (var item in items)
        {
            float width = Layout.SizeOf(item, 0).Preferred;
            widest = MathF.Max(widest, width);
            all += width + _spacing.X;
        }
        return new LayoutSize(widest + Padding.Horizontal, MathF.Max(0, all - _spacing.X) + Padding.Horizontal, -1);
    }

    public override void Arrange(int axis)
    {
        var items = Items;
        if (axis == 1)
        {
            Rows(items, place: true);
            return;
        }
        for (int first = 0; first < items.Length;)
        {
            int end = EndOfRow(items, first, out float width);
            float at = StartOf(0, width);
            for (; first < end; first++)
            {
                float own = WidthOf(items[first]);
                Put(items[first], 0, at, own);
                at += own + _spacing.X;
            }
        }
    }

    /// <summary>Measures the rows below each other, and can also place the children in them.</summary>
    /// <returns>The height of all rows, without padding.</returns>
    private float Rows(ReadOnlySpan<Rect> items, bool place)
    {
        float top = place ? StartOf(1, Rows(items, place: false)) : 0, at = top;
        for (int first = 0; first < items.Length;)
        {
            int end = EndOfRow(items, first, out _);
            float height = 0;
            for (int i = first; i < end; i++)
                height = MathF.Max(height, Layout.SizeOf(items[i], 1).Preferred);
            for (int i = first; place && i < end; i++)
            {
                float own = Layout.SizeOf(items[i], 1).Preferred;
                Put(items[i], 1, at + (height - own) / 2, own);
            }
            at += height + (end < items.Length ? _spacing.Y : 0);
            first = end;
        }
        return at - top;
    }

    private int EndOfRow(ReadOnlySpan<Rect> items, int first, out float width)
    {
        // Rounding must not push a child out of a row that it just fills.
        float room = Rect.Width - Padding.Horizontal + 0.01f;
        width = WidthOf(items[first]);
        int end = first + 1;
        for (; end < items.Length && width + _spacing.X + WidthOf(items[end]) <= room; end++)
            width += _spacing.X + WidthOf(items[end]);
        return end;
    }

    private float WidthOf(Rect item) => MathF.Min(Layout.SizeOf(item, 0).Preferred, MathF.Max(0, Rect.Width - Padding.Horizontal));
}
