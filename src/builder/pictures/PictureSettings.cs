using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// How a picture becomes a sprite. The settings of "panel.png" are the attributes of the element in "panel.png.xml". An SVG
/// can also hold them on its own root, as <c>data-border="18"</c>.
/// </summary>
internal sealed class PictureSettings
{
    /// <summary>
    /// The borders that keep their size when the picture is stretched: left, bottom, right and top, or one number for all. In
    /// units of the drawing.
    /// </summary>
    public Vector4 border;
    public Vector2 pivot = new(0.5f);

    /// <summary>Pixels for each unit of the drawing; an SVG is drawn this much larger.</summary>
    public float scale = 1;
    public TextureWrap wrap;
    public bool smooth = true;
    public bool mipmaps;

    /// <summary>Adds the sprite as the main asset and its texture after it. A field that refers to the file gets the one of its type.</summary>
    internal void AddTo(ImportFile file, byte[] picture, string extension)
    {
        var texture = Texture.Authored(new Media(picture, extension), wrap, smooth, mipmaps);
        // The empty area stands for the whole texture. One unit of a sprite is 100 points of the interface.
        file.Add(new Sprite(texture, default, pivot, 100 * scale, border * scale));
        file.Add(texture, "texture");
    }
}
