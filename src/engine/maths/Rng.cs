using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The game's random generator. Set a seed, or restore a saved state, to repeat a sequence.</summary>
public static class Rng
{
    private static (ulong A, ulong B) _state = Seeded((ulong)Environment.TickCount64);

    public static (ulong A, ulong B) State
    {
        get => _state;
        set => _state = value is (0, 0) ? Seeded(0) : value;
    }

    public static void Seed(int seed) => _state = Seeded((ulong)(uint)seed);

    private static (ulong, ulong) Seeded(ulong seed)
    {
        return (Next(), Next());

        ulong Next()
        {
            seed += 0x9E3779B97F4A7C15;
            ulong z = (seed ^ seed >> 30) * 0xBF58476D1CE4E5B9;
            z = (z ^ z >> 27) * 0x94D049BB133111EB;
            return z ^ z >> 31;
        }
    }

    public static ulong NextBits()
    {
        var (x, y) = _state;
        ulong result = x + y;
        x ^= x << 23;
        _state = (y, x ^ y ^ x >> 18 ^ y >> 5);
        return result;
    }

    /// <summary>A random number from 0 to 1, both included.</summary>
    public static float Value => (NextBits() >> 40) / (float)0xFFFFFF;

    /// <summary>A random number in a range, both ends included.</summary>
    public static float Range(float from, float to) => from + (to - from) * Value;

    /// <summary>A random whole number. The lower end is included, the upper end is not. Equal ends return that number.</summary>
    public static int Range(int from, int to) => to == from ? from
        : to > from ? from + (int)(NextBits() % (ulong)((long)to - from))
        : to + 1 + (int)(NextBits() % (ulong)((long)from - to));

    public static Vector3 OnUnitSphere()
    {
        float z = Range(-1f, 1f), turn = Range(0, MathF.Tau), radius = MathF.Sqrt(1 - z * z);
        return new Vector3(radius * MathF.Cos(turn), radius * MathF.Sin(turn), z);
    }

    public static Vector3 InUnitSphere() => OnUnitSphere() * MathF.Cbrt(Value);

    public static Vector2 InUnitCircle()
    {
        float turn = Range(0, MathF.Tau), radius = MathF.Sqrt(Value);
        return new Vector2(radius * MathF.Cos(turn), radius * MathF.Sin(turn));
    }

    public static Quaternion Rotation()
    {
        float u = Value, v = Value * MathF.Tau, w = Value * MathF.Tau;
        float a = MathF.Sqrt(1 - u), b = MathF.Sqrt(u);
        return new Quaternion(a * MathF.Sin(v), a * MathF.Cos(v), b * MathF.Sin(w), b * MathF.Cos(w));
    }
}
