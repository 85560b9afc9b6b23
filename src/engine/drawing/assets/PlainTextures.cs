namespace Tamsel.Engine;

/// <summary>The textures that shaders use if a material does not have one: single colours, clouds or turf.</summary>
internal static class PlainTextures
{
    internal static readonly Texture White = Make(Color.White), Black = Make(Color.Black), Clear = Make(Color.Clear);
    internal static readonly Texture Grey = Make(new Color(0.5f, 0.5f, 0.5f));

    internal static Texture Find(string name) => name switch
    {
        "black" => Black,
        "clear" => Clear,
        "grey" => Grey,
        "clouds" => CloudPicture.Texture,
        "turf" => TurfPicture.Texture,
        _ => White,
    };

    private static Texture Make(Color color)
    {
        var texture = new Texture(1, 1);
        texture.SetPixel(0, 0, color);
        return texture;
    }
}
