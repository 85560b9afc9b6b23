using System.Numerics;

namespace Tamsel.Engine;

public enum Edge { Left, Right, Top, Bottom }

/// <summary>The transform of an interface element: a rectangle that is anchored in its parent's rectangle.</summary>
public sealed partial class Rect : Transform, IFieldHooks
{
    [Authored] private Vector2 _anchorMin = new(0.5f);
    [Authored] private Vector2 _anchorMax = new(0.5f);
    [Authored] private Vector2 _pivot = new(0.5f);
    [Authored] private Vector2 _anchoredPosition;
    [Authored] private Vector2 _sizeOffset = new(100);

    private Vector2 _size;
    private bool _sizeStale = true;

    /// <summary>The rectangle around this one; null for outermost elements.</summary>
    public Rect? ParentRect => SceneObject.Parent?.Transform as Rect;

    /// <summary>Width and height. Setting them doesn't change the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            if (_sizeStale)
                UpdateSize();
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

    /// <summary>The rectangle in the element's own space; the pivot is at (0, 0).</summary>
    public Area Area
    {
        get
        {
            var min = -_pivot * Size;
            return new Area(min, min + _size);
        }
    }

    private void UpdateSize()
    {
        var span = _anchorMax - _anchorMin;
        _size = _sizeOffset;
        if (span != Vector2.Zero && ParentRect is { } parent)
            _size += parent.Size * span;
        _sizeStale = false;
    }

    /// <summary>Marks the size of this element, and of all elements that depend on it, as out of date.</summary>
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

    /// <summary>Runs after content has set any of the fields.</summary>
    void IFieldHooks.AfterRead()
    {
        Resized();
        PivotMoved();
        Moved();
    }

    private void PivotMoved()
    {
        ReportSize(); // vertices are relative to the pivot
        foreach (var child in SceneObject.ChildList)
            (child.Transform as Rect)?.Moved();
    }
    /// <summary>The point that <see cref="AnchoredPosition"/> is measured from, in the parent's space.</summary>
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

    /// <summary>Writes the four corners in world space: bottom left, top left, top right, bottom right.</summary>
    public void GetCorners(Span<Vector3> world)
    {
        var area = Area;
        ref readonly var matrix = ref LocalToWorld;
        world[0] = Vector3.Transform(new Vector3(area.Min, 0), matrix);
        world[1] = Vector3.Transform(new Vector3(area.Left, area.Top, 0), matrix);
        world[2] = Vector3.Transform(new Vector3(area.Max, 0), matrix);
        world[3] = Vector3.Transform(new Vector3(area.Right, area.Bottom, 0), matrix);
    }

    /// <summary>The area that another element covers, in this element's space.</summary>
    public Area AreaOf(Rect element)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetCorners(corners);
        var toLocal = WorldToLocal;
        var area = Area.Empty;
        foreach (var corner in corners)
        {
            var point = Vector3.Transform(corner, toLocal);
            area = area.Join(new Area(new Vector2(point.X, point.Y), new Vector2(point.X, point.Y)));
        }
        return area;
    }

    /// <summary>Converts a point of the window to the element's space. False if the camera sees the element exactly from the side.</summary>
    /// <param name="camera">The camera that shows the element; null for canvases on the screen.</param>
    public bool PointAt(Vector2 screenPoint, Camera? camera, out Vector2 local) =>
        Hits(camera.Exists() ? camera.ScreenToRay(screenPoint) : new Ray(new Vector3(screenPoint, -100_000), Vector3.UnitZ), out local);

    /// <summary>The point where a ray meets the element's plane, in the element's space.</summary>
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
