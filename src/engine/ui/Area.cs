using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A rectangle parallel to the axes; y grows upward.</summary>
public readonly record struct Area(Vector2 Min, Vector2 Max)
{
    public Area(float left, float bottom, float width, float height)
        : this(new Vector2(left, bottom), new Vector2(left + width, bottom + height)) { }

    /// <summary>Contains nothing. Joined with another area, the result is that area.</summary>
    public static Area Empty => new(new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));

    public static Area Everything => new(new Vector2(float.NegativeInfinity), new Vector2(float.PositiveInfinity));

    public float Left => Min.X;
    public float Bottom => Min.Y;
    public float Right => Max.X;
    public float Top => Max.Y;
    public float Width => Max.X - Min.X;
    public float Height => Max.Y - Min.Y;
    public Vector2 Size => Max - Min;
    public Vector2 Center => (Min + Max) / 2;
    public bool IsEmpty => Min.X > Max.X || Min.Y > Max.Y;

    public bool Contains(Vector2 point) => point.X >= Min.X && point.Y >= Min.Y && point.X <= Max.X && point.Y <= Max.Y;

    public bool Overlaps(Area other) =>
        Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y;

    public Area Intersect(Area other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));
    public Area Join(Area other) => new(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    /// <summary>Grows the area by this much on each side, or shrinks it if negative.</summary>
    public Area Grow(float by) => Grow(new Vector2(by));
    public Area Grow(Vector2 by) => new(Min - by, Max + by);

    public Area Move(Vector2 by) => new(Min + by, Max + by);

    /// <summary>The point at these shares of width and height: (0, 0) is bottom left, (1, 1) is top right.</summary>
    public Vector2 At(Vector2 share) => Min + Size * share;

    /// <summary>The position of a point as shares of width and height. 0 along an axis where the area has no size.</summary>
    public Vector2 ShareOf(Vector2 point) => new(
        Width == 0 ? 0 : (point.X - Min.X) / Width,
        Height == 0 ? 0 : (point.Y - Min.Y) / Height);
}
