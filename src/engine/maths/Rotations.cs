using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Rotations in degrees. In a product <c>a * b</c>, b is applied first.</summary>
public static class Rotations
{
    /// <summary>Turns about z first, then x, then y. Positive y turns right, positive x looks down.</summary>
    public static Quaternion FromAngles(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Maths.ToRadians, degrees.X * Maths.ToRadians, degrees.Z * Maths.ToRadians);

    public static Quaternion FromAngles(float x, float y, float z) => FromAngles(new Vector3(x, y, z));

    /// <summary>The reverse of <see cref="FromAngles(Vector3)"/>. Each angle is between 0 and 360.</summary>
    public static Vector3 ToAngles(Quaternion q)
    {
        float sinPitch = 2 * (q.W * q.X - q.Y * q.Z);
        float pitch, yaw, roll;
        if (MathF.Abs(sinPitch) > 0.99999f)
        {
            pitch = MathF.CopySign(90, sinPitch);
            yaw = 2 * MathF.Atan2(q.Y, q.W) * Maths.ToDegrees;
            roll = 0;
        }
        else
        {
            pitch = MathF.Asin(sinPitch) * Maths.ToDegrees;
            yaw = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)) * Maths.ToDegrees;
            roll = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z)) * Maths.ToDegrees;
        }
        return new Vector3(Positive(pitch), Positive(yaw), Positive(roll));
    }

    private static float Positive(float angle)
    {
        angle = Maths.Repeat(angle, 360);
        return angle > 359.9999f ? 0 : angle;
    }

    public static Quaternion Around(Vector3 axis, float degrees)
    {
        axis = axis.Normalized();
        return axis == Vector3.Zero ? Quaternion.Identity : Quaternion.CreateFromAxisAngle(axis, degrees * Maths.ToRadians);
    }

    public static Quaternion Look(Vector3 forward) => Look(forward, Vector3.UnitY);

    /// <summary>The rotation that points z forward and y as far up as possible. A zero direction gives no rotation.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        var z = forward.Normalized();
        if (z == Vector3.Zero)
            return Quaternion.Identity;
        var x = Vector3.Cross(up, z).Normalized();
        if (x == Vector3.Zero)
            return Between(Vector3.UnitZ, z);
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0,
            y.X, y.Y, y.Z, 0,
            z.X, z.Y, z.Z, 0,
            0, 0, 0, 1)));
    }

    /// <summary>The shortest rotation from one direction to another. No rotation if either is zero.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        from = from.Normalized();
        to = to.Normalized();
        if (from == Vector3.Zero || to == Vector3.Zero)
            return Quaternion.Identity;
        float dot = Vector3.Dot(from, to);
        if (dot < -0.99999f)
        {
            var axis = Vector3.Cross(Vector3.UnitX, from).Normalized();
            return Around(axis == Vector3.Zero ? Vector3.UnitY : axis, 180);
        }
        var cross = Vector3.Cross(from, to);
        return Quaternion.Normalize(new Quaternion(cross, 1 + dot));
    }

    public static float Angle(Quaternion a, Quaternion b)
    {
        float dot = MathF.Min(1, MathF.Abs(Quaternion.Dot(a, b)));
        return dot > 0.9999995f ? 0 : 2 * MathF.Acos(dot) * Maths.ToDegrees;
    }

    /// <summary>Blends two rotations at even speed, the shorter way round.</summary>
    public static Quaternion Slerp(Quaternion from, Quaternion to, float share) => Quaternion.Slerp(from, to, Maths.Clamp01(share));

    /// <summary>A cheaper blend than <see cref="Slerp"/>. For small turns the result is nearly the same.</summary>
    public static Quaternion Lerp(Quaternion from, Quaternion to, float share) => Quaternion.Lerp(from, to, Maths.Clamp01(share));

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees)
    {
        float angle = Angle(from, to);
        return angle <= degrees || angle == 0 ? to : Quaternion.Slerp(from, to, degrees / angle);
    }
}
