using SkiaSharp;

namespace Tamsel.Engine;

/// <summary>
/// The pictures of glyphs in the shared atlas. Each is drawn for exactly the size at which it is shown. Texts take the pictures
/// that they show and give them back later. Unused pictures are kept for a while, as the same words are often shown again.
/// </summary>
internal static class Glyphs
{
    /// <summary>The largest font size, in pixels, that glyphs are drawn for. Larger text shows these pictures enlarged.</summary>
    internal const float LargestSize = 256;

    /// <summary>The number of pixels of unused pictures that are kept: half an atlas page.</summary>
    private const int MaxUnusedPixels = 1024 * 2048;

    private static readonly Dictionary<GlyphKey, GlyphPicture> _all = [];
    private static readonly Queue<GlyphPicture> _unused = [];
    private static int _unusedPixels;

    private static SKBitmap? _bitmap;
    private static SKCanvas? _canvas;
    private static SKFont? _font;
    private static FontFace? _fontFace;
    private static ushort _fontSize;
    private static readonly SKPaint _paint = new() { Color = SKColors.White, IsAntialias = true };

    /// <summary>
    /// The number of positions between two pixels at which a glyph can be drawn. Small letters need several, or their distances
    /// would look uneven.
    /// </summary>
    internal static int Steps(float size) => size <= 24 ? 4 : size <= 48 ? 2 : 1;

    internal static GlyphPicture Take(FontFace face, ushort glyph, float size, int shift)
    {
        var key = new GlyphKey(face, glyph, (ushort)Math.Clamp(MathF.Round(size * 4), 1, LargestSize * 4), (byte)shift);
        if (!_all.TryGetValue(key, out var picture))
            _all[key] = picture = Draw(key);
        else if (picture.Users == 0)
            _unusedPixels -= PixelsOf(picture);
        picture.Users++;
        return picture;
    }

    internal static void GiveBack(GlyphPicture picture)
    {
        if (--picture.Users > 0 || picture.IsLost)
            return;
        _unusedPixels += PixelsOf(picture);
        if (!picture.IsQueued)
        {
            picture.IsQueued = true;
            _unused.Enqueue(picture);
        }
        while (_unusedPixels > MaxUnusedPixels && _unused.TryDequeue(out var oldest))
        {
            oldest.IsQueued = false;
            if (oldest.Users == 0)
                Drop(oldest);
        }
    }

    private static void Drop(GlyphPicture picture)
    {
        _unusedPixels -= PixelsOf(picture);
        _all.Remove(picture.Key);
        if (picture.Spot is not null)
            Atlas.Remove(picture.Spot);
    }

    private static int PixelsOf(GlyphPicture picture) => picture.Spot is { } spot ? spot.Width * spot.Height : 0;

    /// <summary>Forgets all pictures, because the atlas was cleared.</summary>
    internal static void Clear()
    {
        foreach (var picture in _all.Values)
            picture.IsLost = true;
        _all.Clear();
        _unused.Clear();
        _unusedPixels = 0;
    }

    private static GlyphPicture Draw(GlyphKey key)
    {
        var picture = new GlyphPicture(key) { IsColored = key.Face.IsColored };
        var font = FontFor(key);
        ReadOnlySpan<ushort> glyphs = [key.Glyph];
        font.MeasureText(glyphs, out var bounds, _paint);
        if (bounds.IsEmpty)
            return picture;

        // One more pixel on each side for the smooth edge.
        float shift = key.Shift / 4f;
        int left = (int)MathF.Floor(bounds.Left + shift) - 1, top = (int)MathF.Floor(bounds.Top) - 1;
        int width = (int)MathF.Ceiling(bounds.Right + shift) + 1 - left, height = (int)MathF.Ceiling(bounds.Bottom) + 1 - top;
        // Some single signs are as wide as a sentence. In large letters their end is cut off.
        width = Math.Min(width, Atlas.PageWidth - 2);
        (picture.Left, picture.Bottom) = (left, -(top + height));

        var canvas = PrepareCanvas(width, height);
        using var builder = new SKTextBlobBuilder();
        builder.AddRun(glyphs, font);
        using var blob = builder.Build();
        canvas.DrawText(blob, shift - left, -top, _paint);
        picture.Spot = Atlas.Add(width, height, CopyPixels(width, height));
        return picture;
    }

    private static SKCanvas PrepareCanvas(int width, int height)
    {
        if (_bitmap is null || _bitmap.Width < width || _bitmap.Height < height)
        {
            int size = Math.Max(64, (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)Math.Max(width, height)));
            _bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
            _canvas = new SKCanvas(_bitmap);
        }
        _canvas!.RestoreToCount(1);
        _canvas.Save();
        _canvas.ClipRect(new SKRect(0, 0, width, height));
        _canvas.Clear();
        return _canvas;
    }

    /// <summary>The font for drawing a glyph. The last one is kept, because a word's glyphs mostly use the same font.</summary>
    private static SKFont FontFor(GlyphKey key)
    {
        if (_font is not null && _fontFace == key.Face && _fontSize == key.Size)
            return _font;
        _font?.Dispose();
        (_fontFace, _fontSize) = (key.Face, key.Size);
        return _font = new SKFont(key.Face.Typeface, key.Size / 4f)
        {
            Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.Slight,
            Embolden = key.Face.Thicken, SkewX = key.Face.Slant ? -0.2f : 0,
        };
    }

    private static byte[] _copiedPixels = [];

    /// <summary>Copies the used part of the bitmap, row after row.</summary>
    private static ReadOnlySpan<byte> CopyPixels(int width, int height)
    {
        var pixels = _bitmap!.GetPixelSpan();
        if (_copiedPixels.Length < width * height * 4)
            _copiedPixels = new byte[width * height * 4];
        for (int row = 0; row < height; row++)
            pixels.Slice(row * _bitmap.RowBytes, width * 4).CopyTo(_copiedPixels.AsSpan(row * width * 4));
        return _copiedPixels.AsSpan(0, width * height * 4);
    }
}
