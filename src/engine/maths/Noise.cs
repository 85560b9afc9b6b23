using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Chance without jumps: neighbouring points have similar values, distant ones have nothing to do with each other.</summary>
public static class Noise
{
    /// <summary>0 to 1, mostly near the middle; exactly there at whole numbers.</summary>
    public static float At(float x, float y)
    {
        float left = MathF.Floor(x), bottom = MathF.Floor(y);
        int column = (int)left, row = (int)bottom;
        var within = new Vector2(x - left, y - bottom);
        // Flat at both ends, so that no edge shows between cells.
        var share = within * within * within * (within * (within * 6 - new Vector2(15)) + new Vector2(10));
        float low = Maths.Lerp(Slope(column, row, within), Slope(column + 1, row, within - Vector2.UnitX), share.X);
        float high = Maths.Lerp(Slope(column, row + 1, within - Vector2.UnitY), Slope(column + 1, row + 1, within - Vector2.One), share.X);
        return Maths.Clamp01(0.5f + Maths.Lerp(low, high, share.Y) * 0.7f);
    }

    /// <summary>Each corner of a cell has a direction of its own in which values rise.</summary>
    private static float Slope(int column, int row, Vector2 from)
    {
        uint hash = (uint)column * 0x9E3779B1 ^ (uint)row * 0x85EBCA77;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash ^= hash >> 13;
        var (sin, cos) = MathF.SinCos(hash * (MathF.Tau / uint.MaxValue));
        return from.X * cos + from.Y * sin;
    }
}
