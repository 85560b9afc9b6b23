using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A place in the shared atlas.</summary>
/// <param name="Uv">Bottom left to top right of the picture as it was given.</param>
public sealed record AtlasSpot(int Page, Area Uv, int Width, int Height)
{
    public Vector2 Center => Uv.Center;
}

/// <summary>
/// Pages that all interface elements share: glyphs, sprites, plain white. What lies here is drawn with its neighbours in one call.
/// </summary>
public static class Atlas
{
    /// <summary>Sides of a page in pixels.</summary>
    public const int PageSize = 2048;

    /// <summary>A spot of plain white, for shapes without a picture.</summary>
    public static AtlasSpot White => throw new NotImplementedException();

    /// <summary>
    /// Copies a picture into the atlas. Rows run from the top, four bytes a pixel (red, green, blue, alpha), colour multiplied by alpha;
    /// a glyph is white times its coverage. A free pixel is kept on all sides.
    /// </summary>
    public static AtlasSpot Add(int width, int height, ReadOnlySpan<byte> pixels) => throw new NotImplementedException();

    /// <summary>Gives the place back.</summary>
    public static void Remove(AtlasSpot spot) => throw new NotImplementedException();
}
