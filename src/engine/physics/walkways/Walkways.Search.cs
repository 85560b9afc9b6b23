using System.Numerics;

namespace Tamsel.Engine;

// The search from cell to cell, and the straight lines that are made of its result.
public static partial class Walkways
{
    /// <summary>The search gives up after this number of places, because there may be no way to the goal.</summary>
    private const int MostPlaces = 8000, MostPlacesForAnimals = 250;

    /// <summary>Animals prefer places near their goal to the shortest way. So the search looks at far fewer places.</summary>
    private const float AnimalHaste = 2.5f;

    /// <summary>The highest step that creatures climb while they walk.</summary>
    private const float StepHeight = 0.45f;

    private static readonly Dictionary<WalkPlace, (WalkPlace From, float Way)> _reached = [];
    private static readonly HashSet<WalkPlace> _done = [];
    private static readonly PriorityQueue<WalkPlace, float> _open = new();
    private static readonly List<Vector3> _line = [];

    /// <summary>Whether the current search is for an animal.</summary>
    private static bool _isAnimal;

    /// <returns>The goal, or the place that is nearest to it.</returns>
    private static WalkPlace Search(WalkPlace start, WalkPlace? goal, Vector3 to)
    {
        _reached.Clear();
        _done.Clear();
        _open.Clear();
        _reached[start] = (start, 0);
        _open.Enqueue(start, 0);
        var nearest = start;
        float least = float.PositiveInfinity, haste = _isAnimal ? AnimalHaste : 1;
        int most = _isAnimal ? MostPlacesForAnimals : MostPlaces;
        while (_open.TryDequeue(out var place, out _) && _done.Count < most)
        {
            if (!_done.Add(place))
                continue;
            if (place == goal)
                return place;
            float left = Vector3.Distance(PointOf(place), to);
            if (left < least)
                (nearest, least) = (place, left);
            float way = _reached[place].Way;
            for (int dz = -1; dz <= 1; dz++)
            {
                for (int dx = -1; dx <= 1; dx++)
                {
                    if ((dx, dz) == (0, 0) || !Step(place, dx, dz, out var next) || _done.Contains(next))
                        continue;
                    float longer = way + Vector3.Distance(PointOf(place), PointOf(next));
                    if (_reached.TryGetValue(next, out var known) && known.Way <= longer)
                        continue;
                    _reached[next] = (place, longer);
                    _open.Enqueue(next, longer + haste * Vector3.Distance(PointOf(next), to));
                }
            }
        }
        return nearest;
    }

    /// <summary>The neighbour of a place in a direction, if it can be reached on foot. Slanting steps don't cut corners.</summary>
    private static bool Step(WalkPlace place, int dx, int dz, out WalkPlace next) =>
        Floor(place, dx, dz, out next) && !(_isAnimal && IsDeep(next))
        && (dx == 0 || dz == 0 || Floor(place, dx, 0, out _) && Floor(place, 0, dz, out _));

    private static bool Floor(WalkPlace place, int dx, int dz, out WalkPlace next) =>
        Floor(new WalkPlace(place.X + dx, place.Z + dz, 0), HeightOf(place), out next);

    /// <summary>Leaves out all places of the way that one can walk past in a straight line.</summary>
    private static void Straighten(Vector3 feet, WalkPlace end, List<Vector3> corners)
    {
        _line.Clear();
        for (var at = end; ; at = _reached[at].From)
        {
            _line.Add(PointOf(at));
            if (_reached[at].From == at)
                break;
        }
        _line.Reverse();
        var corner = feet with { Y = _line[0].Y };
        for (int i = 1; i < _line.Count; i++)
        {
            if (CanWalk(corner, _line[i]))
                continue;
            corner = _line[i - 1];
            corners.Add(corner);
        }
        corners.Add(_line[^1]);
    }

    /// <summary>Whether the straight line between two points leads over walkable ground.</summary>
    private static bool CanWalk(Vector3 from, Vector3 to)
    {
        var way = (to - from) with { Y = 0 };
        int steps = (int)MathF.Ceiling(way.Length() / (WalkSquare.CellSize / 4));
        if (!PlaceAt(from, out var place))
            return false;
        for (int i = 1; i <= steps; i++)
        {
            var point = from + way * (i / (float)steps);
            int dx = CellOf(point.X) - place.X, dz = CellOf(point.Z) - place.Z;
            if ((dx, dz) != (0, 0) && !Step(place, dx, dz, out place))
                return false;
        }
        return MathF.Abs(HeightOf(place) - to.Y) <= StepHeight;
    }

    private static bool PlaceAt(Vector3 point, out WalkPlace place) =>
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
}
