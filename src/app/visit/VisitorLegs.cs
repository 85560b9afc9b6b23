using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Walks the scripted player's creature with the keys that a player would press.</summary>
internal static class VisitorLegs
{
    private const float Near = 0.8f;

    /// <summary>How near the visitor walks to a corner before turning, in metres. Turning earlier leads into the obstacle.</summary>
    private const float AtCorner = 0.25f;

    /// <summary>A goal that has moved less than this still has the same way, for some seconds.</summary>
    private const float SameGoal = 0.5f, SameWaySeconds = 2;

    /// <summary>Close enough to stop if the distance grows again. In long frames the creature would otherwise run back and forth.</summary>
    private const float Passing = 2;

    /// <summary>Most goals are given without a height. Ground so far below the sea is then the bed of a stream.</summary>
    private const float UnderWater = 0.4f;

    /// <summary>
    /// Both sides of a gate are equally near to its middle, and the lower one seems nearer, since most goals are given without a height. So the
    /// way could lead around the gate. Moving the goal this far towards the creature puts it on the creature's side.
    /// </summary>
    private const float OwnSide = 0.4f;

    /// <summary>The ground of a place that is given without its height is searched from so far above.</summary>
    private const float Sky = 60;

    /// <summary>
    /// A creature that is stuck walks around the obstacle, alternately to the right and to the left, and farther each time until it gets away.
    /// </summary>
    private const float StuckSeconds = 0.5f, DetourSeconds = 0.7f, StuckWay = 0.3f, FreeWay = 3, LongestDetour = 3;

    /// <summary>How many seconds the visitor waits at the end of a way, for example for a gate to open, before they try it again.</summary>
    private const float Patience = 3;

    /// <summary>The keys for each direction as the camera sees it: ahead first, then clockwise in steps of 45 degrees.</summary>
    private static readonly Key[][] _ways = [[Key.W], [Key.W, Key.D], [Key.D], [Key.S, Key.D], [Key.S], [Key.S, Key.A], [Key.A], [Key.W, Key.A]];

    private static readonly HashSet<Key> _held = [];

    /// <summary>Where the way around obstacles turns, up to its end.</summary>
    private static readonly List<Vector3> _corners = [];

    private static Vector3 _lookedAt, _stuckAt, _goal, _legStart;
    private static double _nextLook, _detourEnd, _nextSearch;
    private static float _detour = 90, _detourSeconds;
    private static bool _isOnDetour;

    /// <summary>How often the creature was stuck and walked around something.</summary>
    internal static int Detours { get; private set; }

    /// <param name="also">More keys to hold all the way, for example to run.</param>
    internal static Step WalkTo(string what, Vector3 place, params Key[] also)
    {
        float before = float.MaxValue;
        bool isFirst = true;
        return new($"the way to {what}", () =>
        {
            var from = Avatar_Local.instance!.Transform.Position;
            float left = ((place - from) with { Y = 0 }).Length();
            if (left < Near || left < Passing && left > before && _corners.Count < 2)
            {
                Hold([]);
                return true;
            }
            before = left;
            // Steps that follow something that moves begin a new walk in each frame.
            if (isFirst && (Clock.Time > _nextSearch || Vector3.Distance(place, _goal) > SameGoal))
                FindWay(from, place);
            isFirst = false;
            LookAhead(place);
            while (_corners.Count > 1 && HasReached(_corners[0], from))
            {
                _legStart = _corners[0];
                _corners.RemoveAt(0);
            }
            var way = ((_corners.Count > 0 ? _corners[0] : place) - from) with { Y = 0 };
            float yaw = (Clock.Time < _detourEnd ? _detour : 0) + TamselCamera.OwnTurn
                + Maths.DeltaAngle(PlayerCamera.instance!.CachedCamera!.Transform.Angles.Y, Rotations.ToAngles(Rotations.Look(way)).Y);
            Hold([.. _ways[(int)MathF.Round(Maths.Repeat(yaw, 360) / 45) % 8], .. also]);
            return false;
        });
    }

    /// <summary>Whether the creature stands at a corner of its way, or has passed it.</summary>
    private static bool HasReached(Vector3 corner, Vector3 from)
    {
        var left = (corner - from) with { Y = 0 };
        return left.Length() < AtCorner || left.Length() < Passing && Vector3.Dot(left, (corner - _legStart) with { Y = 0 }) <= 0;
    }

