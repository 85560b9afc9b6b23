using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// The look of a surface: a shader and values for it. Values are found by name, or faster by the number that
/// <see cref="Names.Id"/> returns. They stay when the shader changes. Values that the shader does not know have no effect.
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

    /// <summary>Creates another material with the same values.</summary>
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

    /// <summary>The order of drawing. Solid objects have numbers up to 2450. Transparent ones come after them, the furthest first.</summary>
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

    /// <summary>True if the shader has a value or texture with this name.</summary>
    public bool Has(int id) => Shader.Declares(id);
    public bool Has(string name) => Has(Names.Id(name));

    /// <summary>Returns a value. If it was never set, the shader's default, or zero if the shader does not know the name.</summary>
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
        foreach (ref var existing in CollectionsMarshal.AsSpan(_values))
        {
            if (existing.Id != id)
                continue;
            if (existing.Value != value)
            {
                existing.Value = value;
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

    /// <summary>How far the texture is moved on the surface, as a fraction of its size.</summary>
    public Vector2 GetOffset(int id) => FindTexture(id) is >= 0 and var at ? _textures[at].Offset : Vector2.Zero;

    public void SetOffset(int id, Vector2 offset)
    {
        int at = FindTexture(id);
        if (at < 0)
        {
            at = _textures.Count;
            _textures.Add(new MaterialTexture(id, null));
        }
        _textures[at] = _textures[at] with { Offset = offset };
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

    /// <summary>Switches an optional part of the shader on or off, such as "USECOLORID".</summary>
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
