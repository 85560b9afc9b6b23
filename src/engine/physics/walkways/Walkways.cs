using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Finds ways for creatures around obstacles. The ground is measured when a way first leads there, and again after something that
/// stands there has come, gone or moved. Things with a <see cref="RigidBody"/> don't count as ground or obstacles.
/// </summary>
public static class Walkways
{
    /// <summary>How far from a walkable place the start and the goal may be.</summary>
    internal const float Reach = 1.5f;

    /// <summary>The highest step that creatures climb while they walk.</summary>
    internal const float StepHeight = 0.45f;

    private static readonly WalkSearch _search = new();

    private static readonly Dictionary<(int X, int Z), WalkSquare> _squares = [];
    private static LayerMask _ground = LayerMask.All;

    /// <summary>The layers of ground and obstacles. Leave out the layer of creatures, or they would be in their own way.</summary>
    public static LayerMask Ground
    {
        get => _ground;
        set
        {
            if (_ground == value)
                return;
            _ground = value;
            _squares.Clear();
        }
    }

    /// <summary>The layers of seas and ponds.</summary>
    public static LayerMask Water { get; set; }

    /// <summary>Finds the way between two points.</summary>
    /// <param name="corners">Gets the points where the way turns, and its end. The start is left out.</param>
    /// <param name="isAnimal">Whether the way is for an animal; see <see cref="WalkAgent.IsAnimal"/>.</param>
    public static PathStatus Find(Vector3 from, Vector3 to, List<Vector3> corners, bool isAnimal = false)
    {
        _search.Start(from, to, corners, isAnimal);
        _search.Continue();
        return _search.Status;
    }

    /// <summary>Finds the nearest point to stand on.</summary>
    public static bool Nearest(Vector3 point, float within, out Vector3 place)
    {
        bool found = NearestPlace(point, within, out WalkPlace nearest);
        place = found ? PointOf(nearest) : point;
        return found;
    }

    internal static bool NearestPlace(Vector3 point, float within, out WalkPlace place)
    {
        place = default;
        float least = within * within;
        bool found = false;
        int reach = (int)MathF.Ceiling(within / WalkSquare.CellSize), x = CellOf(point.X), z = CellOf(point.Z);
        // The rings grow until no place in the next one can be nearer than the one that was found.
        for (int ring = 0; ring <= reach && MathF.Pow(MathF.Max(0, ring - 1) * WalkSquare.CellSize, 2) <= least; ring++)
        {
            for (int dz = -ring; dz <= ring; dz++)
            {
                for (int dx = -ring; dx <= ring; dx += Math.Abs(dz) == ring || ring == 0 ? 1 : 2 * ring)
                {
                    for (int floor = 0; floor < WalkSquare.Floors; floor++)
                    {
                        var candidate = new WalkPlace(x + dx, z + dz, floor);
                        float height = HeightOf(candidate);
                        if (float.IsNaN(height))
                            break;
                        float distance = Vector3.DistanceSquared(PointOf(candidate), point);
                        if (distance > least)
                            continue;
                        (least, place, found) = (distance, candidate, true);
                    }
                }
            }
        }
        return found;
    }

    internal static bool Floor(WalkPlace place, int dx, int dz, out WalkPlace next) =>
        Floor(new WalkPlace(place.X + dx, place.Z + dz, 0), HeightOf(place), out next);

    internal static bool PlaceAt(Vector3 point, out WalkPlace place) =>
        Floor(new WalkPlace(CellOf(point.X), CellOf(point.Z), 0), point.Y, out place);

    /// <summary>Finds the floor of a cell that is not more than a step higher or lower.</summary>
    private static bool Floor(WalkPlace cell, float height, out WalkPlace place)
    {
        for (int floor = 0; floor < WalkSquare.Floors; floor++)
        {
            place = cell with { Floor = floor };
            if (MathF.Abs(HeightOf(place) - height) <= StepHeight)
                return true;
        }
        place = cell;
        return false;
    }

    internal static int CellOf(float coordinate) => (int)MathF.Floor(coordinate / WalkSquare.CellSize);

    internal static Vector3 PointOf(WalkPlace place) =>
        new((place.X + 0.5f) * WalkSquare.CellSize, HeightOf(place), (place.Z + 0.5f) * WalkSquare.CellSize);

    private static float HeightOf(WalkPlace place) => SquareOf(place, out int cell).HeightOf(cell, place.Floor);

    internal static bool IsDeep(WalkPlace place) => SquareOf(place, out int cell).IsDeep(cell, place.Floor, PointOf(place));

    internal static bool IsTilted(WalkPlace place) => SquareOf(place, out int cell).IsTilted(cell, place.Floor);

    private static WalkSquare SquareOf(WalkPlace place, out int cell)
    {
        int x = place.X & (WalkSquare.Cells - 1), z = place.Z & (WalkSquare.Cells - 1);
        var at = (X: (place.X - x) / WalkSquare.Cells, Z: (place.Z - z) / WalkSquare.Cells);
        if (!_squares.TryGetValue(at, out var square))
            _squares[at] = square = new WalkSquare(at.X, at.Z);
        cell = z * WalkSquare.Cells + x;
        return square;
    }

    /// <summary>True for ground and obstacles that stay where they are.</summary>
    internal static bool Stands(Collider collider) => collider.Carrier is null && collider is not CharacterController;

    /// <summary>Call when a collider appears, disappears or moves, with the area that it takes.</summary>
    internal static void Changed(Collider collider, Bounds area)
    {
        if (_squares.Count == 0 || collider.IsTrigger || !Stands(collider) || !_ground.Has(collider.SceneObject.Layer))
            return;
        int left = SquareOf(area.Min.X - 1), right = SquareOf(area.Max.X + 1), front = SquareOf(area.Min.Z - 1), back = SquareOf(area.Max.Z + 1);
        if ((right - left + 1f) * (back - front + 1f) > _squares.Count)
        {
            foreach (var (x, z) in _squares.Keys)
            {
                if (x >= left && x <= right && z >= front && z <= back)
                    _squares.Remove((x, z));
            }
            return;
        }
        for (int x = left; x <= right; x++)
        {
            for (int z = front; z <= back; z++)
                _squares.Remove((x, z));
        }
    }

    private static int SquareOf(float coordinate) => (int)MathF.Floor(coordinate / WalkSquare.Side);

    internal static void Close()
    {
        _squares.Clear();
        (_ground, Water) = (LayerMask.All, default);
        WalkAgent.Forget();
    }
}
