using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A part of a texture that is shown as one picture.</summary>
public sealed class Sprite : Asset
{
    [Authored] private Texture? _texture;
    [Authored] private Vector4 _area;
    [Authored] private Vector4 _border;
    [Authored] private Vector2 _pivot = new(0.5f);
    [Authored] private float _pixelsPerUnit = 100;

    public Sprite() { }

    /// <summary>A whole texture.</summary>
    public Sprite(Texture texture, float pixelsPerUnit = 100)
        : this(texture, new Area(0, 0, texture.Width, texture.Height), new Vector2(0.5f), pixelsPerUnit) { }

    /// <param name="pivot">The point that lies on the object's place, as shares of width and height.</param>
    /// <param name="border">Pixels that keep their size when the picture is stretched: left, bottom, right, top.</param>
    public Sprite(Texture texture, Area area, Vector2 pivot, float pixelsPerUnit = 100, Vector4 border = default)
    {
        _texture = texture;
        _area = new Vector4(area.Min, area.Width, area.Height);
        (_pivot, _pixelsPerUnit, _border) = (pivot, pixelsPerUnit, border);
    }

    public Texture? Texture => _texture;

    /// <summary>In pixels of the texture, from the lower left. Content may leave it out: then it is the whole texture.</summary>
    public Area Area => _area.Z > 0 ? new Area(_area.X, _area.Y, _area.Z, _area.W) : new Area(0, 0, _texture?.Width ?? 1, _texture?.Height ?? 1);

    /// <summary>In pixels: left, bottom, right, top.</summary>
    public Vector4 Border => _border;

    public Vector2 Pivot => _pivot;
    public float PixelsPerUnit => _pixelsPerUnit;

    /// <summary>Pixels wide and high.</summary>
    public Vector2 Size => Area.Size;

    /// <summary>The area as shares of the texture.</summary>
    public Area Uv => _texture is { } texture ? new Area(Area.Min / texture.Size, Area.Max / texture.Size) : new Area(Vector2.Zero, Vector2.One);
}
