using System.Numerics;

namespace Tamsel.Engine;

public partial class Label
{
    // Shared by all labels: a label keeps only its mesh and its size, not the steps that lead to them.
    private static readonly TextBlock _block = new();

    private float _measuredWidth = float.NaN;
    private Vector2 _measured, _measuredFree;

    /// <summary>The size that the text needs if its lines may have this width.</summary>
    public Vector2 PreferredSize(float width = float.PositiveInfinity)
    {
        if (float.IsPositiveInfinity(width) && !float.IsNaN(_measuredWidth))
            return _measuredFree;
        if (width == _measuredWidth)
            return _measured;
        string text = Text;
        if (float.IsNaN(_measuredWidth))
            _measuredFree = PreferredSize(text);
        _measuredWidth = width;
        return _measured = width >= _measuredFree.X ? _measuredFree : PreferredSize(text, width);
    }

    /// <summary>The size that another text would need in this label. A hidden label can measure the rows of a long list this way.</summary>
    public Vector2 PreferredSize(string text, float width = float.PositiveInfinity)
    {
        if (text.Length == 0)
            return Vector2.Zero;
        _block.Text.Set(text, _readsMarkup, _font.OrNull() ?? Font.Default, _style);
        _block.Lines.Set(new TextSetting
        {
            Size = _autoSize ? _maxSize : _fontSize, Width = _wraps ? width : float.PositiveInfinity, Spacing = _lineSpacing,
        });
        return _block.Lines.Extent;
    }

    public virtual LayoutSize Measure(int axis)
    {
        // Rounds up a little. Otherwise rounding could make the element too narrow for the text, and a line would wrap.
        var size = axis == 0 ? PreferredSize() : PreferredSize(Rect.Size.X);
        return new LayoutSize(Preferred: MathF.Ceiling(size[axis] * 8) / 8);
    }
}
