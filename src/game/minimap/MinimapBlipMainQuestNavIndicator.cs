/// <summary>
/// Finds the way between its object and the player. The arrow of the main quest points along this way instead of straight through
/// houses and mountains. Players who glide can go straight.
/// </summary>
public class MinimapBlipMainQuestNavIndicator : ManagedBehaviour
{
    /// <summary>
    /// The way is searched over several frames. This number of places in a second takes about 2 % of its time. Counted by frames, searches would
    /// take seconds on slow machines, and the arrow would lead back to the old way.
    /// </summary>
    private const float PlacesPerSecond = 7200;

    /// <summary>The way is searched again when the player has moved this far, in metres. If there was no way, they have to move further.</summary>
    private const float NewWay = 1, NewWayAfterNone = 5;

    /// <summary>
    /// Without a way, the search is repeated after this time even if the player stands still. Something may have blocked the way at first.
    /// </summary>
    private const float SecondsAfterNone = 4;

    /// <summary>
    /// A corner counts as passed when the player is this near to it, in metres. From further away, the straight way to the next one could lead
    /// past a bridge, into the water.
    /// </summary>
    private const float Passed = 1;

    /// <summary>How far below an object or the player the ground is searched. Signs float, and players may be in the air.</summary>
    private const float AboveGround = 12;

    /// <summary>How far above the ground the highest signs over people and things are. Players can only fly to what hangs higher.</summary>
    private const float HighestSign = 6;

    /// <summary>
    /// How far from the middle of a thing players walk past it, in metres. Signs also float over solid things, from whose top no way leads down.
    /// </summary>
    private const float Beside = 1.6f;

    /// <summary>
    /// A search that has looked at this many places has found its way off the thing. So a search from another side wouldn't lead further.
    /// </summary>
    private const int PlacesAroundThing = 3000;

    /// <summary>How far around the player the nearest ground is searched, in metres. Swimmers have none below them.</summary>
    private const float ToTheShore = 4;

    private static readonly Vector3[] _starts = [default, new(Beside, 0, 0), new(-Beside, 0, 0), new(0, 0, Beside), new(0, 0, -Beside)];

    /// <summary>The shortest time between two searches, in seconds.</summary>
    public float checkTime = 0.2f;

    /// <summary>How often the arrow could turn from one corner of the way to the next in a second.</summary>
    public float indicatorBlendSpeed = 2;

    private readonly WalkSearch _search = new();

    /// <summary>The corners from the object to the player: the last way, and the one that is being searched.</summary>
    private List<Vector3> _path = [], _nextPath = [];
    private readonly List<Vector3> _part = [];
    private Routine? _routine;
    private Vector3 _position, _next, _searchedFrom, _searchedTo;

    /// <summary>Where the arrow pointed before it began to turn, from the player. A place would soon be behind players who run.</summary>
    private Vector3 _oldWay;
    private float _checkTimer, _blend;
    private int _placesLeft;
    private bool _hasPosition;

    /// <summary>False while no way on foot is known. The arrow then points straight to the object.</summary>
    public bool HasPath => _path.Count > 0;

    protected override void MAwake()
    {
        base.MAwake();
        // Players see several of them at once. They shouldn't search in the same frames.
        checkTime *= 1 + Rng.Value;
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        _path.Clear();
        (_routine, _hasPosition, _blend) = (null, false, 0);
    }

    /// <summary>Where the player has to go next to come to the object. Call it in each frame while an arrow points there.</summary>
    public Vector3 GetIndicatorPosition()
    {
        var goal = Transform.Position;
        if (Avatar_Local.instance.OrNull() is not { } player)
            return goal;
        if (!_hasPosition)
            (_position, _next, _hasPosition) = (goal, goal, true);
        _checkTimer -= Clock.DeltaTime;
        if (_checkTimer <= 0 && SceneObject.Active && _routine is null or { IsRunning: false }
            && (HasMoved(goal, player.Transform.Position) || !HasPath && _checkTimer <= -SecondsAfterNone))
        {
            _checkTimer = checkTime;
            _routine = StartRoutine(MakePath());
        }
        Vector3 here = player.Transform.Position, next = Next(goal, player);
        if (next != _next)
            (_oldWay, _next, _blend) = (_position - here, next, 1);
        _blend = MathF.Max(0, _blend - indicatorBlendSpeed * Clock.DeltaTime);
        return _position = Vector3.Lerp(next, here + _oldWay, _blend);
    }

