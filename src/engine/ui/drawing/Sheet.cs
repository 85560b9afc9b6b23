using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The elements of one canvas in drawing order, prepared for the graphics device. Vertices stay in the space of their element.
/// Position, colour, alpha and clipping of an element are one record, so a change only rewrites the records that it affects.
/// </summary>
/// <remarks>
/// Elements are placed relative to a carrier, which is the canvas itself or a scrolled content. Moving a carrier rewrites one record.
/// </remarks>
internal sealed partial class Sheet(Canvas canvas)
{
    private struct Node
    {
        internal Rect Rect;
        internal Graphic? Graphic;

        /// <summary>A nested canvas, which is drawn at this place in the order.</summary>
        internal Canvas? Nested;

        internal int Parent;

        /// <summary>The index after the last descendant.</summary>
        internal int End;

        internal int Region;
        internal float Alpha;
        internal bool TakesPointer;

        /// <summary>Converts from the element's space to that of its carrier.</summary>
        internal Matrix4x4 Matrix;

        /// <summary>The area that the graphic covers, in the carrier's space.</summary>
        internal Area Bounds;
    }

    private struct Carrier
    {
        internal int Node;
        internal int Parent;
        internal int Record;
        internal Matrix4x4 ToCanvas, FromCanvas;
    }

    private struct ClipState
    {
        internal int Node;
        internal int Carrier;
        internal int Outer;
        internal int Record;
        internal Matrix4x4 ToCanvas, FromCanvas;
        internal Area Box; // the visible area, in the space of the clipping element
        internal Area Round; // the rectangle that has the round corners
        internal float Radius;
        internal Area Bounds; // the visible area in the space of the canvas
    }

    /// <summary>Elements with the same carrier and the same clip, which therefore have the same visible area.</summary>
    private struct Region
    {
        internal int Carrier, Clip;
        internal Area Visible;

        /// <summary>The area that the draw list was made for. Larger than the visible one, so that short scrolling needs no new list.</summary>
        internal Area Listed;
    }

    private Node[] _nodes = [];
    private int _count;
    private readonly List<Carrier> _carriers = [];
    private readonly List<ClipState> _clips = [];
    private readonly List<Region> _regions = [];
    private readonly List<int> _nested = [];

    private bool _orderStale = true;
    private bool _regionsStale;
    private readonly List<Rect> _moved = [];
    private readonly List<Rect> _regrouped = [];
    private readonly List<Graphic> _recolored = [];

    // The effects of the outer canvases on this whole canvas.
    private float _outerAlpha = 1;
    private bool _outerTakesPointer = true;
    private ClipState _outerClip = NoClip;

    private static ClipState NoClip => new()
    {
        Node = -1, Outer = -1, Box = Area.Everything, Bounds = Area.Everything, ToCanvas = Matrix4x4.Identity, FromCanvas = Matrix4x4.Identity,
    };

    internal Canvas Canvas { get; } = canvas;

    /// <summary>The sheet of the canvas around this one; null for outermost canvases.</summary>
    internal Sheet? Outer { get; private set; }

    /// <summary>Requests a new drawing order after the tree of the element's canvas has changed.</summary>
    internal static void MarkOrder(Rect element)
    {
        for (var at = element; at is not null; at = at.ParentRect)
        {
            if ((at.Canvas?.Sheet ?? at.Sheet) is not { } sheet)
                continue;
            sheet.MarkOrder();
            return;
        }
    }

    /// <summary>Releases everything when the canvas is destroyed.</summary>
    internal void End()
    {
        for (int i = 0; i < _count; i++)
        {
            if (_nodes[i].Graphic is { } graphic)
                Release(graphic);
            if (_nodes[i].Rect.Sheet == this)
                _nodes[i].Rect.Sheet = null;
        }
        _count = 0;
        Buffers?.Free();
        Buffers = null;
    }

    internal void MarkOrder() => _orderStale = true;

    internal void Moved(Rect element)
    {
        element.MoveQueued = true;
        _moved.Add(element);
    }

    internal void Regroup(Rect element) => _regrouped.Add(element);

    internal void Recolored(Graphic graphic) => _recolored.Add(graphic);

