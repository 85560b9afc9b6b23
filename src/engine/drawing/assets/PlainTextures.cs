namespace Tamsel.Engine;

/// <summary>What shaders see for a texture that a material does not name: a single colour, or clouds.</summary>
internal static class PlainTextures
{
    internal static readonly Texture White = Make(Color.White), Black = Make(Color.Black), Clear = Make(Color.Clear), Grey = Make(new Color(0.5f, 0.5f, 0.5f));

    internal static Texture Find(string name) => name switch { "black" => Black, "clear" => Clear, "grey" => Grey, "clouds" => CloudPicture.Texture, _ => White };

    private static Texture Make(Color color)
    {
        var texture = new Texture(1, 1);
        texture.SetPixel(0, 0, color);
        return texture;
    }
}
