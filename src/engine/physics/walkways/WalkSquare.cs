using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// A square of the ground, with the heights at which a creature can stand. Up to three floors above each other are kept.
/// </summary>
internal sealed class WalkSquare
{
    /// <summary>The number of cells along each side, a power of two, and of floors in each cell.</summary>
    internal const int Cells = 32, Floors = 3;
    internal const float CellSize = 0.5f, Side = Cells * CellSize;

    /// <summary>The free space that a creature needs. It starts a little above the ground, so that slopes and low steps don't block it.</summary>
    private const float Radius = 0.3f, Bottom = 0.4f, Height = 1.3f;

    /// <summary>Creatures can walk on ground whose normal has at least this Y: on slopes up to 45 degrees.</summary>
    private const float LeastNormal = 0.7f;

    /// <summary>Animals stand on things such as bridges and floors only where these are nearly level, at most 17 degrees.</summary>
    private const float LevelNormal = 0.956f;
    private const float Top = 500, Depth = 1000, BelowFloor = 0.05f;
    private const int MostLayers = 12;

    private static readonly Collider[] _inTheWay = new Collider[8];

    /// <summary>Where water is deeper than this above the ground, animals would have to swim.</summary>
    private const float Wading = 0.3f, HighestWater = 30;

    private readonly float[] _heights = new float[Cells * Cells * Floors];

    /// <summary>Whether the water at a place is deep. Null until somebody has asked.</summary>
    private readonly bool?[] _deep = new bool?[Cells * Cells * Floors];

    /// <summary>Whether a place is on the slope of a thing, such as a root or a rock.</summary>
    private readonly bool[] _isTilted = new bool[Cells * Cells * Floors];

    /// <summary>Cells are measured when somebody asks for them. A whole square at once would take longer than a frame.</summary>
    private readonly bool[] _isMeasured = new bool[Cells * Cells];
    private readonly int _x, _z;

    internal WalkSquare(int x, int z)
    {
        (_x, _z) = (x, z);
        Array.Fill(_heights, float.NaN);
    }

    /// <summary>NaN if there is no such floor.</summary>
    internal float HeightOf(int cell, int floor)
    {
        if (!_isMeasured[cell])
        {
            _isMeasured[cell] = true;
            Measure(cell, new Vector3((_x * Cells + cell % Cells + 0.5f) * CellSize, Top, (_z * Cells + cell / Cells + 0.5f) * CellSize));
        }
        return _heights[cell * Floors + floor];
    }

    internal bool IsTilted(int cell, int floor) => _isTilted[cell * Floors + floor];

    /// <summary>Whether a place is under water.</summary>
    /// <param name="at">The point on the ground.</param>
    internal bool IsDeep(int cell, int floor, Vector3 at) => _deep[cell * Floors + floor]
        ??= Physics.Cast(new Ray(at + new Vector3(0, HighestWater, 0), -Vector3.UnitY), out _, HighestWater - Wading, Walkways.Water);

    private void Measure(int cell, Vector3 from)
    {
        int floor = 0;
        float end = Top - Depth, slope = float.PositiveInfinity;
        for (int layer = 0; layer < MostLayers && floor < Floors && from.Y > end; layer++)
        {
            if (!Physics.Cast(new Ray(from, -Vector3.UnitY), out var hit, from.Y - end, Walkways.Ground, TriggerRule.Ignore))
                return;
            from.Y = hit.Point.Y - BelowFloor;
            if (!Walkways.Stands(hit.Collider))
                continue;
            if (hit.Normal.Y < LevelNormal && hit.Collider.GetInParents<Terrain>() is null)
                slope = hit.Point.Y;
            if (hit.Normal.Y < LeastNormal || !HasRoom(hit.Point))
                continue;
            _heights[cell * Floors + floor] = hit.Point.Y;
            // Ground just below a thin root counts as tilted, too, because animals that walk there stand on the root.
            _isTilted[cell * Floors + floor++] = slope - hit.Point.Y < Bottom;
        }
    }

    private static bool HasRoom(Vector3 place)
    {
        var room = Probe.Capsule(place + new Vector3(0, Bottom + Radius, 0), place + new Vector3(0, Height - Radius, 0), Radius);
        int count = Physics.Overlaps(room, _inTheWay, Walkways.Ground, TriggerRule.Ignore);
        for (int i = 0; i < count; i++)
        {
            if (Walkways.Stands(_inTheWay[i]))
                return false;
        }
        return true;
    }
}
