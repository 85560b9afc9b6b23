using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What the renderer keeps of a material between changes.</summary>
public sealed partial class Material
{
    private static readonly Texture[] _noTextures = [];

    private MaterialTable.Place? _place;
    private Texture?[] _bound = _noTextures;
    private bool _isReady;

    /// <summary>It belongs to one visual alone.</summary>
    internal bool IsOwn { get; set; }

    /// <summary>Its first row in the <see cref="MaterialTable"/>.</summary>
    internal int Row { get; private set; }

    /// <summary>In the order in which the shader names them; a missing one is replaced by the shader's plain one.</summary>
    internal Texture?[] Bound => _bound;

    /// <summary>A dark line is drawn around its shape.</summary>
    internal bool IsOutlined { get; private set; }

    /// <summary>It has no texture at all.</summary>
    internal bool IsBare { get; private set; }

    /// <summary>Equal for materials with the same textures, so that they are drawn one after the other.</summary>
    internal int TextureMark { get; private set; }

    /// <summary>When it is drawn, looked up once a change.</summary>
    internal int DrawQueue { get; private set; }

    private void Changed() => _isReady = false;

    internal void Prepare()
    {
        if (_isReady)
            return;
        _isReady = true;
        var source = Shader.Parsed;
        if (_place is null || _place.Count != source.Rows)
            _place = MaterialTable.Take(source.Rows);
        Row = _place.Row;
        DrawQueue = Queue;

        var rows = MaterialTable.Write(_place);
        int keywords = 0;
        for (int i = 0; i < source.Keywords.Count; i++)
        {
            if (HasKeyword(source.Keywords[i]))
                keywords |= 1 << i;
        }
        IsOutlined = source.Keywords.Contains("USEOUTLINE") && HasKeyword("USEOUTLINE");
        rows[0] = new Vector4(keywords, 0, 0, 0);
        foreach (var (id, (row, plain)) in source.Values)
            rows[row] = plain;
        foreach (ref var value in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_values))
        {
            if (source.Values.TryGetValue(value.Id, out var known))
                rows[known.Row] = value.Value;
        }

        if (_bound.Length != source.Textures.Count)
            _bound = new Texture?[source.Textures.Count];
        var mark = new HashCode();
        IsBare = true;
        for (int i = 0; i < _bound.Length; i++)
        {
            int at = FindTexture(source.Textures[i].Id);
            _bound[i] = at < 0 ? null : _textures[at].Texture;
            var tiling = at < 0 || _textures[at].Tiling == Vector2.Zero ? Vector2.One : _textures[at].Tiling;
            rows[source.Textures[i].Row] = new Vector4(tiling, at < 0 ? 0 : _textures[at].Offset.X, at < 0 ? 0 : _textures[at].Offset.Y);
            IsBare &= _bound[i] is null;
            mark.Add(_bound[i]?.Id ?? 0);
        }
        TextureMark = mark.ToHashCode() & 0xFFFF;
    }

    internal bool HasTexturesOf(Material other)
    {
        if (_bound.Length != other._bound.Length)
            return false;
        for (int i = 0; i < _bound.Length; i++)
        {
            if (_bound[i] != other._bound[i])
                return false;
        }
        return true;
    }
}
