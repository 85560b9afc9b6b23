using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A flat area of water around its object. It measures the depth of the ground below it once. So the water is clear in shallow
/// places, and has foam along the shore.
/// </summary>
public sealed class WaterVisual : Visual
{
    /// <summary>The number of places per side where the search for the shore measures.</summary>
    private const int SearchSide = 48;

    private const int Cells = 24;

    private static readonly Material _defaultMaterial = new("Tamsel/Water");
    private static readonly CastHit[] _hits = new CastHit[16];

    [Authored] private Vector2 _size = new(100);
    [Authored] private float _deepAt = 3;
    [Authored] private LayerMask _ground = LayerMask.All;

    /// <summary>Width of the depth map in pixels. Ponds need fewer than the sea.</summary>
    [Authored] private int _detail = 192;

    /// <summary>The material with the depth map. Null if the depths must be measured.</summary>
    private Material? _measured;
    private Mesh? _mesh;

    /// <summary>The size along x and z.</summary>
    public Vector2 Size
    {
        get => _size;
        set
        {
            _size = value;
            _measured = null;
            BoundsChanged();
        }
    }

    /// <summary>From this depth on, the ground is invisible.</summary>
    public float DeepAt
    {
        get => _deepAt;
        set
        {
            _deepAt = value;
            _measured = null;
        }
    }

    /// <summary>Measures the ground again, and uses the current values of the material. Call it after they have changed.</summary>
    [Callable]
    public void Measure() => _measured = null;

    public override Bounds LocalBounds => Bounds.Around(Vector3.Zero, new Vector3(_size.X, 0, _size.Y));

    internal override void Collect(DrawList list)
    {
        if (list.IsForShadows)
            return;
        if (!_measured.Exists() || _mesh is null)
        {
            var shore = FindShore();
            _mesh = MakeMesh(shore);
            _measured = (Material ?? _defaultMaterial).Copy();
            _measured.SetTexture("_Depths", MapDepths(shore));
        }
        list.Add(_mesh.Uploaded, _mesh.Data.Part(0), _measured, new Instance(Transform.LocalToWorld), order: Order);
    }

    /// <summary>The depth of the water at a place, from 0 to <see cref="DeepAt"/>.</summary>
    private float DepthAt(Vector2 place)
    {
        // Start above the water, so that ground above its surface counts as shore.
        const float above = 30;
        var from = Transform.ToWorld(new Vector3(place.X, 0, place.Y)) + new Vector3(0, above, 0);
        // The lowest hit is the ground. Docks and boats above it don't count.
        int count = Physics.CastAll(new Ray(from, -Vector3.UnitY), _hits, above + _deepAt, _ground, TriggerRule.Ignore);
        float depth = count == 0 ? _deepAt : float.NegativeInfinity;
        for (int i = 0; i < count; i++)
            depth = MathF.Max(depth, _hits[i].Distance - above);
        return Math.Clamp(depth, 0, _deepAt);
    }

    /// <summary>The part of the water where the ground is visible. The depth map covers only this part, so it has more detail there.</summary>
    private Area FindShore()
    {
        var shore = Area.Empty;
        var cell = _size / SearchSide;
        for (int i = 0; i < SearchSide * SearchSide; i++)
        {
            var place = (new Vector2(i % SearchSide, i / SearchSide) + new Vector2(0.5f)) * cell - _size / 2;
            if (DepthAt(place) < _deepAt)
                shore = shore.Join(new Area(place - cell, place + cell));
        }
        return shore.IsEmpty ? new Area(-_size / 2, _size / 2) : shore;
    }

    private Texture MapDepths(Area shore)
    {
        var depths = new Texture(_detail, _detail);
        var pixels = depths.Pixels;
        for (int i = 0; i < _detail * _detail; i++)
        {
            var share = (new Vector2(i % _detail, i / _detail) + new Vector2(0.5f)) / _detail;
            pixels.Slice(i * 4, 4).Fill((byte)(DepthAt(shore.At(share)) / _deepAt * 255));
        }
        depths.Apply();
        return depths;
    }

    private Mesh MakeMesh(Area shore)
    {
        const int side = Cells + 1;
        var data = new MeshData { Positions = new Vector3[side * side], Uv = new Vector2[side * side], Indices = new int[Cells * Cells * 6] };
        int next = 0;
        for (int i = 0; i < side * side; i++)
        {
            int x = i % side, z = i / side;
            // The vertices are closer together in the middle, because the camera is usually near to it.
            var share = new Vector2(x, z) / Cells * 2 - Vector2.One;
            var place = share * (new Vector2(0.25f) + share * share * 0.75f) * _size / 2;
            data.Positions[i] = new Vector3(place.X, 0, place.Y);
            data.Uv[i] = shore.ShareOf(place);
            if (x == Cells || z == Cells)
                continue;
            foreach (int corner in (ReadOnlySpan<int>)[0, side, side + 1, 0, side + 1, 1])
                data.Indices[next++] = i + corner;
        }
        return new Mesh(data);
    }
}
