using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// A scripted player, so that nobody is ever alone: walks a round, rests on the way, and greets whoever comes near.
/// </summary>
internal sealed class Resident(long number, string name, JsonObject look, List<Vector3> round) : IInhabitant
{
    private const float Pace = 2.3f, Push = 3, TurnPerSecond = 2.6f;
    private const float Reach = 0.8f;
    private const float GreetWithin = 4.5f, GreetAgain = 90, LetArrive = 7;

    private static readonly ActorActionType[] _greetings = [ActorActionType.Excited, ActorActionType.Yes, ActorActionType.GetAttention, ActorActionType.Laugh];
    private static readonly ActorActionType[] _pastimes =
        [ActorActionType.IdleBreak01, ActorActionType.IdleBreak02, ActorActionType.Dance, ActorActionType.Sit_Loop, ActorActionType.Sit_Loop];

    private readonly Queue<(float Seconds, Move Move)> _plans = [];
    private readonly Dictionary<string, float> _greeted = [];
    private int _next = 1 + Random.Shared.Next(round.Count);
    private float _heading, _speed, _clock, _wait, _untilRest = 6 + 10 * Random.Shared.NextSingle();
    private Vector3? _place;
    private Player? _partner;

    /// <summary>Its number is the same in every room of its level, and nobody else's.</summary>
    public string ObjectId { get; } = $"resident{number}";

    /// <summary>Clients ask for the name of every owner; this one has no account.</summary>
    public string Uuid { get; } = UuidOf(number);

    public string Name => name;

    internal static long NumberOf(string levelDefId, int place) => long.Parse(levelDefId, CultureInfo.InvariantCulture) * 100 + place;
    internal static string UuidOf(string levelDefId, int place) => UuidOf(NumberOf(levelDefId, place));
    private static string UuidOf(long number) => $"00000000-0000-4000-8000-{number:D12}";

    public WorldObjectInfoMessage Describe() => Player.Describe(ObjectId, Uuid, Here, look, name);

    private Vector3 Place => _place ??= round[(_next - 1) % round.Count];
    internal Spot Here => new(Place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, _heading));

    /// <summary>What it does within the next seconds; none while it goes on with what it does.</summary>
    internal Move? Live(float seconds, IReadOnlyList<Player> players)
    {
        _clock += seconds;
        if ((_wait -= seconds) > 0)
            return null;
        if (_plans.TryDequeue(out var plan))
        {
            _wait = plan.Seconds;
            return plan.Move;
        }
        if ((_partner ?? ToGreet(players)) is { } guest)
            return Greet(guest);
        if ((_untilRest -= seconds) < 0)
            return Rest();
        return Walk(seconds);
    }

    // --- On the way ---------------------------------------------------------------------------------------------

    private Move Walk(float seconds)
    {
        var goal = round[_next % round.Count];
        if (Flat(goal - Place).Length() < Reach)
            goal = round[++_next % round.Count];
        var way = Flat(goal - Place);
        float turn = MathF.IEEERemainder(MathF.Atan2(way.X, way.Z) - _heading, MathF.Tau);
        _heading += Math.Clamp(turn, -TurnPerSecond * seconds, TurnPerSecond * seconds);
        // Who has to turn far slows down, so that the curve stays near the path.
        float wish = Pace * Math.Clamp(1.3f - MathF.Abs(turn), 0.25f, 1);
        _speed += Math.Clamp(wish - _speed, -Push * seconds, Push * seconds);
        float step = _speed * seconds;
        float climb = (goal.Y - Place.Y) * Math.Min(1, step / Math.Max(step, way.Length()));
        _place = Place + new Vector3(MathF.Sin(_heading) * step, climb, MathF.Cos(_heading) * step);
        return new Move(WorldObjectMoverNodeType.Move, Here, Speed: _speed);
    }

    private static Vector3 Flat(Vector3 way) => way with { Y = 0 };

    // --- Between ------------------------------------------------------------------------------------------------

    private Move Rest()
    {
        _untilRest = 12 + 18 * Random.Shared.NextSingle();
        var pastime = _pastimes[Random.Shared.Next(_pastimes.Length)];
        float seconds = 4 + 5 * Random.Shared.NextSingle();
        _plans.Enqueue((seconds, Act(pastime)));
        // Whoever sits has to get up first.
        _plans.Enqueue((pastime == ActorActionType.Sit_Loop ? 1.2f : 0.4f, Act(ActorActionType.None)));
        return Stand();
    }

    /// <summary>Somebody talks to it: it stops and turns to them.</summary>
    internal void Heed(Player player)
    {
        _plans.Clear();
        (_partner, _wait) = (player, 0);
    }

    private Player? ToGreet(IReadOnlyList<Player> players)
    {
        foreach (var player in players)
        {
            if (player is { IsReady: true, SecondsHere: > LetArrive } && Vector3.Distance(player.Place.Position, Place) < GreetWithin && _clock >= _greeted.GetValueOrDefault(player.Uuid))
                return player;
        }
        return null;
    }

    private Move Greet(Player guest)
    {
        _partner = null;
        _greeted[guest.Uuid] = _clock + GreetAgain;
        var way = guest.Place.Position - Place;
        _heading = MathF.Atan2(way.X, way.Z);
        _plans.Enqueue((3, Act(_greetings[Random.Shared.Next(_greetings.Length)])));
        _plans.Enqueue((0.4f, Act(ActorActionType.None)));
        return Stand() with { Kind = WorldObjectMoverNodeType.Rotate };
    }

    /// <summary>Comes to a stop, and takes a moment before anything else.</summary>
    private Move Stand()
    {
        (_speed, _wait) = (0, 0.8f);
        return new Move(WorldObjectMoverNodeType.Move, Here);
    }

    private Move Act(ActorActionType action) => new(WorldObjectMoverNodeType.Action, Here, Action: action);
}