    internal void Update()
    {
        if (_orderStale)
            CollectAll();
        else
        {
            if (_moved.Count > 0)
                PlaceMoved();
            if (_regrouped.Count > 0)
                ApplyGroups();
        }
        if (_recolored.Count > 0)
            ApplyColors();
        if (_regionsStale)
            UpdateRegions();
        UpdateMeshes();
        foreach (int nested in _nested)
        {
            PassClip(_nodes[nested]);
            _nodes[nested].Nested!.Sheet!.Update();
        }
    }

    /// <summary>Collects the elements of the canvas in drawing order: parents before children, siblings in order.</summary>
    private void CollectAll()
    {
        for (int i = 0; i < _count; i++)
        {
            if (_nodes[i].Rect.Sheet == this)
                _nodes[i].Rect.Sheet = null;
        }
        Array.Clear(_nodes, 0, _count);
        _count = 0;
        _nested.Clear();
        _regions.Clear();
        ReleaseRegions();
        _carriers.Add(new Carrier { Parent = -1, Record = TakeRecord(), ToCanvas = Matrix4x4.Identity, FromCanvas = Matrix4x4.Identity });
        _clips.Add(_outerClip with { Record = TakeRecord() });
        _orderStale = false;
        if (Canvas.IsOn)
            Collect(Canvas.Rect, -1, RegionOf(0, 0), _outerAlpha, _outerTakesPointer);
        _moved.Clear();
        _regrouped.Clear();
        _drawListStale = _regionsStale = true;
    }

    private void Collect(Rect rect, int parent, int region, float alpha, bool takesPointer)
    {
        if (_count == _nodes.Length)
            Array.Resize(ref _nodes, Math.Max(64, _count * 2));
        int at = _count++;
        var nested = at > 0 ? rect.Canvas : null;
        if (nested is null && rect.Group is { } group)
        {
            alpha *= group.Alpha;
            takesPointer &= group.BlocksPointer;
        }
        ref var node = ref _nodes[at];
        node.Rect = rect;
        node.Parent = parent;
        node.Region = region;
        node.Alpha = alpha;
        node.TakesPointer = takesPointer;
        if (nested is not null)
        {
            node.Nested = nested;
            node.End = _count;
            Place(at);
            _nested.Add(at);
            nested.Sheet!.Outer = this;
            nested.Sheet.SetOuter(alpha, takesPointer);
            return;
        }
        rect.Sheet = this;
        rect.Node = at;
        rect.MoveQueued = false;
        node.Graphic = rect.Graphic;
        if (node.Graphic is { } graphic)
            Adopt(graphic);
        Place(at);
        Write(at);

        int below = region;
        if (at > 0 && rect.IsCarrier)
            below = RegionOf(AddCarrier(at, region), _regions[region].Clip);
        if (rect.Clip is { } clip)
            below = RegionOf(_regions[below].Carrier, AddClip(at, clip, region));
        var children = rect.SceneObject.ChildList;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].ActiveSelf && children[i].Transform is Rect child)
                Collect(child, at, below, alpha, takesPointer);
        }
        _nodes[at].End = _count;
    }

    private int RegionOf(int carrier, int clip)
    {
        for (int i = _regions.Count - 1; i >= 0; i--)
        {
            if (_regions[i].Carrier == carrier && _regions[i].Clip == clip)
                return i;
        }
        _regions.Add(new Region { Carrier = carrier, Clip = clip });
        return _regions.Count - 1;
    }

    private int AddCarrier(int node, int region)
    {
        _carriers.Add(new Carrier { Node = node, Parent = _regions[region].Carrier, Record = TakeRecord() });
        return _carriers.Count - 1;
    }

    private int AddClip(int node, Clip clip, int region)
    {
        _clips.Add(new ClipState { Node = node, Carrier = _regions[region].Carrier, Outer = _regions[region].Clip, Record = TakeRecord() });
        return _clips.Count - 1;
    }

    /// <summary>Removes the effects of an outer canvas, as there is none any more.</summary>
    internal void LeaveOuter()
    {
        if (Outer is null)
            return;
        Outer = null;
        SetOuter(1, true);
        SetOuterClip(NoClip, Canvas.Rect);
    }

    private void SetOuter(float alpha, bool takesPointer)
    {
        if (_outerAlpha == alpha && _outerTakesPointer == takesPointer)
            return;
        _outerAlpha = alpha;
        _outerTakesPointer = takesPointer;
        if (_count > 0)
            Regroup(Canvas.Rect);
    }
}
