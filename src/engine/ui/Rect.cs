using System.Numerics;

namespace Tamsel.Engine;

/// <summary>How an interface element is held in its parent's rectangle.</summary>
/// <param name="AnchorMin">Lower left anchor as shares of the parent's rectangle.</param>
/// <param name="AnchorMax">Upper right anchor.</param>
/// <param name="Pivot">The element's own origin as shares of its rectangle.</param>
/// <param name="AnchoredPosition">From the anchors' reference point to the pivot.</param>
/// <param name="SizeOffset">How much larger the element is than the span of its anchors.</param>
[Authored]
public readonly record struct RectPlace([field: Authored] Vector2 AnchorMin, [field: Authored] Vector2 AnchorMax, [field: Authored] Vector2 Pivot,
    [field: Authored] Vector2 AnchoredPosition, [field: Authored] Vector2 SizeOffset)
{
    public static RectPlace Default => new(new(0.5f), new(0.5f), new(0.5f), Vector2.Zero, new(100));

    /// <summary>Covers the parent.</summary>
    public static RectPlace Fill => new(Vector2.Zero, Vector2.One, new(0.5f), Vector2.Zero, Vector2.Zero);
}

public enum Edge { Left, Right, Top, Bottom }

/// <summary>The transform of an interface element: a rectangle held by anchors in its parent's.</summary>
public sealed partial class Rect : Transform
{
    [Authored] private RectPlace _place = RectPlace.Default;
    private Vector2 _size;
    private bool _sizeStale = true;

    /// <summary>The rectangle that holds this one; none for the outermost.</summary>
    public Rect? ParentRect => SceneObject.Parent?.Transform as Rect;

    // --- Anchors ------------------------------------------------------------------------------------------------

    public RectPlace Place
    {
        get => _place;
        set
        {
            if (_place == value)
                return;
            var old = _place;
            _place = value;
            if (old.SizeOffset != value.SizeOffset || old.AnchorMin != value.AnchorMin || old.AnchorMax != value.AnchorMax)
                Resized();
            if (old.Pivot != value.Pivot)
                PivotMoved();
            Moved();
        }
    }

    public Vector2 AnchorMin
    {
        get => _place.AnchorMin;
        set => Place = _place with { AnchorMin = value };
    }

    public Vector2 AnchorMax
    {
        get => _place.AnchorMax;
        set => Place = _place with { AnchorMax = value };
    }

    public Vector2 Pivot
    {
        get => _place.Pivot;
        set => Place = _place with { Pivot = value };
    }

    public Vector2 AnchoredPosition
    {
        get => _place.AnchoredPosition;
        set => Place = _place with { AnchoredPosition = value };
    }

    /// <summary>How much larger it is than the span of its anchors: its size where both anchors are one point.</summary>
    public Vector2 SizeOffset
    {
        get => _place.SizeOffset;
        set => Place = _place with { SizeOffset = value };
    }

    /// <summary>From the lower left anchor to the lower left corner. Setting it keeps the other corner in place.</summary>
    public Vector2 MinOffset
    {
        get => _place.AnchoredPosition - _place.SizeOffset * _place.Pivot;
        set
        {
            var grown = MinOffset - value;
            Place = _place with { SizeOffset = _place.SizeOffset + grown, AnchoredPosition = _place.AnchoredPosition - grown * (Vector2.One - _place.Pivot) };
        }
    }

    /// <summary>From the upper right anchor to the upper right corner. Setting it keeps the other corner in place.</summary>
    public Vector2 MaxOffset
    {
        get => _place.AnchoredPosition + _place.SizeOffset * (Vector2.One - _place.Pivot);
        set
        {
            var grown = value - MaxOffset;
            Place = _place with { SizeOffset = _place.SizeOffset + grown, AnchoredPosition = _place.AnchoredPosition + grown * _place.Pivot };
        }
    }

    /// <summary>Covers the parent, less a margin.</summary>
    public void Fill(float margin = 0) => Place = RectPlace.Fill with { Pivot = _place.Pivot, SizeOffset = new(-2 * margin), AnchoredPosition = new Vector2(1 - 2 * _place.Pivot.X, 1 - 2 * _place.Pivot.Y) * margin };

    /// <summary>Holds it at an edge of the parent: the gap to that edge and its own extent along that axis.</summary>
    public void SetInset(Edge edge, float inset, float extent)
    {
        int axis = edge is Edge.Left or Edge.Right ? 0 : 1;
        bool far = edge is Edge.Right or Edge.Top;
        var (min, max, at, size) = (_place.AnchorMin, _place.AnchorMax, _place.AnchoredPosition, _place.SizeOffset);
        min[axis] = max[axis] = far ? 1 : 0;
        size[axis] = extent;
        at[axis] = far ? -inset - extent * (1 - _place.Pivot[axis]) : inset + extent * _place.Pivot[axis];
        Place = _place with { AnchorMin = min, AnchorMax = max, AnchoredPosition = at, SizeOffset = size };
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
        set => SizeOffset = value - (Size - _place.SizeOffset);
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
        var offset = _place.SizeOffset;
        offset[axis] += size - Size[axis];
        SizeOffset = offset;
    }

    /// <summary>The rectangle in its own axes, whose origin is the pivot.</summary>
    public Area Area
    {
        get
        {
            var min = -_place.Pivot * Size;
            return new Area(min, min + _size);
        }
    }

    private void RenewSize()
    {
        var span = _place.AnchorMax - _place.AnchorMin;
        _size = _place.SizeOffset;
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
            if (below._place.AnchorMin != below._place.AnchorMax)
                below.Resized();
            below.Moved();
        }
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
        : parent.Size * (_place.AnchorMin + (_place.AnchorMax - _place.AnchorMin) * _place.Pivot - parent._place.Pivot);

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + _place.AnchoredPosition, base.LocalPosition.Z);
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
