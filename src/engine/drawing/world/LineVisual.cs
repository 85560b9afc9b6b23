using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A ribbon through points that always shows its broad side to the camera.</summary>
public sealed class LineVisual : Visual
{
    [Authored] private List<Vector3> _points = [];
    [Authored] private bool _inWorld;
    [Authored] private bool _isClosed;
    [Authored] private float _startWidth = 0.1f, _endWidth = 0.1f;
    [Authored] private Color _startColor = Color.White, _endColor = Color.White;

    public IReadOnlyList<Vector3> Points => _points;

    public void SetPoints(ReadOnlySpan<Vector3> points)
    {
        _points.Clear();
        _points.AddRange(points);
    }

    /// <summary>The last point must exist, or be the next one.</summary>
    public void SetPoint(int index, Vector3 point)
    {
        if (index == _points.Count)
            _points.Add(point);
        else
            _points[index] = point;
    }

    /// <summary>The points count in the world's axes, not in the object's.</summary>
    public bool InWorld
    {
        get => _inWorld;
        set => _inWorld = value;
    }

    /// <summary>The last point is joined with the first.</summary>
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

    public override Bounds LocalBounds
    {
        get
        {
            var bounds = Bounds.Empty;
            foreach (var point in _points)
                bounds.Add(_inWorld ? Transform.ToLocal(point) : point);
            return bounds.IsEmpty ? default : bounds;
        }
    }

    internal override void Collect(DrawList list) => throw new NotImplementedException();
}
