using System.Numerics;

namespace Tamsel.Engine;

/// <summary>How an interface element is held in its parent's rectangle.</summary>
/// <param name="AnchorMin">Lower left anchor as shares of the parent's rectangle.</param>
/// <param name="AnchorMax">Upper right anchor.</param>
/// <param name="Pivot">The element's own origin as shares of its rectangle.</param>
/// <param name="AnchoredPosition">From the anchors' reference point to the pivot.</param>
/// <param name="SizeOffset">How much larger the element is than the span of its anchors.</param>
public readonly record struct RectPlace(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 AnchoredPosition, Vector2 SizeOffset)
{
    /// <summary>Covers the parent.</summary>
    public static RectPlace Fill => new(Vector2.Zero, Vector2.One, new(0.5f), Vector2.Zero, Vector2.Zero);
}

public enum Edge { Left, Right, Top, Bottom }

/// <summary>The transform of an interface element: a rectangle held by anchors in its parent's.</summary>
public sealed partial class Rect : Transform, IFieldHooks
{
    [Authored] private Vector2 _anchorMin = new(0.5f);
    [Authored] private Vector2 _anchorMax = new(0.5f);
    [Authored] private Vector2 _pivot = new(0.5f);
    [Authored] private Vector2 _anchoredPosition;
    [Authored] private Vector2 _sizeOffset = new(100);

    private Vector2 _size;
    private bool _sizeStale = true;

    /// <summary>The rectangle that holds this one; none for the outermost.</summary>
    public Rect? ParentRect => SceneObject.Parent?.Transform as Rect;

    // --- Anchors ------------------------------------------------------------------------------------------------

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

    /// <summary>How much larger it is than the span of its anchors: its size where both anchors are one point.</summary>
    public Vector2 SizeOffset
    {
        get => _sizeOffset;
        set => Place = Place with { SizeOffset = value };
    }

    /// <summary>From the lower left anchor to the lower left corner. Setting it keeps the other corner in place.</summary>
    public Vector2 MinOffset
    {
        get => _anchoredPosition - _sizeOffset * _pivot;
        set
        {
            var grown = MinOffset - value;
            Place = Place with { SizeOffset = _sizeOffset + grown, AnchoredPosition = _anchoredPosition - grown * (Vector2.One - _pivot) };
        }
    }

    /// <summary>From the upper right anchor to the upper right corner. Setting it keeps the other corner in place.</summary>
    public Vector2 MaxOffset
    {
        get => _anchoredPosition + _sizeOffset * (Vector2.One - _pivot);
        set
        {
            var grown = value - MaxOffset;
            Place = Place with { SizeOffset = _sizeOffset + grown, AnchoredPosition = _anchoredPosition + grown * _pivot };
        }
    }

    /// <summary>Covers the parent, less a margin.</summary>
    public void Fill(float margin = 0) => Place = RectPlace.Fill with { Pivot = _pivot, SizeOffset = new(-2 * margin), AnchoredPosition = new Vector2(1 - 2 * _pivot.X, 1 - 2 * _pivot.Y) * margin };

    /// <summary>Holds it at an edge of the parent: the gap to that edge and its own extent along that axis.</summary>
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

    // --- Size ---------------------------------------------------------------------------------------------------

    /// <summary>Width and height. Setting them leaves the anchors where they are.</summary>
    public Vector2 Size
    {
        get
        {
            if (_sizeStale)
                RenewSize();
            return _size;
        }
        set => SizeOffset = value - (Size - _sizeOffset);
    }

    public float Width
    {
        get => Size.X;
        set => SetSize(0, value);
    }

    public float Height
    {
        get => Size.Y;
        set => SetSize(1, value);
    }

    /// <param name="axis">0 for the width, 1 for the height.</param>
    public void SetSize(int axis, float size)
    {
        var offset = _sizeOffset;
        offset[axis] += size - Size[axis];
        SizeOffset = offset;
    }

    /// <summary>The rectangle in its own axes, whose origin is the pivot.</summary>
    public Area Area
    {
        get
        {
            var min = -_pivot * Size;
            return new Area(min, min + _size);
        }
    }

    private void RenewSize()
    {
        var span = _anchorMax - _anchorMin;
        _size = _sizeOffset;
        if (span != Vector2.Zero && ParentRect is { } parent)
            _size += parent.Size * span;
        _sizeStale = false;
    }

    /// <summary>Marks its size, and that of all who depend on it, for a look when it is next asked for.</summary>
    private void Resized()
    {
        if (_sizeStale)
            return;
        _sizeStale = true;
        ReportSize();
        foreach (var child in SceneObject.ChildList)
        {
            if (child.Transform is not Rect below)
                continue;
            if (below._anchorMin != below._anchorMax)
                below.Resized();
            below.Moved();
        }
    }

    /// <summary>All fields may have changed.</summary>
    void IFieldHooks.AfterRead()
    {
        Resized();
        PivotMoved();
        Moved();
    }

    private void PivotMoved()
    {
        ReportSize(); // vertices are laid out around the pivot
        foreach (var child in SceneObject.ChildList)
            (child.Transform as Rect)?.Moved();
    }

    // --- Place --------------------------------------------------------------------------------------------------

    /// <summary>Where the anchors hold the pivot, in the parent's axes.</summary>
    private Vector2 AnchorPoint => ParentRect is not { } parent ? Vector2.Zero
        : parent.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot - parent._pivot);

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + _anchoredPosition, base.LocalPosition.Z);
        set
        {
            AnchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            base.LocalPosition = new Vector3(0, 0, value.Z);
        }
    }

    public override void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        AnchoredPosition = new Vector2(position.X, position.Y) - AnchorPoint;
        base.SetLocal(new Vector3(0, 0, position.Z), rotation, scale);
    }

    /// <summary>Writes its four corners in the world: bottom left, top left, top right, bottom right.</summary>
    public void GetCorners(Span<Vector3> world)
    {
        var area = Area;
        ref readonly var matrix = ref LocalToWorld;
        world[0] = Vector3.Transform(new Vector3(area.Min, 0), matrix);
        world[1] = Vector3.Transform(new Vector3(area.Left, area.Top, 0), matrix);
        world[2] = Vector3.Transform(new Vector3(area.Max, 0), matrix);
        world[3] = Vector3.Transform(new Vector3(area.Right, area.Bottom, 0), matrix);
    }

    /// <summary>A point of the window in the element's own axes. Fails where the camera looks along the element's plane.</summary>
    /// <param name="camera">The one that shows the element; none for canvases on the screen.</param>
    public bool PointAt(Vector2 screenPoint, Camera? camera, out Vector2 local) =>
        Hits(camera.Exists() ? camera.ScreenToRay(screenPoint) : new Ray(new Vector3(screenPoint, -100_000), Vector3.UnitZ), out local);

    /// <summary>Where a ray meets the element's plane, in its own axes.</summary>
    public bool Hits(Ray ray, out Vector2 local)
    {
        ref readonly var matrix = ref LocalToWorld;
        var normal = new Vector3(matrix.M31, matrix.M32, matrix.M33).Normalized();
        if (normal == Vector3.Zero || !ray.Hits(matrix.Translation, normal, out float distance))
        {
            local = default;
            return false;
        }
        var point = ToLocal(ray.At(distance));
        local = new Vector2(point.X, point.Y);
        return true;
    }
}
