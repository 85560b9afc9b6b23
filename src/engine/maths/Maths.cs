using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Small formulas for games. Axes are left-handed, angles in degrees, and blends clamped to 0..1.</summary>
public static class Maths
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    public static float Clamp01(float value) => Math.Clamp(value, 0, 1);

    public static float Lerp(float from, float to, float share) => from + (to - from) * Clamp01(share);

    public static float InverseLerp(float from, float to, float value) => from == to ? 0 : Clamp01((value - from) / (to - from));

    /// <summary>Maps a value from one range to another, without clamping.</summary>
    public static float Map(float value, float from, float to, float newFrom, float newTo) =>
        from == to ? newFrom : newFrom + (value - from) / (to - from) * (newTo - newFrom);

    public static Vector2 Lerp(Vector2 from, Vector2 to, float share) => Vector2.Lerp(from, to, Clamp01(share));
    public static Vector3 Lerp(Vector3 from, Vector3 to, float share) => Vector3.Lerp(from, to, Clamp01(share));

    public static float SmoothStep(float from, float to, float share)
    {
        share = Clamp01(share);
        return from + (to - from) * share * share * (3 - 2 * share);
    }

    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.Sign(to - from) * step;

    public static Vector2 MoveTowards(Vector2 from, Vector2 to, float step)
    {
        var delta = to - from;
        float length = delta.Length();
        return length <= step || length == 0 ? to : from + delta / length * step;
    }

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var delta = to - from;
        float length = delta.Length();
        return length <= step || length == 0 ? to : from + delta / length * step;
    }

    /// <summary>The remainder of a division, but never negative: -1 repeated at 360 is 359.</summary>
    public static float Repeat(float value, float length) => Math.Clamp(value - MathF.Floor(value / length) * length, 0, length);

    public static float PingPong(float value, float length) => length - MathF.Abs(Repeat(value, length * 2) - length);

    /// <summary>The shorter turn from one angle to another, from -180 to 180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        float delta = Repeat(to - from, 360);
        return delta > 180 ? delta - 360 : delta;
    }

    public static float LerpAngle(float from, float to, float share) => from + DeltaAngle(from, to) * Clamp01(share);

    public static float MoveTowardsAngle(float from, float to, float step)
    {
        float delta = DeltaAngle(from, to);
        return MathF.Abs(delta) <= step ? to : from + MathF.Sign(delta) * step;
    }

    /// <summary>Moves smoothly towards a target without overshooting. The caller keeps the velocity between calls.</summary>
    public static float SmoothDamp(
        float from, float to, ref float velocity, float smoothTime, float deltaTime, float maxSpeed = float.PositiveInfinity)
    {
        if (deltaTime <= 0)
            return from;
        smoothTime = MathF.Max(0.0001f, smoothTime);
        float omega = 2 / smoothTime;
        float x = omega * deltaTime;
        float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        float limit = maxSpeed * smoothTime;
        float change = Math.Clamp(from - to, -limit, limit);
        float reached = from - change;
        float push = (velocity + omega * change) * deltaTime;
        velocity = (velocity - omega * push) * decay;
        float value = reached + (change + push) * decay;
        if (to - from > 0 == value > to)
        {
            value = to;
            velocity = 0;
        }
        return value;
    }

    public static float SmoothDampAngle(
        float from, float to, ref float velocity, float smoothTime, float deltaTime, float maxSpeed = float.PositiveInfinity) =>
        SmoothDamp(from, from + DeltaAngle(from, to), ref velocity, smoothTime, deltaTime, maxSpeed);

    public static Vector3 SmoothDamp(
        Vector3 from, Vector3 to, ref Vector3 velocity, float smoothTime, float deltaTime, float maxSpeed = float.PositiveInfinity)
    {
        if (deltaTime <= 0)
            return from;
        smoothTime = MathF.Max(0.0001f, smoothTime);
        float omega = 2 / smoothTime;
        float x = omega * deltaTime;
        float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = from - to;
        float limit = maxSpeed * smoothTime;
        if (change.Length() > limit)
            change = change.Normalized() * limit;
        var reached = from - change;
        var push = (velocity + omega * change) * deltaTime;
        velocity = (velocity - omega * push) * decay;
        var value = reached + (change + push) * decay;
        if (Vector3.Dot(to - from, value - to) > 0)
        {
            value = to;
            velocity = Vector3.Zero;
        }
        return value;
    }

    /// <summary>The vector with length 1, or zero for very short vectors. The .NET method returns NaN for zero.</summary>
    public static Vector3 Normalized(this Vector3 vector)
    {
        float length = vector.Length();
        return length > 1e-5f ? vector / length : Vector3.Zero;
    }

    public static Vector2 Normalized(this Vector2 vector)
    {
        float length = vector.Length();
        return length > 1e-5f ? vector / length : Vector2.Zero;
    }

    public static bool Near(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;
    public static bool Near(this Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < 1e-10f;

    public static bool Near(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8);

    public static float Angle(Vector3 a, Vector3 b)
    {
        float scale = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return scale < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / scale, -1, 1)) * ToDegrees;
    }

    /// <summary>The angle from a to b. Negative if it turns against the positive direction around the axis.</summary>
    public static float SignedAngle(Vector3 a, Vector3 b, Vector3 axis) =>
        Angle(a, b) * (Vector3.Dot(axis, Vector3.Cross(a, b)) < 0 ? -1 : 1);

    /// <summary>Projects a vector onto the plane with this normal.</summary>
    public static Vector3 OnPlane(Vector3 vector, Vector3 normal)
    {
        float square = normal.LengthSquared();
        return square < 1e-12f ? vector : vector - normal * (Vector3.Dot(vector, normal) / square);
    }

    /// <summary>Blends two vectors: turns the direction along an arc and changes the length evenly.</summary>
    public static Vector3 Slerp(Vector3 from, Vector3 to, float share)
    {
        share = Clamp01(share);
        float fromLength = from.Length(), toLength = to.Length();
        if (fromLength < 1e-5f || toLength < 1e-5f)
            return Vector3.Lerp(from, to, share);
        var direction = Quaternion.Slerp(Quaternion.Identity, Rotations.Between(from, to), share);
        return Vector3.Transform(from / fromLength, direction) * (fromLength + (toLength - fromLength) * share);
    }

    /// <summary>Turns a vector towards another by at most some degrees, and changes its length by at most a step.</summary>
    public static Vector3 RotateTowards(Vector3 from, Vector3 to, float degrees, float lengthStep = 0)
    {
        float angle = Angle(from, to);
        float length = MoveTowards(from.Length(), to.Length(), lengthStep);
        if (angle < 1e-4f)
            return to.Normalized() * length;
        return Slerp(from.Normalized(), to.Normalized(), MathF.Min(1, degrees / angle)) * length;
    }

    /// <summary>Divides each component, and skips those whose divisor is 0.</summary>
    internal static Vector3 SafeDivide(Vector3 a, Vector3 b) =>
        new(b.X == 0 ? a.X : a.X / b.X, b.Y == 0 ? a.Y : a.Y / b.Y, b.Z == 0 ? a.Z : a.Z / b.Z);
}
