using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The details of the ground, which can be repeated without seams. Red: short blades of grass, light and dark. Green: soft noise that
/// makes the edge of the grass uneven. Blue: the grains of the bare ground. The middle of each is 0.5.
/// </summary>
internal static class TurfPicture
{
    private const int Side = 512, Blades = 5200;
    private static Texture? _texture;

    internal static Texture Texture => _texture.Exists() ? _texture : _texture = Make();

    private static Texture Make()
    {
        var texture = new Texture(Side, Side, mipmaps: true) { Name = "Turf", Wrap = TextureWrap.Repeat };
        float[] grass = DrawBlades();
        var pixels = texture.Pixels;
        for (int y = 0; y < Side; y++)
        {
            for (int x = 0; x < Side; x++)
            {
                var at = new Vector2(x, y) / Side;
                int pixel = (y * Side + x) * 4;
                pixels[pixel] = Byte(grass[y * Side + x]);
                pixels[pixel + 1] = Byte(0.5f + (Noise(5) - 0.5f) * 1.1f + (Noise(13) - 0.5f) * 0.5f + (Noise(31) - 0.5f) * 0.22f);
                pixels[pixel + 2] = Byte(0.5f + (Noise(4) - 0.5f) * 0.5f + (Noise(19) - 0.5f) * 0.5f + (Noise(120) - 0.5f) * 0.35f);
                pixels[pixel + 3] = 255;

                float Noise(int cells) => CloudPicture.Noise(at * cells, cells);
            }
        }
        texture.Apply();
        return texture;

        static byte Byte(float share) => (byte)(Maths.Clamp01(share) * 255);
    }

    /// <summary>Draws short blades over each other. Each is dark at its root, and light or dark at its tip.</summary>
    private static float[] DrawBlades()
    {
        var values = new float[Side * Side];
        Array.Fill(values, 0.46f);
        var random = new Random(5);
        for (int i = 0; i < Blades; i++)
        {
            var root = new Vector2(random.NextSingle(), random.NextSingle()) * Side;
            float turn = random.NextSingle() * MathF.Tau, length = 13 + random.NextSingle() * 15, width = 2 + random.NextSingle() * 2.2f;
            var way = new Vector2(MathF.Cos(turn), MathF.Sin(turn));
            float tip = 0.5f + (random.NextSingle() - 0.45f) * 0.34f;
            for (float along = 0; along < length; along += 0.7f)
            {
                float share = along / length, half = width * (1 - share * share);
                for (float across = -half; across <= half; across += 0.7f)
                {
                    var at = root + way * along + new Vector2(-way.Y, way.X) * across;
                    int x = (int)(at.X + Side) % Side, y = (int)(at.Y + Side) % Side;
                    values[y * Side + x] = Maths.Lerp(0.44f, tip, share);
                }
            }
        }
        return values;
    }
}
