using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A place in the shared atlas.</summary>
/// <param name="Uv">Bottom left to top right of the picture as it was given.</param>
public sealed record AtlasSpot(int Page, Area Uv, int Width, int Height)
{
    public Vector2 Center => Uv.Center;

    internal int X { get; init; }
    internal int Y { get; init; }
}

/// <summary>
/// Pages that all interface elements share: glyphs, small sprites, plain white. What lies here is drawn with its neighbours in one call.
/// </summary>
public static class Atlas
{
    /// <summary>Off the powers of two: there the rows of one glyph would push each other out of the processor's cache when it draws.</summary>
    internal const int PageWidth = 2032, PageHeight = 2048;

    private const int Gap = 1;

    private static readonly List<Page> _pages = [];
    private static AtlasSpot? _white;

    private sealed class Page
    {
        internal readonly AtlasShelves Shelves = new(PageWidth, PageHeight);
        internal GpuTexture? Texture;
    }

    /// <summary>A spot of plain white, for shapes without a picture.</summary>
    public static AtlasSpot White => _white ??= MakeWhite();

    private static AtlasSpot MakeWhite()
    {
        Span<byte> pixels = stackalloc byte[4 * 4 * 4];
        pixels.Fill(255);
        var spot = Add(4, 4, pixels);
        // Only the middle, so that no neighbour ever blends in.
        return spot with { Uv = new Area(spot.Center, spot.Center) };
    }

    /// <summary>
    /// Copies a picture into the atlas. Rows run from the top, four bytes a pixel (red, green, blue, alpha), colour multiplied by alpha;
    /// a glyph is white times its coverage. A free pixel is kept on all sides.
    /// </summary>
    public static AtlasSpot Add(int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (width + 2 * Gap > PageWidth || height + 2 * Gap > PageHeight)
            throw new ArgumentException($"A picture of {width} × {height} pixels does not fit the atlas of {PageWidth} × {PageHeight}.");
        for (int number = 0; ; number++)
        {
            if (number == _pages.Count)
                _pages.Add(new Page());
            var page = _pages[number];
            if (!page.Shelves.Take(width + 2 * Gap, height + 2 * Gap, out int x, out int y))
                continue;
            Write(page, x, y, width, height, pixels);
            var size = new Vector2(PageWidth, PageHeight);
            var corner = new Vector2(x + Gap, y + Gap);
            return new AtlasSpot(number, new Area(corner / size, (corner + new Vector2(width, height)) / size), width, height) { X = x, Y = y };
        }
    }

    /// <summary>Gives the place back.</summary>
    public static void Remove(AtlasSpot spot)
    {
        if (spot.Page < _pages.Count)
            _pages[spot.Page].Shelves.Free(spot.X, spot.Y, spot.Width + 2 * Gap);
    }

    private static void Write(Page page, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (!Gpu.IsReady)
            return;
        // Written with its gap: the place may have held something else before.
        int row = (width + 2 * Gap) * 4;
        var flipped = System.Buffers.ArrayPool<byte>.Shared.Rent(row * (height + 2 * Gap));
        var all = flipped.AsSpan(0, row * (height + 2 * Gap));
        all.Clear();
        for (int line = 0; line < height; line++)
            pixels.Slice(line * width * 4, width * 4).CopyTo(all[((height - line - 1 + Gap) * row + Gap * 4)..]);
        TextureOf(page).Write(x, y, width + 2 * Gap, height + 2 * Gap, all);
        System.Buffers.ArrayPool<byte>.Shared.Return(flipped);
    }

    internal static GpuTexture TextureOf(int page) => TextureOf(_pages[page]);

    private static GpuTexture TextureOf(Page page) => page.Texture ??= new GpuTexture(PageWidth, PageHeight, PixelFormat.Color);

    internal static void Clear()
    {
        foreach (var page in _pages)
            page.Texture?.Dispose();
        _pages.Clear();
        _white = null;
    }
}
