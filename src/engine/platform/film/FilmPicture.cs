using System.Runtime.Intrinsics;

namespace Tamsel.Engine;

/// <summary>
/// A picture as films store it (4:2:0): the brightness of each pixel, and two colour differences, blue and red, for each square of four
/// pixels. Its sides are multiples of 16.
/// </summary>
internal sealed unsafe class FilmPicture
{
    /// <summary>The side of a macroblock. A picture consists of these squares.</summary>
    internal const int Side = 16;

    /// <summary>The middle of a colour's range, and half a step to round it.</summary>
    private const int Grey = (128 << 10) + 512;

    /// <summary>Keeps the memory that the three pointers lead to.</summary>
    private readonly byte[] _bytes;

    internal FilmPicture(int width, int height)
    {
        Width = (width + Side - 1) / Side * Side;
        Height = (height + Side - 1) / Side * Side;
        int size = Width * Height;
        _bytes = GC.AllocateArray<byte>(size * 3 / 2, pinned: true);
        Light = (byte*)System.Runtime.InteropServices.Marshal.UnsafeAddrOfPinnedArrayElement(_bytes, 0);
        Blue = Light + size;
        Red = Blue + size / 4;
    }

    internal int Width { get; }
    internal int Height { get; }
    internal byte* Light { get; }
    internal byte* Blue { get; }
    internal byte* Red { get; }

    internal ReadOnlySpan<byte> Bytes => _bytes;

    /// <summary>Fills the rows from one to another.</summary>
    /// <param name="pixels">Red, green, blue and alpha of each pixel, the lowest row first.</param>
    /// <param name="width">The pixels' own size. At most 15 less than this picture's size; the edges are repeated.</param>
    internal void Fill(byte[] pixels, int width, int height, int from, int to)
    {
        fixed (byte* start = pixels)
        {
            for (int y = from; y < to; y += 2)
            {
                byte* upper = start + Math.Max(height - 1 - y, 0) * width * 4, lower = start + Math.Max(height - 2 - y, 0) * width * 4;
                byte* light = Light + y * Width, blue = Blue + y / 2 * (Width / 2), red = Red + y / 2 * (Width / 2);
                int x = 0;
                for (; x + 8 <= width; x += 8)
                    FillEight(upper + x * 4, lower + x * 4, light + x, blue + x / 2, red + x / 2);
                for (; x < Width; x += 2)
                {
                    int left = Math.Min(x, width - 1) * 4, right = Math.Min(x + 1, width - 1) * 4;
                    light[x] = ToLight(upper + left);
                    light[x + 1] = ToLight(upper + right);
                    light[Width + x] = ToLight(lower + left);
                    light[Width + x + 1] = ToLight(lower + right);
                    int r = upper[left] + upper[right] + lower[left] + lower[right];
                    int g = upper[left + 1] + upper[right + 1] + lower[left + 1] + lower[right + 1];
                    int b = upper[left + 2] + upper[right + 2] + lower[left + 2] + lower[right + 2];
                    blue[x / 2] = (byte)((-26 * r - 86 * g + 112 * b + Grey) >> 10);
                    red[x / 2] = (byte)((112 * r - 102 * g - 10 * b + Grey) >> 10);
                }
            }
        }
    }

    /// <summary>Does the same for eight pixels of two rows at once.</summary>
    private void FillEight(byte* upper, byte* lower, byte* light, byte* blue, byte* red)
    {
        var (above, below) = (Vector256.Load((int*)upper), Vector256.Load((int*)lower));
        var bits = Vector256.Create(0xFF);
        var (r1, g1, b1) = (above & bits, (above >> 8) & bits, (above >> 16) & bits);
        var (r2, g2, b2) = (below & bits, (below >> 8) & bits, (below >> 16) & bits);
        var black = Vector256.Create((16 << 8) + 128);
        var lights = Vector256.Narrow((r1 * 47 + g1 * 157 + b1 * 16 + black) >> 8, (r2 * 47 + g2 * 157 + b2 * 16 + black) >> 8);
        var bytes = Vector256.Narrow(lights, lights).AsInt64();
        *(long*)light = bytes[0];
        *(long*)(light + Width) = bytes[1];
        var (r, g, b) = (r1 + r2, g1 + g2, b1 + b2);
        StorePairs(b * 112 - r * 26 - g * 86, blue);
        StorePairs(r * 112 - g * 102 - b * 10, red);
    }

    private static void StorePairs(Vector256<int> colors, byte* into)
    {
        var pairs = (colors + (colors.AsUInt64() >> 32).AsInt32() + Vector256.Create(Grey)) >> 10;
        for (int i = 0; i < 4; i++)
            into[i] = (byte)pairs[i * 2];
    }

    /// <summary>From 16 for black to 235 for white.</summary>
    private static byte ToLight(byte* pixel) => (byte)((47 * pixel[0] + 157 * pixel[1] + 16 * pixel[2] + (16 << 8) + 128) >> 8);

    /// <summary>How much two macroblocks differ: the sum of the differences of their pixels.</summary>
    internal static int Difference(byte* one, int step, byte* other, int otherStep)
    {
        var sum = Vector128<ushort>.Zero;
        for (int y = 0; y < Side; y++, one += step, other += otherStep)
        {
            var (a, b) = (Vector128.Load(one), Vector128.Load(other));
            var (low, high) = Vector128.Widen(Vector128.Max(a, b) - Vector128.Min(a, b));
            sum += low + high;
        }
        return Vector128.Sum(sum);
    }

    /// <summary>The same for 4 × 4 pixels.</summary>
    internal static int SmallDifference(byte* one, byte* other, int step)
    {
        int sum = 0;
        for (int y = 0; y < 4; y++, one += step, other += step)
            sum += Math.Abs(one[0] - other[0]) + Math.Abs(one[1] - other[1]) + Math.Abs(one[2] - other[2]) + Math.Abs(one[3] - other[3]);
        return sum;
    }
}
