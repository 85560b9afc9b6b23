using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// How a surface looks: a shader and its values. Values are asked for by name or, each frame, by the number that
/// <see cref="Names.Id"/> gives. They stay when the shader changes, and those that a shader does not know do nothing.
/// </summary>
public sealed partial class Material : Asset, IFieldHooks
{
    public static readonly int MainColor = Names.Id("_Color"), MainTexture = Names.Id("_MainTex");

    [Authored] private ShaderName _shader = new("Tamsel/World");
    [Authored] private List<MaterialValue> _values = [];
    [Authored] private List<MaterialTexture> _textures = [];
    [Authored] private List<string> _keywords = [];
    [Authored] private int _queue = -1;

    private Shader? _found;

    public Material() { }

    public Material(string shader) => _shader = new ShaderName(shader);

    public Material(Shader shader) => Shader = shader;

    /// <summary>A material of its own with the same values.</summary>
    public Material Copy()
    {
        var copy = new Material { Name = Name, Source = Source, _shader = _shader, _found = _found, _queue = _queue };
        copy._values.AddRange(_values);
        copy._textures.AddRange(_textures);
        copy._keywords.AddRange(_keywords);
        return copy;
    }

    public Shader Shader
    {
        get => _found ??= _shader.Shader ?? Missing();
        set
        {
            (_found, _shader) = (value, new ShaderName(value.Name));
            Changed();
        }
    }

    private Shader Missing()
    {
        Log.Error($"There is no shader \"{_shader}\": {this} is drawn with {Shader.Fallback.Name}", this);
        return Shader.Fallback;
    }

    /// <summary>When it is drawn: the ground and walls up to 2450, see-through things after them, far ones first.</summary>
    public int Queue
    {
        get => _queue >= 0 ? _queue : Shader.Queue;
        set
        {
            _queue = value;
            Changed();
        }
    }

    public Color Color
    {
        get => (Color)GetVector(MainColor);
        set => SetVector(MainColor, value);
    }

    public Texture? Texture
    {
        get => GetTexture(MainTexture);
        set => SetTexture(MainTexture, value);
    }

    void IFieldHooks.AfterRead()
    {
        _found = null;
        Changed();
    }

    // --- Values -------------------------------------------------------------------------------------------------

    /// <summary>Whether the shader knows a value or texture of this name.</summary>
    public bool Has(int id) => Shader.Declares(id);
    public bool Has(string name) => Has(Names.Id(name));

    /// <summary>A value that was never set is the shader's own; zero if that has none of this name.</summary>
    public Vector4 GetVector(int id)
    {
        foreach (ref var value in CollectionsMarshal.AsSpan(_values))
        {
            if (value.Id == id)
                return value.Value;
        }
        return Shader.Default(id);
    }

    public void SetVector(int id, Vector4 value)
    {
        foreach (ref var known in CollectionsMarshal.AsSpan(_values))
        {
            if (known.Id != id)
                continue;
            if (known.Value != value)
            {
                known.Value = value;
                Changed();
            }
            return;
        }
        _values.Add(new MaterialValue(id, value));
        Changed();
    }

    public Vector4 GetVector(string name) => GetVector(Names.Id(name));
    public void SetVector(string name, Vector4 value) => SetVector(Names.Id(name), value);
    public float GetFloat(int id) => GetVector(id).X;
    public float GetFloat(string name) => GetVector(name).X;
    public void SetFloat(int id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));
    public void SetFloat(string name, float value) => SetFloat(Names.Id(name), value);
    public Color GetColor(int id) => (Color)GetVector(id);
    public Color GetColor(string name) => (Color)GetVector(name);
    public void SetColor(int id, Color value) => SetVector(id, value);
    public void SetColor(string name, Color value) => SetVector(name, value);

    // --- Textures -----------------------------------------------------------------------------------------------

    public Texture? GetTexture(int id)
    {
        int at = FindTexture(id);
        return at < 0 ? null : _textures[at].Texture.OrNull();
    }

    public Texture? GetTexture(string name) => GetTexture(Names.Id(name));

    public void SetTexture(int id, Texture? texture)
    {
        int at = FindTexture(id);
        if (at < 0)
            _textures.Add(new MaterialTexture(id, texture));
        else if (_textures[at].Texture == texture)
            return;
        else
            _textures[at] = _textures[at] with { Texture = texture };
        Changed();
    }

    public void SetTexture(string name, Texture? texture) => SetTexture(Names.Id(name), texture);

    /// <summary>Moves the picture over the surface, in shares of its size.</summary>
    public Vector2 GetOffset(int id) => FindTexture(id) is >= 0 and var at ? _textures[at].Offset : Vector2.Zero;

    public void SetOffset(int id, Vector2 offset) => Place(id, offset, null);

    /// <summary>How often the picture is repeated.</summary>
    public Vector2 GetTiling(int id) => FindTexture(id) is >= 0 and var at ? _textures[at].Tiling : Vector2.One;

    public void SetTiling(int id, Vector2 tiling) => Place(id, null, tiling);

    private void Place(int id, Vector2? offset, Vector2? tiling)
    {
        int at = FindTexture(id);
        if (at < 0)
        {
            at = _textures.Count;
            _textures.Add(new MaterialTexture(id, null));
        }
        var texture = _textures[at];
        _textures[at] = texture with { Offset = offset ?? texture.Offset, Tiling = tiling ?? texture.Tiling };
        Changed();
    }

    private int FindTexture(int id)
    {
        var textures = CollectionsMarshal.AsSpan(_textures);
        for (int i = 0; i < textures.Length; i++)
        {
            if (textures[i].Id == id)
                return i;
        }
        return -1;
    }

    // --- Keywords -----------------------------------------------------------------------------------------------

    /// <summary>Switches a part of the shader, such as "USECOLORID".</summary>
    public void SetKeyword(string keyword, bool on)
    {
        if (HasKeyword(keyword) == on)
            return;
        if (on)
            _keywords.Add(keyword);
        else
            _keywords.Remove(keyword);
        Changed();
    }

    public bool HasKeyword(string keyword) => _keywords.Contains(keyword);

}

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

/// <summary>A texture of a material and how it lies on the surface.</summary>
[Authored]
public struct MaterialTexture
{
    public string Name;
    public Texture? Texture;

    /// <summary>In shares of the picture.</summary>
    public Vector2 Offset;

    /// <summary>How often the picture is repeated; 0 counts as 1.</summary>
    public Vector2 Tiling;

    private int _id;

    internal MaterialTexture(int id, Texture? texture) => (Name, _id, Texture, Tiling) = (Names.Of(id), id, texture, Vector2.One);

    internal int Id => _id != 0 ? _id : _id = Names.Id(Name);
}
