using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// How a picture becomes a sprite. Beside "panel.png" in "panel.png.xml", as attributes of its element; in an SVG also on
/// its own root, <c>data-border="18"</c>.
/// </summary>
internal sealed class PictureSettings
{
    /// <summary>What keeps its size when the picture is stretched: left, bottom, right, top, or one number for all. In units of the drawing.</summary>
    public Vector4 border;
    public Vector2 pivot = new(0.5f);

    /// <summary>Pixels for each unit of the drawing; an SVG is drawn this much larger.</summary>
    public float scale = 1;
    public TextureWrap wrap;
    public bool smooth = true;
    public bool mipmaps;

    /// <summary>The sprite as the main asset, its texture after it: each field gets the one that it asks for.</summary>
    internal void AddTo(ImportFile file, byte[] picture, string extension)
    {
        var texture = Texture.Authored(new Media(picture, extension), wrap, smooth, mipmaps);
        // An empty area stands for the whole texture. A hundred points of the interface are one unit of the sprite's own.
        file.Add(new Sprite(texture, default, pivot, 100 * scale, border * scale));
        file.Add(texture, "texture");
    }
}
