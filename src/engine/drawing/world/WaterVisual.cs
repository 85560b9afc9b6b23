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

    [Authored] private Vector2 _size = new(100);
    [Authored] private float _deepAt = 3;
    [Authored] private LayerMask _ground = LayerMask.All;

    /// <summary>Width of the depth map in pixels. Ponds need fewer than the sea.</summary>
    [Authored] private int _detail = 192;

    /// <summary>How far the water goes on beyond its size, in metres. The sea needs it: nobody should see where it ends.</summary>
    [Authored] private float _beyond;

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

    public override Bounds LocalBounds => Bounds.Around(Vector3.Zero, new Vector3(_size.X + _beyond * 2, 0, _size.Y + _beyond * 2));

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

    /// <summary>The depths in the middle of a grid's cells, row by row. They reach from 0 to <see cref="DeepAt"/>.</summary>
    private float[] MeasureDepths(Area area, int cellsPerSide)
    {
        // Start above the water, so that ground above its surface counts as shore.
        const float above = 30;
        var starts = new Vector3[cellsPerSide * cellsPerSide];
        for (int i = 0; i < starts.Length; i++)
        {
            var place = area.At((new Vector2(i % cellsPerSide, i / cellsPerSide) + new Vector2(0.5f)) / cellsPerSide);
            starts[i] = Transform.ToWorld(new Vector3(place.X, 0, place.Y)) + new Vector3(0, above, 0);
        }
        // The last hit is the ground. In a land, everything else would draw straight bars of foam where it stands in deep water, or above it.
        var land = Terrain.Active is { } terrain && terrain.SceneObject.Scene == SceneObject.Scene ? terrain.SceneObject : null;
        float[] depths = Physics.CastToLast(starts, -Vector3.UnitY, above + _deepAt, _ground, TriggerRule.Ignore,
            collider => land is null || ReferenceEquals(collider.SceneObject.Parent, land));
        for (int i = 0; i < depths.Length; i++)
            depths[i] = depths[i] < 0 ? _deepAt : Math.Clamp(depths[i] - above, 0, _deepAt);
        return depths;
    }

    /// <summary>The part of the water where the ground is visible. The depth map covers only this part, so it has more detail there.</summary>
    private Area FindShore()
    {
        var (whole, shore) = (new Area(-_size / 2, _size / 2), Area.Empty);
        float[] depths = MeasureDepths(whole, SearchSide);
        var cell = _size / SearchSide;
        for (int i = 0; i < depths.Length; i++)
        {
            var place = (new Vector2(i % SearchSide, i / SearchSide) + new Vector2(0.5f)) * cell - _size / 2;
            if (depths[i] < _deepAt)
                shore = shore.Join(new Area(place - cell, place + cell));
        }
        return shore.IsEmpty ? whole : shore;
    }

    private Texture MapDepths(Area shore)
    {
        var map = new Texture(_detail, _detail);
        var pixels = map.Pixels;
        float[] depths = MeasureDepths(shore, _detail);
        for (int i = 0; i < depths.Length; i++)
        {
            // Red has the whole depth, green only its first quarter, so that the foam at the shore is exact.
            float depth = depths[i] / _deepAt;
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 3]) = ((byte)(depth * 255), (byte)(Math.Min(depth * 4, 1) * 255), 255);
        }
        map.Apply();
        return map;
    }

    private Mesh MakeMesh(Area shore)
    {
        // One more row of cells on each side reaches beyond the size.
        int rim = _beyond > 0 ? 1 : 0, cells = Cells + rim * 2, side = cells + 1;
        var data = new MeshData { Positions = new Vector3[side * side], Uv = new Vector2[side * side], Indices = new int[cells * cells * 6] };
        int next = 0;
        for (int i = 0; i < side * side; i++)
        {
            int x = i % side, z = i / side;
            var place = new Vector2(Along(x - rim, _size.X), Along(z - rim, _size.Y));
            data.Positions[i] = new Vector3(place.X, 0, place.Y);
            data.Uv[i] = shore.ShareOf(place);
            if (x == cells || z == cells)
                continue;
            foreach (int corner in (ReadOnlySpan<int>)[0, side, side + 1, 0, side + 1, 1])
                data.Indices[next++] = i + corner;
        }
        return new Mesh(data);
    }

    /// <summary>The place of a line of vertices. They are closer together in the middle, because the camera is usually near to it.</summary>
    private float Along(int line, float size)
    {
        float share = Math.Clamp(line * 2f / Cells - 1, -1, 1);
        float beyond = line < 0 ? -_beyond : line > Cells ? _beyond : 0;
        return share * (0.25f + share * share * 0.75f) * size / 2 + beyond;
    }
}
