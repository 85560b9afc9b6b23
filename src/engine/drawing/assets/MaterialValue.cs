using System.Numerics;

namespace Tamsel.Engine;

/// <summary>A number, vector or colour of a material.</summary>
[Authored]
public struct MaterialValue
{
    public string Name;
    public Vector4 Value;
    private int _id;

    internal MaterialValue(int id, Vector4 value) => (Name, _id, Value) = (Names.Of(id), id, value);

    internal int Id => _id != 0 ? _id : _id = Names.Id(Name);
}

/// <summary>A texture of a material, and its position on the surface.</summary>
[Authored]
public struct MaterialTexture
{
    public string Name;
    public Texture? Texture;

    /// <summary>As a fraction of the texture's size.</summary>
    public Vector2 Offset;

    /// <summary>How often the texture is repeated. 0 counts as 1.</summary>
    public Vector2 Tiling;

    private int _id;

    internal MaterialTexture(int id, Texture? texture) => (Name, _id, Texture, Tiling) = (Names.Of(id), id, texture, Vector2.One);

    internal int Id => _id != 0 ? _id : _id = Names.Id(Name);
}
