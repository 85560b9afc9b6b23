using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A picture in the shared atlas.</summary>
/// <param name="Uv">The picture's area on the page, from its lower left to its upper right corner.</param>
public sealed record AtlasSpot(int Page, Area Uv, int Width, int Height)
{
    public Vector2 Center => Uv.Center;

    internal int X { get; init; }
    internal int Y { get; init; }
}