    /// <summary>Searches the way to the player. If there is none, the arrow points straight to the object.</summary>
    public IEnumerator MakePath()
    {
        if (Avatar_Local.instance.OrNull() is not { } player)
            yield break;
        (_searchedFrom, _searchedTo) = (Transform.Position, player.Transform.Position);
        if (FindGround(_searchedFrom, out var below) && _searchedFrom.Y - below.Y > HighestSign)
        {
            _path.Clear();
            yield break;
        }
        Walkways.Nearest(OnGround(_searchedTo), ToTheShore, out var to);
        _placesLeft = PlacesAroundThing;
        foreach (var start in _starts)
        {
            yield return StartRoutine(Search(OnGround(_searchedFrom + start), to));
            if (_search.Status == PathStatus.Complete || _placesLeft <= 0)
                break;
        }
        if (_search.Status != PathStatus.Complete)
            _nextPath.Clear();
        (_path, _nextPath) = (_nextPath, _path);
    }

    private IEnumerator Search(Vector3 from, Vector3 to)
    {
        _nextPath.Clear();
        for (float left = float.PositiveInfinity; ;)
        {
            _search.Start(from, to, _part);
            while (_search.IsRunning)
            {
                int places = (int)MathF.Ceiling(PlacesPerSecond * Clock.DeltaTime);
                _search.Continue(places);
                _placesLeft -= places;
                yield return null;
            }
            // One search can't find a very long way. So the next one goes on near the end of what was found, while that comes nearer.
            bool goesOn = _search.Status == PathStatus.Partial && _part.Count > 2 && Vector3.Distance(_part[^1], to) < left - NewWay;
            if (!goesOn)
                break;
            left = Vector3.Distance(_part[^1], to);
            _part.RemoveRange(_part.Count - 2, 2);
            _nextPath.AddRange(_part);
            from = _part[^1];
        }
        _nextPath.AddRange(_part);
    }

    private bool HasMoved(Vector3 goal, Vector3 player)
    {
        float enough = HasPath ? NewWay : NewWayAfterNone;
        return Vector3.Distance(goal, _searchedFrom) > enough || Vector3.Distance(player, _searchedTo) > enough;
    }

    private Vector3 Next(Vector3 goal, Avatar_Local player) =>
        player.GlideState == ActorBase.EGlideState.Gliding ? goal : NextCorner(goal, player.Transform.Position);

    private Vector3 NextCorner(Vector3 goal, Vector3 player)
    {
        // Players run on during the search. The part of the way that is nearest to them tells which corners they have passed.
        int next = _path.Count - 1;
        float least = float.PositiveInfinity;
        for (int i = _path.Count - 1; i >= 0; i--)
        {
            float distance = DistanceToLine(player, _path[i], i == 0 ? goal : _path[i - 1]);
            if (distance < least)
                (next, least) = (i - 1, distance);
        }
        for (; next >= 0; next--)
        {
            if (((_path[next] - player) with { Y = 0 }).Length() > Passed)
                return _path[next];
        }
        return goal;
    }

    private static float DistanceToLine(Vector3 point, Vector3 from, Vector3 to)
    {
        Vector3 line = (to - from) with { Y = 0 }, way = (point - from) with { Y = 0 };
        float length = line.LengthSquared();
        return (way - line * (length > 0 ? Math.Clamp(Vector3.Dot(way, line) / length, 0, 1) : 0)).Length();
    }

    private static Vector3 OnGround(Vector3 point) => FindGround(point, out var ground) ? ground : point;

    private static bool FindGround(Vector3 point, out Vector3 ground)
    {
        bool found = Physics.Cast(new Ray(point + Vector3.UnitY, -Vector3.UnitY), out var hit, AboveGround, Walkways.Ground, TriggerRule.Ignore);
        ground = hit.Point;
        return found;
    }
}
