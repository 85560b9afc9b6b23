using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The place of contents in their rectangle.</summary>
public enum Alignment
{
    TopLeft, Top, TopRight,
    Left, Center, Right,
    BottomLeft, Bottom, BottomRight,
}

public static class Alignments
{
    /// <summary>The same place as shares of width and height: (0, 0) is bottom left, (1, 1) is top right.</summary>
    public static Vector2 Share(this Alignment alignment) => new((int)alignment % 3 * 0.5f, 1 - (int)alignment / 3 * 0.5f);
}
