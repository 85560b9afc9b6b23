using System.Numerics;

namespace Tamsel.Engine;

public partial class Label
{
    // Texts are set here and forgotten: a label keeps its mesh and its size, not how they came about.
    private static readonly TextBlock _block = new();

    private float _measuredWidth = float.NaN;
    private Vector2 _measured, _measuredFree;

    /// <summary>The room that the text takes when its lines may be this wide.</summary>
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

    /// <summary>The same for another text set in this label's look. One hidden label can measure hundreds of rows.</summary>
    public Vector2 PreferredSize(string text, float width = float.PositiveInfinity)
    {
        if (text.Length == 0)
            return Vector2.Zero;
        _block.Text.Set(text, _readsMarkup, _font.OrNull() ?? Font.Default, _style);
        _block.Lines.Set(new TextSetting { Size = _autoSize ? _maxSize : _fontSize, Width = _wraps ? width : float.PositiveInfinity, Spacing = _lineSpacing });
        return _block.Lines.Extent;
    }

    public virtual LayoutSize Measure(int axis)
    {
        // A little more than measured, so that rounding on the way back breaks no line.
        var size = axis == 0 ? PreferredSize() : PreferredSize(Rect.Size.X);
        return new LayoutSize(Preferred: MathF.Ceiling(size[axis] * 8) / 8);
    }
}
