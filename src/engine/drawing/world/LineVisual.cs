/*
 * Draws a line as a ribbon that is built anew from the list of points for each view that collects
 * it, because its facing depends on the eye. The setters of points only store them and report
 * changed bounds. Collect then turns them into world positions and hands the ribbon to the draw
 * list.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A line through points. It has a width, and always faces the camera.</summary>
public sealed class LineVisual : Visual
{
    private static readonly Material _defaultMaterial = new("Tamsel/Sprite");

    [Authored] private List<Vector3> _points = [];
    [Authored] private bool _inWorld;
    [Authored] private bool _isClosed;
    [Authored] private float _startWidth = 0.1f, _endWidth = 0.1f;
    [Authored] private Color _startColor = Color.White, _endColor = Color.White;

    private Ribbon? _ribbon;

    public IReadOnlyList<Vector3> Points => _points;

    public void SetPoints(ReadOnlySpan<Vector3> points)
    {
        _points.Clear();
        _points.AddRange(points);
        BoundsChanged();
    }

    /// <summary>Changes a point. The index after the last point adds a new one.</summary>
    public void SetPoint(int index, Vector3 point)
    {
        // Other indices outside the list throw, so points have to be added one after the other.
        if (index == _points.Count)
            _points.Add(point);
        else
            _points[index] = point;
        BoundsChanged();
    }

    /// <summary>True if the points are in world space instead of the object's own space.</summary>
    public bool InWorld
    {
        get => _inWorld;
        set => _inWorld = value;
    }

    /// <summary>Joins the last point with the first.</summary>
    public bool IsClosed
    {
        get => _isClosed;
        set => _isClosed = value;
    }

    public (float Start, float End) Width
    {
        get => (_startWidth, _endWidth);
        set => (_startWidth, _endWidth) = value;
    }

    public (Color Start, Color End) Colors
    {
        get => (_startColor, _endColor);
        set => (_startColor, _endColor) = value;
    }

    /// <summary>
    /// World points are brought into the object's space first. Without points, it is a box of no
    /// size at the origin.
    /// </summary>
    public override Bounds LocalBounds
    {
        get
        {
            var bounds = Bounds.Empty;
            foreach (var point in _points)
                bounds.Add(_inWorld ? Transform.ToLocal(point) : point);
            if (bounds.IsEmpty)
                return default;
            // The line turns with the camera, so half of its greater width is added along each
            // axis.
            var rim = new Vector3(MathF.Max(_startWidth, _endWidth) / 2);
            return new Bounds(bounds.Min - rim, bounds.Max + rim);
        }
    }

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows || _points.Count < 2)
            return;
        var ribbon = _ribbon ??= new Ribbon();
        ribbon.Begin();
        // A closed line adds its first point again at the end. Four points give last = 4 and
        // shares 0, 0.25, 0.5, 0.75 and 1. With at least two points, last is never 0, so the share
        // can be divided by it.
        int last = _points.Count - (_isClosed ? 0 : 1);
        for (int i = 0; i <= last; i++)
        {
            // The direction at a point runs between its neighbours. Ends of an open line use
            // themselves as the missing neighbour.
            var before = At(_isClosed ? (i + _points.Count - 1) % _points.Count : Math.Max(i - 1, 0));
            var after = At(_isClosed ? (i + 1) % _points.Count : Math.Min(i + 1, _points.Count - 1));
            float share = (float)i / last;
            float width = Maths.Lerp(_startWidth, _endWidth, share);
            var color = Color.Lerp(_startColor, _endColor, share);
            ribbon.Add(At(i % _points.Count), (after - before).Normalized(), list.Eye, width, share, color);
        }
        // The points are already in world space, so the instance must not move them again.
        list.Add(ribbon.Finish(), ribbon.Part, Material ?? _defaultMaterial, new Instance(Matrix4x4.Identity), order: Order);
    }

    private Vector3 At(int index) => _inWorld ? _points[index] : Transform.ToWorld(_points[index]);
}
