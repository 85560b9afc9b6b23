using SkiaSharp;

namespace Tamsel.Engine;

/// <summary>
/// Reads and writes PNG and JPEG files. Pixels are bytes for red, green, blue and alpha, the lowest row first. Can be used from
/// any thread.
/// </summary>
public static class Pictures
{
    /// <summary>The game never shows larger pictures. The limit keeps damaged or hostile files from using gigabytes of memory.</summary>
    private const int MaxSide = 8192;

    /// <exception cref="InvalidDataException">The bytes are not a readable picture.</exception>
    public static byte[] Decode(ReadOnlySpan<byte> file, out int width, out int height)
    {
        using var codec = Open(file);
        (width, height) = (codec.Info.Width, codec.Info.Height);
        var pixels = new byte[width * height * 4];
        var info = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        unsafe
        {
            fixed (byte* start = pixels)
            {
                var result = codec.GetPixels(info, (nint)start);
                if (result is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                    throw new InvalidDataException($"The picture is damaged: {result}.");
            }
        }
        Flip(pixels, width, height);
        return pixels;
    }

    /// <summary>The width and height, without decoding the picture.</summary>
    /// <exception cref="InvalidDataException">The bytes are not a readable picture.</exception>
    public static (int Width, int Height) SizeOf(ReadOnlySpan<byte> file)
    {
        using var codec = Open(file);
        return (codec.Info.Width, codec.Info.Height);
    }

    private static SKCodec Open(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        var codec = SKCodec.Create(data) ?? throw new InvalidDataException("This is no picture: PNG, JPEG or WebP is expected.");
        var (width, height) = (codec.Info.Width, codec.Info.Height);
        if (width is not (0 or > MaxSide) && height is not (0 or > MaxSide))
            return codec;
        codec.Dispose();
        throw new InvalidDataException($"A picture of {width} × {height} pixels is too large; at most {MaxSide} a side.");
    }

    public static byte[] ToPng(ReadOnlySpan<byte> pixels, int width, int height) => Encode(pixels, width, height, SKEncodedImageFormat.Png, 100);

    /// <param name="quality">From 0 to 100.</param>
    public static byte[] ToJpeg(ReadOnlySpan<byte> pixels, int width, int height, int quality) =>
        Encode(pixels, width, height, SKEncodedImageFormat.Jpeg, quality);

    private static byte[] Encode(ReadOnlySpan<byte> pixels, int width, int height, SKEncodedImageFormat format, int quality)
    {
        var flipped = pixels.ToArray();
        Flip(flipped, width, height);
        using var image = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), flipped);
        using var data = image.Encode(format, quality);
        return data.ToArray();
    }

    /// <summary>Reverses the order of the rows.</summary>
    internal static void Flip(Span<byte> pixels, int width, int height)
    {
        int row = width * 4;
        var spare = new byte[row];
        for (int low = 0, high = height - 1; low < high; low++, high--)
        {
            var a = pixels.Slice(low * row, row);
            var b = pixels.Slice(high * row, row);
            a.CopyTo(spare);
            b.CopyTo(a);
            spare.CopyTo(b);
        }
    }
}
