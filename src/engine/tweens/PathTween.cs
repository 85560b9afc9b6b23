using System.Numerics;

namespace Tamsel.Engine;

/// <summary>How an object turns while it follows a path.</summary>
public enum PathFacing
{
    Unchanged,

    /// <summary>The object's forward axis points along the path.</summary>
    Forward,

    /// <summary>For flat pictures: the object turns only in the picture's plane, with its right side along the path.</summary>
    Flat,
}

/// <summary>Moves an object at even speed along a smooth curve, from its current position through all points.</summary>
internal sealed class PathTween : Tween
{
    private const int StepsBetweenPoints = 20;

    private readonly Transform _target;
    private readonly Vector3[] _points; // the first one is the start position, read when the tween begins
    private readonly float[] _lengths; // length of the curve up to each step
    private readonly bool _local;
    private readonly PathFacing _facing;
    private readonly float _lookAhead;

    internal PathTween(Transform target, ReadOnlySpan<Vector3> points, float seconds, bool local, PathFacing facing, float lookAhead) : base(target)
    {
        if (points.IsEmpty)
            throw new ArgumentException("A path needs at least one point.", nameof(points));
        _target = target;
        _points = [default, .. points];
        _lengths = new float[points.Length * StepsBetweenPoints + 1];
        (_local, _facing, _lookAhead) = (local, facing, MathF.Max(0.001f, lookAhead));
        Duration = MathF.Max(0, seconds);
    }

    private protected override void ReadStart()
    {
        _points[0] = _local ? _target.LocalPosition : _target.Position;
        for (int i = 1; i < _lengths.Length; i++)
            _lengths[i] = _lengths[i - 1] + Vector3.Distance(OnCurve((i - 1f) / StepsBetweenPoints), OnCurve((float)i / StepsBetweenPoints));
    }

    private protected override void Show(float share)
    {
        var place = AtShare(share);
        if (_local)
            _target.LocalPosition = place;
        else
            _target.Position = place;
        if (_facing == PathFacing.Unchanged)
            return;
        var way = share < 1 ? AtShare(MathF.Min(1, share + _lookAhead)) - place : place - AtShare(1 - _lookAhead);
        if (way.Normalized() == Vector3.Zero)
            return;
        var rotation = _facing == PathFacing.Forward ? Rotations.Look(way) : Rotations.FromAngles(0, 0, MathF.Atan2(way.Y, way.X) * Maths.ToDegrees);
        if (_local)
            _target.LocalRotation = rotation;
        else
            _target.Rotation = rotation;
    }

    /// <summary>The point at this share of the curve's length.</summary>
    private Vector3 AtShare(float share)
    {
        float length = Maths.Clamp01(share) * _lengths[^1];
        int step = Array.BinarySearch(_lengths, length);
        if (step < 0)
            step = Math.Min(~step, _lengths.Length - 1);
        if (step == 0)
            return OnCurve(0);
        float within = Maths.InverseLerp(_lengths[step - 1], _lengths[step], length);
        return OnCurve((step - 1 + within) / StepsBetweenPoints);
    }

    /// <param name="place">Counts points: 1.5 is halfway between the second and the third point.</param>
    private Vector3 OnCurve(float place)
    {
        int at = Math.Clamp((int)place, 0, _points.Length - 2);
        float t = place - at;
        Vector3 from = _points[at], to = _points[at + 1];
        var before = at > 0 ? _points[at - 1] : from * 2 - to;
        var after = at + 2 < _points.Length ? _points[at + 2] : to * 2 - from;
        return 0.5f * (2 * from + t * (to - before + t * (2 * before - 5 * from + 4 * to - after + t * (3 * from - before - 3 * to + after))));
    }
}
