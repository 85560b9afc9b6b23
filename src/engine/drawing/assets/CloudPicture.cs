using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A soft random pattern that can be repeated without seams. Red is for the clouds, green for the ripples of water.</summary>
internal static class CloudPicture
{
    private const int Side = 256;
    private static Texture? _texture;

    internal static Texture Texture => _texture.Exists() ? _texture : _texture = Make();

    private static Texture Make()
    {
        var texture = new Texture(Side, Side, mipmaps: true) { Name = "Clouds", Wrap = TextureWrap.Repeat };
        var pixels = texture.Pixels;
        for (int y = 0; y < Side; y++)
        {
            for (int x = 0; x < Side; x++)
            {
                var at = new Vector2(x, y) / Side;
                float sum = 0, weight = 0.5f;
                for (int cells = 4; cells <= 40; cells *= 2, weight /= 2)
                    sum += Noise(at * cells, cells) * weight;
                int pixel = (y * Side + x) * 4;
                // Most of the sky is clear. Clouds have soft edges.
                pixels[pixel] = (byte)(Maths.SmoothStep(0, 1, (sum - 0.52f) * 5.5f) * 255);
                pixels[pixel + 1] = (byte)(Maths.Clamp01((sum - 0.2f) * 1.8f) * 255);
                pixels[pixel + 3] = 255;
            }
        }
        texture.Apply();
        return texture;
    }

    /// <summary>Smooth random values between 0 and 1. The pattern repeats after this number of cells.</summary>
    internal static float Noise(Vector2 at, int cells)
    {
        int x = (int)at.X, y = (int)at.Y;
        float u = Maths.SmoothStep(0, 1, at.X - x), v = Maths.SmoothStep(0, 1, at.Y - y);
        return Maths.Lerp(Maths.Lerp(Value(x, y), Value(x + 1, y), u), Maths.Lerp(Value(x, y + 1), Value(x + 1, y + 1), u), v);

        float Value(int cellX, int cellY)
        {
            uint hash = (uint)(cellX % cells * 374761393 + cellY % cells * 668265263 + cells * 9176);
            hash = (hash ^ hash >> 13) * 1274126177;
            return (hash ^ hash >> 16) % 1024 / 1023f;
        }
    }
}
