using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A flat stretch of water around its object. It looks once how deep the ground lies under it, so that it is clear and
/// has foam where it meets the shore.
/// </summary>
public sealed class WaterVisual : Visual
{
    /// <summary>Pixels a side of the map of depths.</summary>
    private const int MapSide = 192;

    private const int Cells = 24;

    private static readonly Material _plain = new("Tamsel/Water");

    [Authored] private Vector2 _size = new(100);
    [Authored] private Vector2 _shoreSize;
    [Authored] private float _deepAt = 3;
    [Authored] private LayerMask _ground = LayerMask.All;

    private Material? _own;
    private Mesh? _mesh;

    /// <summary>Along x and z.</summary>
    public Vector2 Size
    {
        get => _size;
        set
        {
            _size = value;
            _mesh = null;
            _own = null;
            BoundsChanged();
        }
    }

    /// <summary>
    /// The part in the middle where there is a shore; beyond it the sea is deep. A smaller one has finer foam. 0 is all of it.
    /// </summary>
    public Vector2 ShoreSize
    {
        get => _shoreSize == Vector2.Zero ? _size : _shoreSize;
        set
        {
            _shoreSize = value;
            _mesh = null;
            _own = null;
        }
    }

    /// <summary>The depth from which on the ground is not seen any more.</summary>
    public float DeepAt
    {
        get => _deepAt;
        set => _deepAt = value;
    }

    /// <summary>Looks at the ground again: after it has changed.</summary>
    [Callable]
    public void Measure() => _own = null;

    public override Bounds LocalBounds => Bounds.Around(Vector3.Zero, new Vector3(_size.X, 0, _size.Y));

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows)
            return;
        var mesh = _mesh ??= MakeMesh();
        // A change of the shared material reaches the copy with the next measuring.
        if (!_own.Exists())
        {
            _own = (Material ?? _plain).Copy();
            _own.SetTexture("_Depths", MeasureGround());
        }
        list.Add(mesh.Uploaded, mesh.Data.Part(0), _own, new Instance(Transform.LocalToWorld), order: Order);
    }

    private Texture MeasureGround()
    {
        var depths = new Texture(MapSide, MapSide);
        var pixels = depths.Pixels;
        for (int y = 0; y < MapSide; y++)
        {
            for (int x = 0; x < MapSide; x++)
            {
                var share = new Vector2(x + 0.5f, y + 0.5f) / MapSide - new Vector2(0.5f);
                var surface = Transform.ToWorld(new Vector3(share.X * ShoreSize.X, 0, share.Y * ShoreSize.Y));
                // From above, so that ground that stands out of the water counts as shore.
                const float above = 30;
                float depth = Physics.Cast(new Ray(surface + new Vector3(0, above, 0), -Vector3.UnitY), out var hit, above + _deepAt, _ground, TriggerRule.Ignore)
                    ? hit.Distance - above
                    : _deepAt;
                pixels.Slice((y * MapSide + x) * 4, 4).Fill((byte)(Maths.Clamp01(depth / _deepAt) * 255));
            }
        }
        depths.Apply();
        return depths;
    }

    private Mesh MakeMesh()
    {
        const int side = Cells + 1;
        var data = new MeshData { Positions = new Vector3[side * side], Uv = new Vector2[side * side], Indices = new int[Cells * Cells * 6] };
        int next = 0;
        for (int i = 0; i < side * side; i++)
        {
            int x = i % side, z = i / side;
            // Closer knots in the middle, where one looks at them from near by.
            var share = new Vector2(x, z) / Cells * 2 - Vector2.One;
            share *= new Vector2(0.25f) + share * share * 0.75f;
            data.Positions[i] = new Vector3(share.X * _size.X / 2, 0, share.Y * _size.Y / 2);
            data.Uv[i] = share * _size / 2 / ShoreSize + new Vector2(0.5f);
            if (x == Cells || z == Cells)
                continue;
            foreach (int corner in (ReadOnlySpan<int>)[0, side, side + 1, 0, side + 1, 1])
                data.Indices[next++] = i + corner;
        }
        return new Mesh(data);
    }
}
