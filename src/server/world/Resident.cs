using System.Globalization;
using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// A scripted player, so the world is never empty. It walks along its path again and again, rests on the way and greets players who come
/// near.
/// </summary>
/// <param name="round">The corners of the path on which the resident walks.</param>
internal sealed class Resident(long number, string name, JsonObject look, List<Vector3> round) : IInhabitant
{
    // Metres and seconds.
    private const float WalkingSpeed = 2.3f, Acceleration = 3, TurnPerSecond = 2.6f, CornerDistance = 0.8f;
    private const float GreetingDistance = 4.5f, TimeBetweenGreetings = 90, TimeAfterArrival = 7;

    private static readonly ActorActionType[] _greetings =
        [ActorActionType.Excited, ActorActionType.Yes, ActorActionType.GetAttention, ActorActionType.Laugh];
    private static readonly ActorActionType[] _pastimes =
        [ActorActionType.IdleBreak01, ActorActionType.IdleBreak02, ActorActionType.Dance, ActorActionType.Sit_Loop, ActorActionType.Sit_Loop];

    /// <summary>Moves to make one after another, each with the seconds that it takes.</summary>
    private readonly Queue<(float Seconds, Move Move)> _plan = [];

    /// <summary>The times from which players may be greeted again.</summary>
    private readonly Dictionary<string, double> _nextGreetings = [];
    private int _nextCorner = 1 + RandomNumbers.Shared.Next(round.Count);
    /// <summary>The seconds that the resident has lived. A room can be open for weeks.</summary>
    private double _clock;
    private float _heading, _speed, _pause, _untilRest = 6 + 10 * RandomNumbers.Shared.NextSingle();
    private Vector3? _position;
    private Player? _speaker;

    /// <summary>The same in every room of the level.</summary>
    public string ObjectId { get; } = $"resident{number}";

    /// <summary>Clients ask for the names of all creatures' owners, so residents need an id too.</summary>
    public string Uuid { get; } = UuidOf(number);

    public string Name => name;
    public JsonObject Look => look;

    /// <summary>The quest for which the resident looks for others; null for most residents.</summary>
    public string? HostedQuest { get; init; }

    /// <summary>The level to which the resident leads a party.</summary>
    public string? Destination { get; init; }

    /// <summary>The corners of the path on which the resident walks.</summary>
    internal List<Vector3> Path => round;

    /// <summary>The same resident, on a path in another level.</summary>
    internal Resident On(List<Vector3> path) => new(number, name, look, path);

    /// <param name="levelDefId">The level in which the resident lives.</param>
    /// <param name="number">See <see cref="ResidentFacts.Number"/>.</param>
    internal static long NumberOf(string levelDefId, int number) => long.Parse(levelDefId, CultureInfo.InvariantCulture) * 100 + number;
    internal static string UuidOf(string levelDefId, int number) => UuidOf(NumberOf(levelDefId, number));
    private static string UuidOf(long number) => $"00000000-0000-4000-8000-{number:D12}";

    public Pastime Pastime { get; set; }

    public WorldObjectInfoMessage Describe() => Player.Describe(ObjectId, Uuid, Place, Pastime, look, name, HostedQuest);

    private Vector3 Position => _position ??= round[(_nextCorner - 1) % round.Count];
    public Spot Place => new(Position, Quaternion.CreateFromAxisAngle(Vector3.UnitY, _heading));

    /// <summary>Goes on living for some time. Returns a new move; null while the last one goes on.</summary>
    internal Move? Live(float seconds, IReadOnlyList<Player> players)
    {
        _clock += seconds;
        if ((_pause -= seconds) > 0)
            return null;
        if (_plan.TryDequeue(out var planned))
        {
            _pause = planned.Seconds;
            return planned.Move;
        }
        if ((_speaker ?? FindGuest(players)) is { } guest)
            return Greet(guest);
        if ((_untilRest -= seconds) < 0)
            return Rest();
        return Walk(seconds);
    }

    /// <summary>A player has spoken to the resident, who stops and turns to them.</summary>
    internal void Heed(Player player)
    {
        _plan.Clear();
        (_speaker, _pause) = (player, 0);
    }

    private Move Walk(float seconds)
    {
        var corner = round[_nextCorner % round.Count];
        if (WithoutHeight(corner - Position).Length() < CornerDistance)
            corner = round[++_nextCorner % round.Count];
        var way = WithoutHeight(corner - Position);
        float turn = MathF.IEEERemainder(MathF.Atan2(way.X, way.Z) - _heading, MathF.Tau);
        _heading += Math.Clamp(turn, -TurnPerSecond * seconds, TurnPerSecond * seconds);
        // Slow down in sharp turns, so that the curve stays near the path.
        float wantedSpeed = WalkingSpeed * Math.Clamp(1.3f - MathF.Abs(turn), 0.25f, 1);
        _speed += Math.Clamp(wantedSpeed - _speed, -Acceleration * seconds, Acceleration * seconds);
        float step = _speed * seconds;
        float climb = (corner.Y - Position.Y) * Math.Min(1, step / Math.Max(step, way.Length()));
        _position = Position + new Vector3(MathF.Sin(_heading) * step, climb, MathF.Cos(_heading) * step);
        return new Move(WorldObjectMoverNodeType.Move, Place, Speed: _speed);
    }

    private static Vector3 WithoutHeight(Vector3 way) => way with { Y = 0 };

    private Move Rest()
    {
        _untilRest = 12 + 18 * RandomNumbers.Shared.NextSingle();
        var pastime = _pastimes[RandomNumbers.Shared.Next(_pastimes.Length)];
        _plan.Enqueue((4 + 5 * RandomNumbers.Shared.NextSingle(), Act(pastime)));
        // Getting up takes longer than ending another pastime.
        _plan.Enqueue((pastime == ActorActionType.Sit_Loop ? 1.2f : 0.4f, Act(ActorActionType.None)));
        return Stand();
    }

    /// <summary>
    /// Finds a player to greet: one who is near, can see the room and has not been greeted lately. A resident behind the player doesn't
    /// greet, because there it would block the camera's view.
    /// </summary>
    private Player? FindGuest(IReadOnlyList<Player> players)
    {
        foreach (var player in players)
        {
            if (player is { IsReady: true, SecondsInRoom: > TimeAfterArrival } && Vector3.Distance(player.Place.Position, Position) < GreetingDistance
                && _clock >= _nextGreetings.GetValueOrDefault(player.Uuid) && IsInFrontOf(player))
                return player;
        }
        return null;
    }

    private bool IsInFrontOf(Player player) =>
        Vector3.Dot(Vector3.Transform(Vector3.UnitZ, player.Place.Rotation), Position - player.Place.Position) > 0;

    private Move Greet(Player guest)
    {
        _speaker = null;
        _nextGreetings[guest.Uuid] = _clock + TimeBetweenGreetings;
        var way = guest.Place.Position - Position;
        _heading = MathF.Atan2(way.X, way.Z);
        _plan.Enqueue((3, Act(_greetings[RandomNumbers.Shared.Next(_greetings.Length)])));
        _plan.Enqueue((0.4f, Act(ActorActionType.None)));
        return Stand() with { Kind = WorldObjectMoverNodeType.Rotate };
    }

    /// <summary>Stops, and pauses for a moment.</summary>
    private Move Stand()
    {
        (_speed, _pause) = (0, 0.8f);
        return new Move(WorldObjectMoverNodeType.Move, Place);
    }

    private Move Act(ActorActionType action) => new(WorldObjectMoverNodeType.Action, Place, Action: action);
}
