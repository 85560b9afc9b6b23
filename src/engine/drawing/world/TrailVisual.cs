/*
 * Keeps a list of recent world positions and draws them as a strip that fades with age. Reading
 * BoundsPeriod drops old points and adds new ones; Collect then rebuilds the shared ribbon for
 * each camera from the object back to the oldest point.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A strip that a moving object leaves behind.</summary>
public sealed class TrailVisual : Visual
{
    private static readonly Material _defaultMaterial = new("Tamsel/Sprite");

    [Authored] private float _seconds = 1;
    [Authored] private float _startWidth = 0.3f, _endWidth;
    [Authored] private Color _startColor = Color.White, _endColor = Color.White.WithAlpha(0);

    /// <summary>
    /// Oldest first. UpdatePoints and Collect both rely on this order.
    /// </summary>
    private readonly List<(Vector3 Place, double Time)> _points = [];
    private Ribbon? _ribbon;

    /// <summary>How long each part of the trail stays visible.</summary>
    public float Seconds
    {
        get => _seconds;
        set => _seconds = value;
    }

    /// <summary>The width at the object, and at the end of the trail.</summary>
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

    /// <summary>Removes the trail. Call it after a teleport.</summary>
    public void Clear() => _points.Clear();

    public override Bounds LocalBounds
    {
        get
        {
            var bounds = Bounds.Around(Vector3.Zero, new Vector3(MathF.Max(_startWidth, _endWidth)));
            // The points stay put in the world while the object moves, so they are converted at
            // each reading.
            foreach (var (place, _) in _points)
                bounds.Add(Transform.ToLocal(place));
            return bounds;
        }
    }

    /// <summary>Asked before each picture. So this is also the time to extend the trail.</summary>
    internal override int BoundsPeriod
    {
        get
        {
            UpdatePoints();
            return 1;
        }
    }

    private void UpdatePoints()
    {
        int gone = 0;
        // With 1 second at time 10, points from before 9 go.
        while (gone < _points.Count && _points[gone].Time < Clock.Time - _seconds)
            gone++;
        _points.RemoveRange(0, gone);
        var place = Transform.Position;
        // Compares squares: 0.01 means a distance of 0.1. An empty list gets a point even if the
        // object stands still.
        if (_points.Count == 0 || Vector3.DistanceSquared(_points[^1].Place, place) > 0.01f)
            _points.Add((place, Clock.Time));
    }

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows || _points.Count == 0)
            return;
        var ribbon = _ribbon ??= new Ribbon();
        ribbon.Begin();
        var before = Transform.Position;
        // Starts at the object itself, so that the strip has no gap before the newest point.
        Add(before, before - _points[^1].Place, 0);
        for (int i = _points.Count - 1; i >= 0; i--)
        {
            var (place, time) = _points[i];
            // The lower limit prevents a division by zero.
            Add(place, before - place, Maths.Clamp01((float)(Clock.Time - time) / MathF.Max(_seconds, 0.001f)));
            before = place;
        }
        // The vertices are already in world space, hence the identity matrix.
        list.Add(ribbon.Finish(), ribbon.Part, Material ?? _defaultMaterial, new Instance(Matrix4x4.Identity), order: Order);

        // Negated to point towards older points, the order of adding. At age 0.25, widths 0.3 and
        // 0 give 0.225.
        void Add(Vector3 place, Vector3 along, float age) =>
            ribbon.Add(place, -along.Normalized(), list.Eye, Maths.Lerp(_startWidth, _endWidth, age), age, Color.Lerp(_startColor, _endColor, age));
    }
}
