using System.Numerics;

namespace Tamsel.Engine;

// What the renderer needs of a material. Computed again after each change.
public sealed partial class Material
{
    private static readonly Texture[] _noTextures = [];

    private MaterialTable.Place? _rowsInTable;
    private Texture?[] _bound = _noTextures;
    private bool _isReady;

    /// <summary>True if the material belongs to a single visual.</summary>
    internal bool IsOwn { get; set; }

    /// <summary>The first row of its values in the <see cref="MaterialTable"/>.</summary>
    internal int Row { get; private set; }

    /// <summary>The textures, in the order of the shader. Null stands for the shader's default texture.</summary>
    internal Texture?[] Bound => _bound;

    /// <summary>True if a dark outline is drawn around the object.</summary>
    internal bool IsOutlined { get; private set; }

    /// <summary>True if the material has no textures.</summary>
    internal bool IsBare { get; private set; }

    /// <summary>The same for all materials with the same textures. Sorting by this number saves texture changes.</summary>
    internal int TextureMark { get; private set; }

    /// <summary>The value of <see cref="Queue"/>, which takes longer to find.</summary>
    internal int DrawQueue { get; private set; }

    private void Changed() => _isReady = false;

    internal void Prepare()
    {
        if (_isReady)
            return;
        _isReady = true;
        var source = Shader.Parsed;
        if (_rowsInTable is null || _rowsInTable.Count != source.Rows)
            _rowsInTable = MaterialTable.Take(source.Rows);
        Row = _rowsInTable.Row;
        DrawQueue = Queue;

        var rows = MaterialTable.Write(_rowsInTable);
        int keywords = 0;
        for (int i = 0; i < source.Keywords.Count; i++)
        {
            if (HasKeyword(source.Keywords[i]))
                keywords |= 1 << i;
        }
        IsOutlined = source.Keywords.Contains("USEOUTLINE") && HasKeyword("USEOUTLINE");
        rows[0] = new Vector4(keywords, 0, 0, 0);
        foreach (var (id, (row, defaultValue)) in source.Values)
            rows[row] = defaultValue;
        foreach (ref var value in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_values))
        {
            if (source.Values.TryGetValue(value.Id, out var known))
                rows[known.Row] = value.Value;
        }

        if (_bound.Length != source.Textures.Count)
            _bound = new Texture?[source.Textures.Count];
        var texturesHash = new HashCode();
        IsBare = true;
        for (int i = 0; i < _bound.Length; i++)
        {
            int at = FindTexture(source.Textures[i].Id);
            _bound[i] = at < 0 ? null : _textures[at].Texture;
            var tiling = at < 0 || _textures[at].Tiling == Vector2.Zero ? Vector2.One : _textures[at].Tiling;
            rows[source.Textures[i].Row] = new Vector4(tiling, at < 0 ? 0 : _textures[at].Offset.X, at < 0 ? 0 : _textures[at].Offset.Y);
            IsBare &= _bound[i] is null;
            texturesHash.Add(_bound[i]?.Id ?? 0);
        }
        TextureMark = texturesHash.ToHashCode() & 0xFFFF;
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
