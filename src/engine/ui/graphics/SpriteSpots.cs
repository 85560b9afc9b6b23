using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Copies small textures into the shared atlas. Each copy is halved until it is near the size at which it is shown, so that small
/// pictures don't flicker. A window full of icons can then be drawn in a single call.
/// </summary>
internal static class SpriteSpots
{
    private const int MaxSide = 512;

    internal sealed class Entry(Texture texture, int halvings)
    {
        internal readonly Texture Texture = texture;
        internal readonly int Halvings = halvings;
        internal AtlasSpot? Spot;
        internal int Users;
    }

    private static readonly Dictionary<(int Texture, int Halvings), Entry> _entries = [];

    /// <param name="pixelsShown">The size of one texture pixel in pixels of the window.</param>
    /// <returns>The shared copy; null if the texture can't be copied and must be drawn directly.</returns>
    internal static Entry? Take(Texture texture, float pixelsShown)
    {
        // Textures made by code may change later, so they aren't copied.
        if (texture.Source == "" || texture is RenderTarget || texture.Wrap != TextureWrap.Clamp || !texture.Smooth)
            return null;
        int halvings = 0;
        while (pixelsShown <= 0.5f && halvings < 6 && Math.Min(texture.Width, texture.Height) >> (halvings + 1) >= 4)
        {
            pixelsShown *= 2;
            halvings++;
        }
        if (Math.Max(texture.Width, texture.Height) >> halvings > MaxSide)
            return null;
        if (!_entries.TryGetValue((texture.Id, halvings), out var entry))
        {
            entry = new Entry(texture, halvings);
            _entries.Add((texture.Id, halvings), entry);
        }
        entry.Spot ??= Copy(texture, halvings);
        entry.Users++;
        return entry;
    }

    internal static void Return(Entry? entry)
    {
        if (entry is null || --entry.Users > 0)
            return;
        if (entry.Spot is { } spot)
            Atlas.Remove(spot);
        entry.Spot = null;
        _entries.Remove((entry.Texture.Id, entry.Halvings));
    }

    private static AtlasSpot Copy(Texture texture, int halvings)
    {
        int width = texture.Width, height = texture.Height;
        var pixels = new Vector4[width * height];
        var source = texture.Pixels;
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                int at = (y * width + x) * 4;
                float alpha = source[at + 3] / 255f;
                pixels[(height - 1 - y) * width + x] = new Vector4(
                    source[at] * alpha, source[at + 1] * alpha, source[at + 2] * alpha, source[at + 3]);
            }
        }
        for (; halvings > 0; halvings--)
            pixels = Halve(pixels, ref width, ref height);
        var bytes = new byte[width * height * 4];
        for (int i = 0; i < pixels.Length; i++)
        {
            var pixel = pixels[i] + new Vector4(0.5f);
            (bytes[i * 4], bytes[i * 4 + 1], bytes[i * 4 + 2], bytes[i * 4 + 3]) = ((byte)pixel.X, (byte)pixel.Y, (byte)pixel.Z, (byte)pixel.W);
        }
        return Atlas.Add(width, height, bytes);
    }

    private static Vector4[] Halve(Vector4[] from, ref int width, ref int height)
    {
        int newWidth = Math.Max(1, width / 2), newHeight = Math.Max(1, height / 2);
        var half = new Vector4[newWidth * newHeight];
        for (int y = 0; y < newHeight; y++)
        {
            for (int x = 0; x < newWidth; x++)
            {
                int left = x * 2, top = y * 2, right = Math.Min(left + 1, width - 1), bottom = Math.Min(top + 1, height - 1);
                var upper = from[top * width + left] + from[top * width + right];
                half[y * newWidth + x] = (upper + from[bottom * width + left] + from[bottom * width + right]) / 4;
            }
        }
        (width, height) = (newWidth, newHeight);
        return half;
    }

    internal static void Clear() => _entries.Clear();
}
