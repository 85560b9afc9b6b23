using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Texture pages that all interface elements share, with glyphs, small sprites and plain white. Neighbouring elements whose
/// pictures are here can be drawn in a single call.
/// </summary>
public static class Atlas
{
    /// <summary>
    /// The width is not a power of two. If it were, the rows of a glyph would compete for the same lines of the processor's cache,
    /// which makes drawing without a graphics card slow.
    /// </summary>
    internal const int PageWidth = 2032, PageHeight = 2048;

    private const int Gap = 1;

    private static readonly List<Page> _pages = [];
    private static AtlasSpot? _white;

    private sealed class Page
    {
        internal readonly AtlasShelves Shelves = new(PageWidth, PageHeight);
        internal GpuTexture? Texture;
    }

    /// <summary>A small area of plain white, for shapes without a picture.</summary>
    public static AtlasSpot White => _white ??= MakeWhite();

    private static AtlasSpot MakeWhite()
    {
        Span<byte> pixels = stackalloc byte[4 * 4 * 4];
        pixels.Fill(255);
        var spot = Add(4, 4, pixels);
        // Uses only the middle point, so that neighbouring pictures never blend in.
        return spot with { Uv = new Area(spot.Center, spot.Center) };
    }

    /// <summary>
    /// Copies a picture into the atlas. Rows start at the top. Each pixel has four bytes (red, green, blue, alpha), with the colour
    /// already multiplied by alpha; a glyph is white times its coverage. One empty pixel is kept on all sides.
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

    /// <summary>Frees the picture's place for others.</summary>
    public static void Remove(AtlasSpot spot)
    {
        if (spot.Page < _pages.Count)
            _pages[spot.Page].Shelves.Free(spot.X, spot.Y, spot.Width + 2 * Gap);
    }

    private static void Write(Page page, int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        if (!Gpu.IsReady)
            return;
        // Writes the empty border too, because another picture may have been here before.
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