    /// <summary>Finds a way around obstacles. Without one, or if something stands at the goal itself, the creature goes straight on.</summary>
    private static void FindWay(Vector3 from, Vector3 place)
    {
        (_goal, _legStart, _nextSearch) = (place, from, Clock.Time + SameWaySeconds);
        var down = new Ray(place with { Y = place.Y + Sky }, -Vector3.UnitY);
        // Where a bridge crosses water, the way leads over it, and not along the bed.
        if ((!Walkways.Nearest(Maths.MoveTowards(place, from, OwnSide), Passing, out var goal) || place.Y == 0 && goal.Y < -UnderWater)
            && Physics.Cast(down, out var hit, 2 * Sky, Walkways.Ground, TriggerRule.Ignore))
            goal = hit.Point;
        if (((goal - place) with { Y = 0 }).Length() > Near || Walkways.Find(from, goal, _corners) != PathStatus.Complete)
            _corners.Clear();
    }

    private static void LookAhead(Vector3 goal)
    {
        var place = Avatar_Local.instance!.Transform.Position;
        if (_isOnDetour && Clock.Time >= _detourEnd)
        {
            _isOnDetour = false;
            FindWay(place, goal);
        }
        if (Clock.Time < _nextLook)
            return;
        if (Clock.Time - _nextLook < StuckSeconds && Vector3.Distance(place, _lookedAt) < StuckWay)
        {
            _detourSeconds = Vector3.Distance(place, _stuckAt) < FreeWay
                ? MathF.Min(_detourSeconds + DetourSeconds, LongestDetour) : DetourSeconds;
            (_detourEnd, _detour, _stuckAt) = (Clock.Time + _detourSeconds, -_detour, place);
            _isOnDetour = true;
            Detours++;
            Log.Info($"Visitor: stuck at {place.X:0.0} {place.Z:0.0}");
        }
        (_lookedAt, _nextLook) = (place, Clock.Time + StuckSeconds);
    }

    /// <summary>Walks towards a place, and stops when something happens on the way.</summary>
    internal static Step WalkUntil(string what, Vector3 place, Func<bool> happens)
    {
        var walk = WalkTo(what, place);
        Vector3? start = null;
        double arrived = double.MaxValue;
        bool isGoingBack = false;
        return new Step(what, () =>
        {
            start ??= Avatar_Local.instance!.Transform.Position;
            if (happens())
            {
                Hold([]);
                return true;
            }
            if (Clock.Time > arrived + Patience)
            {
                // The visitor has walked past a gate, for example. They try it again from where they began.
                (isGoingBack, arrived) = (!isGoingBack, double.MaxValue);
                walk = WalkTo(what, isGoingBack ? start.Value : place);
            }
            if (arrived == double.MaxValue && walk.Done())
                arrived = isGoingBack ? Clock.Time - Patience : Clock.Time;
            return false;
        });
    }

    /// <summary>Presses these keys and lets go of all others.</summary>
    private static void Hold(Key[] keys)
    {
        foreach (var key in _held.Except(keys).ToArray())
        {
            Hand.LetGo(key);
            _held.Remove(key);
        }
        foreach (var key in keys.Where(_held.Add))
            Hand.Hold(key);
    }

    /// <summary>The keys that open windows work again a moment after the last window or loading screen has closed.</summary>
    internal static Step KeysOfTheWorld => new("the keys of the world", static () =>
        TamselInputManager.InputPlayer.Maps.Any(static map => map.Enabled && map.Find(InputMapConsts.ToggleSocial) is not null));

    /// <summary>
    /// Holds the key to use what is offered, until that has worked. Presses it again now and then, as players do: the offer can change
    /// while the camera still moves, and then the first press doesn't count.
    /// </summary>
    internal static Step Use(string gain, Func<bool> hasWorked) => new(gain, () =>
    {
        bool isDone = hasWorked();
        if (isDone || Clock.Time % 5 < 0.3)
            Hand.LetGo(Key.E);
        else
            Hand.Hold(Key.E);
        return isDone;
    });

    internal static Step Tap(Key key) => Step.Do($"{key}", () =>
    {
        Hand.Hold(key);
        Hand.LetGo(key);
    });
}
