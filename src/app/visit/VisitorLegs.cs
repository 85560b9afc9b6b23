using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Walks the scripted player's creature with the keys that a player would press.</summary>
internal static class VisitorLegs
{
    private const float Near = 0.8f;

    /// <summary>Close enough to stop if the distance grows again. In long frames the creature would otherwise run back and forth.</summary>
    private const float Passing = 2;

    /// <summary>A creature that is stuck walks around the obstacle, alternately to the right and to the left.</summary>
    private const float StuckSeconds = 0.5f, DetourSeconds = 0.7f, StuckWay = 0.3f;

    /// <summary>The keys for each direction as the camera sees it: ahead first, then clockwise in steps of 45 degrees.</summary>
    private static readonly Key[][] _ways = [[Key.W], [Key.W, Key.D], [Key.D], [Key.S, Key.D], [Key.S], [Key.S, Key.A], [Key.A], [Key.W, Key.A]];

    private static readonly HashSet<Key> _held = [];
    private static Vector3 _lookedAt;
    private static double _nextLook, _detourEnd;
    private static float _detour = 90;

    /// <summary>How often the creature was stuck and walked around something.</summary>
    internal static int Detours { get; private set; }

    /// <param name="also">More keys to hold all the way, for example to run.</param>
    internal static Step WalkTo(string what, Vector3 place, params Key[] also)
    {
        float before = float.MaxValue;
        return new($"the way to {what}", () =>
        {
            var way = (place - Avatar_Local.instance!.Transform.Position) with { Y = 0 };
            float left = way.Length();
            if (left < Near || left < Passing && left > before)
            {
                Hold([]);
                return true;
            }
            before = left;
            LookAhead();
            float yaw = (Clock.Time < _detourEnd ? _detour : 0)
                + Maths.DeltaAngle(PlayerCamera.instance!.CachedCamera!.Transform.Angles.Y, Rotations.ToAngles(Rotations.Look(way)).Y);
            Hold([.. _ways[(int)MathF.Round(Maths.Repeat(yaw, 360) / 45) % 8], .. also]);
            return false;
        });
    }

    private static void LookAhead()
    {
        if (Clock.Time < _nextLook)
            return;
        var place = Avatar_Local.instance!.Transform.Position;
        if (Clock.Time - _nextLook < StuckSeconds && Vector3.Distance(place, _lookedAt) < StuckWay)
        {
            (_detourEnd, _detour) = (Clock.Time + DetourSeconds, -_detour);
            Detours++;
            Log.Info($"Visitor: stuck at {place.X:0.0} {place.Z:0.0}");
        }
        (_lookedAt, _nextLook) = (place, Clock.Time + StuckSeconds);
    }

    /// <summary>Walks towards a place, and stops when something happens on the way.</summary>
    internal static Step WalkUntil(string what, Vector3 place, Func<bool> happens)
    {
        var walk = WalkTo(what, place);
        return new Step(what, () =>
        {
            if (!happens())
                return walk.Done() && happens();
            Hold([]);
            return true;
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
