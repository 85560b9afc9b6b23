using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Searches one way, from cell to cell, and makes straight lines of the result. A long search takes longer than a frame. So if nobody
/// waits for the way, search it a few places at a time.
/// </summary>
public sealed class WalkSearch
{
    /// <summary>The search gives up after this number of places, because there may be no way to the goal.</summary>
    private const int MostPlaces = 8000, MostPlacesForAnimals = 250;

    /// <summary>Animals prefer places near their goal to the shortest way. So the search looks at far fewer places.</summary>
    private const float AnimalHaste = 2.5f;

    /// <summary>
    /// How many metres on land a metre through deep water counts as. So the way leads over a bridge if there is one nearby, but still through a
    /// stream if the way around it is long.
    /// </summary>
    private const float DeepWater = 6;

    /// <summary>How much longer a straight line may be than the way that it replaces. The difference comes from rounding.</summary>
    private const float Rounding = 0.5f;

    private readonly Dictionary<WalkPlace, (WalkPlace From, float Way)> _reached = [];
    private readonly HashSet<WalkPlace> _done = [];
    private readonly PriorityQueue<WalkPlace, float> _open = new();
    private readonly List<(Vector3 Point, float Way)> _line = [];
    private List<Vector3> _corners = [];
    private Vector3 _from, _to;
    private WalkPlace? _goal;
    private WalkPlace _nearest;
    private float _least;
    private bool _isAnimal;

    /// <summary>True while the search goes on.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>The result, as soon as the search has ended.</summary>
    public PathStatus Status { get; private set; }

    /// <summary>Begins a search. One that still runs is given up.</summary>
    /// <param name="corners">Gets the points where the way turns, and its end, when the search ends. The start is left out.</param>
    /// <param name="isAnimal">Whether the way is for an animal; see <see cref="WalkAgent.IsAnimal"/>.</param>
    public void Start(Vector3 from, Vector3 to, List<Vector3> corners, bool isAnimal = false)
    {
        (_from, _to, _corners, _isAnimal) = (from, to, corners, isAnimal);
        corners.Clear();
        _reached.Clear();
        _done.Clear();
        _open.Clear();
        (Status, IsRunning) = (PathStatus.None, false);
        Physics.World.Sync(); // applies all changes first, so that the ground stays the same during the search
        if (!Walkways.NearestPlace(from, Walkways.Reach, out WalkPlace start))
            return;
        _goal = Walkways.NearestPlace(to, Walkways.Reach, out WalkPlace goal) ? goal : null;
        _reached[start] = (start, 0);
        _open.Enqueue(start, 0);
        (_nearest, _least, IsRunning) = (start, float.PositiveInfinity, true);
    }

    /// <summary>Looks at some more places.</summary>
    public void Continue(int places = int.MaxValue)
    {
        if (!IsRunning)
            return;
        Physics.World.Sync();
        int most = _isAnimal ? MostPlacesForAnimals : MostPlaces;
        for (; places > 0; places--)
        {
            if (_done.Count >= most || !_open.TryDequeue(out var place, out _))
            {
                End(_nearest);
                return;
            }
            if (!_done.Add(place))
                continue;
            if (place == _goal)
            {
                End(place);
                return;
            }
            LookAround(place);
        }
    }

    private void LookAround(WalkPlace place)
    {
        var point = Walkways.PointOf(place);
        float left = Vector3.Distance(point, _to);
        if (left < _least)
            (_nearest, _least) = (place, left);
        float way = _reached[place].Way, haste = _isAnimal ? AnimalHaste : 1;
        for (int dz = -1; dz <= 1; dz++)
        {
            for (int dx = -1; dx <= 1; dx++)
            {
                if ((dx, dz) == (0, 0) || !Step(place, dx, dz, out var next) || _done.Contains(next))
                    continue;
                var nextPoint = Walkways.PointOf(next);
                float longer = way + Vector3.Distance(point, nextPoint) * Effort(next);
                if (_reached.TryGetValue(next, out var known) && known.Way <= longer)
                    continue;
                _reached[next] = (place, longer);
                _open.Enqueue(next, longer + haste * Vector3.Distance(nextPoint, _to));
            }
        }
    }

    private void End(WalkPlace end)
    {
        IsRunning = false;
        Straighten(end);
        // The ground may have changed since the first places were reached.
        if (_corners.Exists(static corner => float.IsNaN(corner.Y)))
        {
            _corners.Clear();
            return;
        }
        Status = end == _goal ? PathStatus.Complete : PathStatus.Partial;
        // The last place is the middle of a cell. The goal itself is up to half a cell away.
        float height = Walkways.PointOf(end).Y;
        if (Status == PathStatus.Complete && _corners.Count > 0 && CanWalk(Walkways.PointOf(end), _to with { Y = height }))
            _corners[^1] = _to with { Y = height };
    }

    /// <summary>Leaves out all places of the way that one can walk past in a straight line.</summary>
    private void Straighten(WalkPlace end)
    {
        _line.Clear();
        for (var at = end; ; at = _reached[at].From)
        {
            _line.Add((Walkways.PointOf(at), _reached[at].Way));
            if (_reached[at].From == at)
                break;
        }
        _line.Reverse();
        var (corner, way) = (_from with { Y = _line[0].Point.Y }, 0f);
        for (int i = 1; i < _line.Count; i++)
        {
            if (CanWalk(corner, _line[i].Point, _line[i].Way - way))
                continue;
            (corner, way) = _line[i - 1];
            _corners.Add(corner);
        }
        _corners.Add(_line[^1].Point);
    }

    /// <summary>Whether the straight line between two points leads over walkable ground.</summary>
    /// <param name="most">The effort of the way that the line would replace. A line with more effort leads through deep water.</param>
    private bool CanWalk(Vector3 from, Vector3 to, float most = float.PositiveInfinity)
    {
        var way = (to - from) with { Y = 0 };
        int steps = (int)MathF.Ceiling(way.Length() / (WalkSquare.CellSize / 4));
        if (!Walkways.PlaceAt(from, out var place))
            return false;
        float effort = 0, step = way.Length() / Math.Max(1, steps);
        for (int i = 1; i <= steps; i++)
        {
            var point = from + way * (i / (float)steps);
            int dx = Walkways.CellOf(point.X) - place.X, dz = Walkways.CellOf(point.Z) - place.Z;
            if ((dx, dz) != (0, 0) && !Step(place, dx, dz, out place))
                return false;
            effort += step * Effort(place);
            if (effort > most + Rounding)
                return false;
        }
        return MathF.Abs(Walkways.PointOf(place).Y - to.Y) <= Walkways.StepHeight;
    }

    /// <summary>What a metre at this place counts as. Animals never come into deep water.</summary>
    private float Effort(WalkPlace place) => !_isAnimal && Walkways.IsDeep(place) ? DeepWater : 1;

    /// <summary>The neighbour of a place in a direction, if it can be reached on foot. Slanting steps don't cut corners.</summary>
    private bool Step(WalkPlace place, int dx, int dz, out WalkPlace next) =>
        Walkways.Floor(place, dx, dz, out next) && !(_isAnimal && IsAvoided(place, next))
        && (dx == 0 || dz == 0 || Walkways.Floor(place, dx, 0, out _) && Walkways.Floor(place, 0, dz, out _));

    /// <summary>Animals stay out of deep water and don't climb onto roots and rocks. Those that stand on one may leave it.</summary>
    private static bool IsAvoided(WalkPlace place, WalkPlace next) =>
        Walkways.IsDeep(next) || Walkways.IsTilted(next) && !Walkways.IsTilted(place);
}
