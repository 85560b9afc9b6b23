using System.Numerics;

namespace Tamsel.Builder;

/// <summary>Random values that change smoothly over space. They are the same on every machine.</summary>
internal static class Noise
{
    /// <summary>A value from 0 to 1, with about one peak for each unit of length.</summary>
    internal static float Value(Vector3 at)
    {
        var cell = new Vector3(MathF.Floor(at.X), MathF.Floor(at.Y), MathF.Floor(at.Z));
        var t = at - cell;
        t = t * t * (new Vector3(3) - 2 * t);
        int x = (int)cell.X, y = (int)cell.Y, z = (int)cell.Z;
        return Mix(
            Mix(Mix(Hash(x, y, z), Hash(x + 1, y, z), t.X), Mix(Hash(x, y + 1, z), Hash(x + 1, y + 1, z), t.X), t.Y),
            Mix(Mix(Hash(x, y, z + 1), Hash(x + 1, y, z + 1), t.X), Mix(Hash(x, y + 1, z + 1), Hash(x + 1, y + 1, z + 1), t.X), t.Y), t.Z);

        static float Mix(float a, float b, float share) => a + (b - a) * share;
    }

    internal static float Value(Vector2 at) => Value(new Vector3(at, 0.5f));

    /// <summary>Adds finer noise to coarse noise, each layer half as large and half as strong as the one before.</summary>
    internal static float Layers(Vector2 at, int layers)
    {
        float sum = 0, strength = 0.5f, total = 0;
        for (int i = 0; i < layers; i++)
        {
            sum += Value(at) * strength;
            total += strength;
            at = at * 2.03f + new Vector2(17.3f, 9.1f);
            strength /= 2;
        }
        return sum / total;
    }

    private static float Hash(int x, int y, int z)
    {
        uint h = (uint)x * 0x8DA6B343 ^ (uint)y * 0xD8163841 ^ (uint)z * 0xCB1AB31F;
        h = (h ^ h >> 15) * 0x2C1B3C6D;
        h = (h ^ h >> 12) * 0x297A2D39;
        return ((h ^ h >> 15) & 0xFFFFFF) / (float)0xFFFFFF;
    }
}
