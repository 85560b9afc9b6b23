using System.Numerics;
using Jitter2.LinearMath;

namespace Tamsel.Engine;

/// <summary>A ball or a capsule: all points within a radius of a line.</summary>
internal sealed class RoundForm(Collider owner) : ColliderForm(owner)
{
    private Vector3 _center, _half;
    private float _radius;

    /// <param name="half">From the centre of the capsule to the centre of one round end. Zero for a ball.</param>
    internal void Set(Vector3 center, Vector3 half, float radius) => (_center, _half, _radius) = (center, half, MathF.Max(radius, 1e-4f));

    internal bool IsBall => _half == Vector3.Zero;

    public override void SupportMap(in JVector direction, out JVector result)
    {
        Vector3 way = direction;
        result = _center + (Vector3.Dot(way, _half) >= 0 ? _half : -_half) + way * (_radius / MathF.Sqrt(MathF.Max(way.LengthSquared(), 1e-30f)));
    }

    public override void GetCenter(out JVector point) => point = _center;

    public override void CalculateBoundingBox(in JQuaternion orientation, in JVector position, out JBoundingBox box)
    {
        var center = (Vector3)position + Vector3.Transform(_center, orientation);
        var reach = Vector3.Abs(Vector3.Transform(_half, orientation)) + new Vector3(_radius);
        box = new JBoundingBox(center - reach, center + reach);
    }

    /// <summary>Rays that start inside don't hit the shape.</summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        Vector3 from = (Vector3)origin - _center, way = direction;
        normal = default;
        lambda = 0;
        if (DistanceSquared(from) <= _radius * _radius)
            return false;
        float best = MathF.Min(HitBall(from - _half, way), HitBall(from + _half, way));
        float length = _half.LengthSquared();
        if (length > 0)
            best = MathF.Min(best, HitTube(from, way, length));
        if (float.IsPositiveInfinity(best))
            return false;
        lambda = best;
        var at = from + way * best;
        normal = (at - OnLine(at)).Normalized();
        return true;
    }

    /// <summary>The point on the capsule's middle line that is nearest to the given point.</summary>
    private Vector3 OnLine(Vector3 point)
    {
        float length = _half.LengthSquared();
        return length == 0 ? Vector3.Zero : _half * Math.Clamp(Vector3.Dot(point, _half) / length, -1, 1);
    }

    private float DistanceSquared(Vector3 point) => Vector3.DistanceSquared(point, OnLine(point));

    /// <summary>Where a ray enters a ball around the origin. Infinity if it misses.</summary>
    private float HitBall(Vector3 from, Vector3 way) =>
        Root(way.LengthSquared(), Vector3.Dot(from, way), from.LengthSquared() - _radius * _radius);

    /// <summary>Where a ray enters the capsule between its round ends. Infinity if it misses.</summary>
    private float HitTube(Vector3 from, Vector3 way, float length)
    {
        var fromAside = from - _half * (Vector3.Dot(from, _half) / length);
        var wayAside = way - _half * (Vector3.Dot(way, _half) / length);
        float at = Root(wayAside.LengthSquared(), Vector3.Dot(fromAside, wayAside), fromAside.LengthSquared() - _radius * _radius);
        return !float.IsPositiveInfinity(at) && MathF.Abs(Vector3.Dot(from + way * at, _half)) <= length ? at : float.PositiveInfinity;
    }

    /// <summary>The smaller solution of a t² + 2 b t + c = 0. Infinity if there is none, or if it is negative.</summary>
    private static float Root(float a, float b, float c)
    {
        float inside = b * b - a * c;
        if (a < 1e-12f || inside < 0)
            return float.PositiveInfinity;
        float at = (-b - MathF.Sqrt(inside)) / a;
        return at >= 0 ? at : float.PositiveInfinity;
    }

    public override void CalculateMassInertia(out JSymmetricMatrix inertia, out JVector com, out float mass)
    {
        com = _center;
        float half = _half.Length(), square = _radius * _radius;
        float ball = 4f / 3 * MathF.PI * square * _radius, tube = 2 * MathF.PI * square * half;
        mass = ball + tube;
        float along = ball * 0.4f * square + tube * 0.5f * square;
        float across = ball * (0.4f * square + half * half + 0.75f * half * _radius) + tube * (0.25f * square + half * half / 3);
        var axis = half > 0 ? _half / half : Vector3.UnitY;
        inertia = JSymmetricMatrix.Identity * across + JSymmetricMatrix.Outer(axis) * (along - across);
    }
}
