using System.Numerics;

namespace Tamsel.Engine;

public partial class Rect
{
    public RectPlace Place
    {
        get => new(_anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeOffset);
        set
        {
            var old = Place;
            if (old == value)
                return;
            (_anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeOffset) = value;
            if (old.SizeOffset != value.SizeOffset || old.AnchorMin != value.AnchorMin || old.AnchorMax != value.AnchorMax)
                Resized();
            if (old.Pivot != value.Pivot)
                PivotMoved();
            Moved();
        }
    }

    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Place = Place with { AnchorMin = value };
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Place = Place with { AnchorMax = value };
    }

    public Vector2 Pivot
    {
        get => _pivot;
        set => Place = Place with { Pivot = value };
    }

    public Vector2 AnchoredPosition
    {
        get => _anchoredPosition;
        set => Place = Place with { AnchoredPosition = value };
    }

    /// <summary>The element's size minus the distance between its anchors. If both anchors are equal, this is the size.</summary>
    public Vector2 SizeOffset
    {
        get => _sizeOffset;
        set => Place = Place with { SizeOffset = value };
    }

    /// <summary>The distance from the lower left anchor to the lower left corner. Setting it doesn't move the opposite corner.</summary>
    public Vector2 MinOffset
    {
        get => _anchoredPosition - _sizeOffset * _pivot;
        set
        {
            var grown = MinOffset - value;
            Place = Place with { SizeOffset = _sizeOffset + grown, AnchoredPosition = _anchoredPosition - grown * (Vector2.One - _pivot) };
        }
    }

    /// <summary>The distance from the upper right anchor to the upper right corner. Setting it doesn't move the opposite corner.</summary>
    public Vector2 MaxOffset
    {
        get => _anchoredPosition + _sizeOffset * (Vector2.One - _pivot);
        set
        {
            var grown = value - MaxOffset;
            Place = Place with { SizeOffset = _sizeOffset + grown, AnchoredPosition = _anchoredPosition + grown * _pivot };
        }
    }

    /// <summary>Covers the whole parent except for a margin.</summary>
    public void Fill(float margin = 0)
    {
        var toCenter = Vector2.One - 2 * _pivot;
        Place = RectPlace.Fill with { Pivot = _pivot, SizeOffset = new(-2 * margin), AnchoredPosition = toCenter * margin };
    }

    /// <summary>Anchors the element to one edge of its parent.</summary>
    /// <param name="inset">The distance from that edge.</param>
    /// <param name="extent">The element's size along the same axis.</param>
    public void SetInset(Edge edge, float inset, float extent)
    {
        int axis = edge is Edge.Left or Edge.Right ? 0 : 1;
        bool far = edge is Edge.Right or Edge.Top;
        var (min, max, _, at, size) = Place;
        min[axis] = max[axis] = far ? 1 : 0;
        size[axis] = extent;
        at[axis] = far ? -inset - extent * (1 - _pivot[axis]) : inset + extent * _pivot[axis];
        Place = Place with { AnchorMin = min, AnchorMax = max, AnchoredPosition = at, SizeOffset = size };
    }
}
