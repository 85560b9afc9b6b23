using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A box along the axes, given by its lower and upper corner.</summary>
[Authored]
public record struct Bounds([field: Authored] Vector3 Min, [field: Authored] Vector3 Max)
{
    /// <summary>Contains nothing. Grows with each point or box that is added.</summary>
    public static Bounds Empty => new(new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));

    public static Bounds Around(Vector3 center, Vector3 size) => new(center - size / 2, center + size / 2);

    public readonly bool IsEmpty => Min.X > Max.X;
    public readonly Vector3 Center => (Min + Max) / 2;
    public readonly Vector3 Size => Max - Min;
    public readonly Vector3 Extents => (Max - Min) / 2;

    public void Add(Vector3 point) => (Min, Max) = (Vector3.Min(Min, point), Vector3.Max(Max, point));

    public void Add(Bounds other)
    {
        if (!other.IsEmpty)
            (Min, Max) = (Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));
    }

    public readonly bool Contains(Vector3 point) => Vector3.Clamp(point, Min, Max) == point;

    public readonly bool Intersects(Bounds other) =>
        Min.X <= other.Max.X && Max.X >= other.Min.X
        && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y
        && Min.Z <= other.Max.Z && Max.Z >= other.Min.Z;

    public readonly Vector3 Nearest(Vector3 point) => Vector3.Clamp(point, Min, Max);

    /// <summary>Transforms the box. The result is the bounding box along the axes, so it can be larger than the rotated box.</summary>
    public readonly Bounds Transform(in Matrix4x4 matrix)
    {
        if (IsEmpty)
            return this;
        var center = Vector3.Transform(Center, matrix);
        var half = Extents;
        var reach = Vector3.Abs(new Vector3(matrix.M11, matrix.M12, matrix.M13)) * half.X
            + Vector3.Abs(new Vector3(matrix.M21, matrix.M22, matrix.M23)) * half.Y
            + Vector3.Abs(new Vector3(matrix.M31, matrix.M32, matrix.M33)) * half.Z;
        return new Bounds(center - reach, center + reach);
    }
}
