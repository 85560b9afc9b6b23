using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A picture that is a part of a texture.</summary>
public sealed class Sprite : Asset
{
    [Authored] private Texture? _texture;
    [Authored] private Vector4 _area;
    [Authored] private Vector4 _border;
    [Authored] private Vector2 _pivot = new(0.5f);
    [Authored] private float _pixelsPerUnit = 100;

    public Sprite() { }

    /// <summary>Shows the whole texture.</summary>
    public Sprite(Texture texture, float pixelsPerUnit = 100)
        : this(texture, new Area(0, 0, texture.Width, texture.Height), new Vector2(0.5f), pixelsPerUnit) { }

    /// <param name="pivot">The point of the picture at the object's position, from (0, 0) at the lower left to (1, 1).</param>
    /// <param name="border">Widths of the edges that are not stretched with the picture, in pixels: left, bottom, right, top.</param>
    public Sprite(Texture texture, Area area, Vector2 pivot, float pixelsPerUnit = 100, Vector4 border = default)
    {
        _texture = texture;
        _area = new Vector4(area.Min, area.Width, area.Height);
        (_pivot, _pixelsPerUnit, _border) = (pivot, pixelsPerUnit, border);
    }

    public Texture? Texture => _texture;

    /// <summary>In pixels of the texture, from the lower left. If content does not set it, the whole texture.</summary>
    public Area Area => _area.Z > 0
        ? new Area(_area.X, _area.Y, _area.Z, _area.W)
        : new Area(0, 0, _texture?.Width ?? 1, _texture?.Height ?? 1);

    /// <summary>The edges that are not stretched, in pixels: left, bottom, right, top.</summary>
    public Vector4 Border => _border;

    public Vector2 Pivot => _pivot;
    public float PixelsPerUnit => _pixelsPerUnit;

    /// <summary>Width and height in pixels.</summary>
    public Vector2 Size => Area.Size;

    /// <summary>The area in texture coordinates, from 0 to 1.</summary>
    public Area Uv => _texture is { } texture
        ? new Area(Area.Min / texture.Size, Area.Max / texture.Size)
        : new Area(Vector2.Zero, Vector2.One);

    /// <summary>A rectangle with the picture. The pivot is at the origin.</summary>
    internal Mesh Mesh
    {
        get
        {
            if (_mesh is not null)
                return _mesh;
            var size = Size / _pixelsPerUnit;
            var uv = Uv;
            var data = new MeshData { Positions = new Vector3[4], Normals = new Vector3[4], Uv = new Vector2[4], Indices = [0, 1, 2, 0, 2, 3] };
            for (int i = 0; i < 4; i++)
            {
                var corner = new Vector2(i < 2 ? 0 : 1, i is 1 or 2 ? 1 : 0);
                data.Positions[i] = new Vector3((corner - _pivot) * size, 0);
                data.Normals[i] = -Vector3.UnitZ;
                data.Uv[i] = uv.At(corner);
            }
            return _mesh = new Mesh(data);
        }
    }

    private Mesh? _mesh;
}
