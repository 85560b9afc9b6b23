using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Smooth random values: similar at neighbouring points, unrelated at distant ones.</summary>
public static class Noise
{
    /// <summary>The value at a point, from 0 to 1. Most values are near 0.5, and those at whole coordinates are exactly 0.5.</summary>
    public static float At(float x, float y)
    {
        float left = MathF.Floor(x), bottom = MathF.Floor(y);
        int column = (int)left, row = (int)bottom;
        var within = new Vector2(x - left, y - bottom);
        // The blend is flat at both ends. Otherwise the edges between the cells would be visible.
        var share = within * within * within * (within * (within * 6 - new Vector2(15)) + new Vector2(10));
        float low = Maths.Lerp(Slope(column, row, within), Slope(column + 1, row, within - Vector2.UnitX), share.X);
        float high = Maths.Lerp(Slope(column, row + 1, within - Vector2.UnitY), Slope(column + 1, row + 1, within - Vector2.One), share.X);
        return Maths.Clamp01(0.5f + Maths.Lerp(low, high, share.Y) * 0.7f);
    }

    /// <summary>How much a cell's corner adds at a point. Values rise in a random direction around each corner.</summary>
    private static float Slope(int column, int row, Vector2 from)
    {
        uint hash = (uint)column * 0x9E3779B1 ^ (uint)row * 0x85EBCA77;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash ^= hash >> 13;
        var (sin, cos) = MathF.SinCos(hash * (MathF.Tau / uint.MaxValue));
        return from.X * cos + from.Y * sin;
    }
}
