/*
 * Supplies interpolation, addition, distance and rounding for one value type, so that generic
 * tween code needs no case per type. The static constructor runs once for each T, picks the
 * functions by the type of default(T) and has Make turn them into delegates over T, which the
 * static fields then keep.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The arithmetic that tweens need for values of one type.</summary>
internal static class Blend<T> where T : struct
{
    /// <summary>Interpolates between two values. A share below 0 or above 1 gives a value beyond them.</summary>
    internal static readonly Func<T, T, float, T> Between;
    internal static readonly Func<T, T, T> Add;
    /// <summary>
    /// For an area this is the larger of the two corner distances: if Min moves by 3 and Max by 5,
    /// the result is 5.
    /// </summary>
    internal static readonly Func<T, T, float> Distance;
    /// <summary>
    /// Halves go to the even neighbour, so 2.5 becomes 2.
    /// </summary>
    internal static readonly Func<T, T> Round;

    /// <summary>
    /// A type without an arm makes the constructor throw, so using this class with that T fails
    /// with a TypeInitializationException, each time.
    /// </summary>
    static Blend() => (Between, Add, Distance, Round) = default(T) switch
    {
        float => Make<float>(static (a, b, s) => a + (b - a) * s, static (a, b) => a + b, static (a, b) => MathF.Abs(b - a), MathF.Round),
        int => Make<int>(
            static (a, b, s) => (int)MathF.Round(a + (b - a) * s), static (a, b) => a + b, static (a, b) => Math.Abs(b - a), static a => a),
        Vector2 => Make<Vector2>(Vector2.Lerp, Vector2.Add, Vector2.Distance, static a => new(MathF.Round(a.X), MathF.Round(a.Y))),
        Vector3 => Make<Vector3>(
            Vector3.Lerp, Vector3.Add, Vector3.Distance, static a => new(MathF.Round(a.X), MathF.Round(a.Y), MathF.Round(a.Z))),
        Vector4 => Make<Vector4>(Vector4.Lerp, Vector4.Add, Vector4.Distance, static a => a),
        Color => Make<Color>(
            static (a, b, s) => (Color)Vector4.Lerp(a, b, s),
            static (a, b) => (Color)((Vector4)a + (Vector4)b),
            static (a, b) => Vector4.Distance(a, b),
            static a => a),
        Area => Make<Area>(
            static (a, b, s) => new(Vector2.Lerp(a.Min, b.Min, s), Vector2.Lerp(a.Max, b.Max, s)),
            static (a, b) => new(a.Min + b.Min, a.Max + b.Max),
            static (a, b) => MathF.Max(Vector2.Distance(a.Min, b.Min), Vector2.Distance(a.Max, b.Max)),
            static a => a),
        // Interpolates by the shorter way round. Adding turns further, around the axes of the first rotation.
        Quaternion => Make<Quaternion>(Quaternion.Slerp, static (a, b) => a * b, Rotations.Angle, static a => a),
        _ => throw new NotSupportedException($"A tween can't blend values of type {typeof(T).Name}: tween a number or vector and set them from it."),
    };

    /// <summary>
    /// The casts go through object because the compiler can't tell that TValue is T. An arm must
    /// therefore name the type it matched, or the cast throws.
    /// </summary>
    private static (Func<T, T, float, T>, Func<T, T, T>, Func<T, T, float>, Func<T, T>) Make<TValue>(
        Func<TValue, TValue, float, TValue> between,
        Func<TValue, TValue, TValue> add,
        Func<TValue, TValue, float> distance,
        Func<TValue, TValue> round) =>
        ((Func<T, T, float, T>)(object)between, (Func<T, T, T>)(object)add, (Func<T, T, float>)(object)distance, (Func<T, T>)(object)round);
}
