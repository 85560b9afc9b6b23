using System.Numerics;
using Server;

namespace Tamsel.Server;

/// <summary>One step of a creature.</summary>
internal readonly record struct Move(
    WorldObjectMoverNodeType Kind, Spot To, Vector3 Direction = default, float Speed = 0, ActorActionType Action = ActorActionType.None)
{
    /// <param name="time">The server's time; 0 for a creature that only stands there.</param>
    public WorldObjectMoveNodeData At(long time) => new()
    {
        nodeType = Kind, serverTime = time, position = To.Position, rotation = To.Rotation, direction = Direction, speed = Speed, actionType = Action,
    };
}

/// <summary>What a creature does until its next step, such as sitting. Nothing for creatures that only stand or walk.</summary>
internal readonly record struct Pastime(ActorActionType Action, Vector3 Place)
{
    /// <summary>What the creature does after a move.</summary>
    public Pastime After(Move move) =>
        move.Kind == WorldObjectMoverNodeType.Action ? move.Action.IsLoop() ? new(move.Action, move.To.Position) : default
        : ((move.To.Position - Place) with { Y = 0 }).Length() > MovePace.ShortestStep ? default : this;
}

/// <summary>What the server remembers of a player's moves, to limit them.</summary>
internal sealed class MoveHistory(TimeProvider time)
{
    // Clients send five steps a second. After a hiccup of the network, several arrive at once.
    private const double StepsPerSecond = 10, StepsAtOnce = 10;

    /// <summary>Limits how many steps the others are told of.</summary>
    public Allowance Steps { get; } = new(time, StepsPerSecond, StepsAtOnce);

    /// <summary>The newest step that the others have not been told of, because there were too many.</summary>
    public Move? Delayed { get; set; }

    /// <summary>When the server last heard where the player is.</summary>
    public long LastHeard { get; set; }

    /// <summary>Metres that the player has moved faster than any creature can. They shrink with time.</summary>
    public double TooFar { get; set; }
}

/// <summary>Where a player stood when they left a room.</summary>
/// <param name="RespawnPlace">See <see cref="Player"/>. Null if this server doesn't know it.</param>
internal sealed record LastStand(int Session, Room Room, Spot Place, Pastime Pastime, Spot? RespawnPlace, long Time)
{
    /// <summary>Whether another room is the same place. Rooms are opened anew when somebody comes back to an empty one.</summary>
    public bool IsIn(Room other) => other.LevelDefId == Room.LevelDefId && other.HomeOwner == Room.HomeOwner;
}

/// <summary>Passes the moves of players on to the others in their room.</summary>
[ServerPart]
internal sealed class Moves(TimeProvider time)
{
    /// <summary>Players whose connection ended with the last server come back within this time. In seconds.</summary>
    private const double LongestReturn = 20;

    private readonly Dictionary<string, LastStand> _lastStands = [];
    private readonly long _start = time.GetTimestamp();

    /// <summary>Metres a second that no creature reaches for long.</summary>
    private const float MaxSpeed = 15;

    private long Now => time.GetUtcNow().ToUnixTimeMilliseconds();

    [Command(XtCmd.WorldObjectUpdate)]
    public void Update(Player player, WorldObjectMoveRequest request)
    {
        if (player.Room is not { } room)
            return;
        if (!player.IsReady)
        {
            // A player who changes the room may still send moves from the old one.
            if (player.IsReturning)
                NoteReturn(player, room, request);
            return;
        }
        if (request.IsJump)
        {
            PlaceAt(player, Rooms.ArrivalOf(room, player, request.UniqueMapId, request.UserToGoTo));
            Tell(room, player, new Move(request.NodeType, player.Place));
            return;
        }
        if (!request.HasPlace)
            return;
        var place = new Spot(request.Position, request.Rotation);
        if (!place.IsInWorld || !float.IsFinite(request.Direction.Length()) || !float.IsFinite(request.Speed)
            || request.NodeType is WorldObjectMoverNodeType.InitPosition or WorldObjectMoverNodeType.Destroy || !Enum.IsDefined(request.ActionType))
            throw new DamagedMessageException("A move that no creature can make.");
        NoteDistance(player, place);
        player.Place = place.Normalized();
        var move = new Move(request.NodeType, player.Place, request.Direction, request.Speed, request.ActionType);
        if (move.Kind == WorldObjectMoverNodeType.Move && !player.Moves.Steps.TryTake())
            (player.Moves.Delayed, player.Pastime) = (move, player.Pastime.After(move));
        else
            Tell(room, player, move);
    }

    /// <summary>A new server doesn't know where players stand who come from the last one. Their clients tell it before they are ready.</summary>
    private void NoteReturn(Player player, Room room, WorldObjectMoveRequest request)
    {
        var place = new Spot(request.Position, request.Rotation);
        if (request is not { HasPlace: true, NodeType: WorldObjectMoverNodeType.Action } || !place.IsInWorld || !IsNew
            || _lastStands.ContainsKey(player.Uuid))
            return;
        var stand = new Move(request.NodeType, place.Normalized(), Action: request.ActionType);
        _lastStands[player.Uuid] = new(player.SessionId, room, stand.To, default(Pastime).After(stand), RespawnPlace: null, time.GetTimestamp());
    }

    /// <summary>Whether players can still come back who were on the last server.</summary>
    private bool IsNew => time.GetElapsedTime(_start).TotalSeconds < LongestReturn;

    /// <summary>Tells the others of a step that was held back.</summary>
    public void TellDelayed(Room room, Player player)
    {
        if (player.Moves.Delayed is { } move && player.Moves.Steps.TryTake())
            Tell(room, player, move);
    }

    /// <summary>Tells the others in the room of a move. Whoever comes later sees what the creature still does then.</summary>
    public void Tell(Room room, IInhabitant inhabitant, Move move)
    {
        inhabitant.Pastime = inhabitant.Pastime.After(move);
        if (inhabitant is Player player)
            player.Moves.Delayed = null;
        room.Tell(XtCmd.WorldObjectUpdate, new WorldObjectMoveMessage(inhabitant.ObjectId, move.At(Now)), except: inhabitant as Player);
    }

    /// <summary>The server itself brings a player somewhere.</summary>
    public void PlaceAt(Player player, Spot place)
    {
        (player.Place, player.Pastime) = (place, default);
        (player.Moves.LastHeard, player.Moves.Delayed) = (time.GetTimestamp(), null);
    }

    /// <summary>Remembers where a player stands who leaves a room of the world.</summary>
    internal void Remember(Player player, Room room) =>
        _lastStands[player.Uuid] = new(player.SessionId, room, player.Place, player.Pastime, player.RespawnPlace, time.GetTimestamp());

    /// <summary>Where a player stood last, while they are in no room of the world.</summary>
    internal LastStand? LastStandOf(string uuid) => _lastStands.GetValueOrDefault(uuid);

    /// <summary>Whether the connection of this player was lost a moment ago, so that they can still come back.</summary>
    internal bool MayReturn(Player player) => LastStandOf(player.Uuid) is { } last && last.Session == player.SessionId
        && time.GetElapsedTime(last.Time) < Players.LongestAbsence;

    /// <summary>
    /// A player comes into a room of the world. Those who have only lost the connection stand where they stood, and may have walked on meanwhile.
    /// </summary>
    /// <param name="arrival">Where others arrive.</param>
    internal void Arrive(Player player, Room room, Spot arrival)
    {
        bool isReturn = player.IsReturning;
        _lastStands.Remove(player.Uuid, out var last);
        if (isReturn && last is not null && last.Session == player.FormerSessionId && last.IsIn(room))
        {
            PlaceAt(player, last.Place);
            (player.IsBack, player.Pastime, player.RespawnPlace) = (true, last.Pastime, last.RespawnPlace ?? arrival);
            player.Moves.TooFar = -time.GetElapsedTime(last.Time).TotalSeconds * MaxSpeed;
            return;
        }
        PlaceAt(player, arrival);
        player.RespawnPlace = arrival;
        player.IsBack = isReturn && last is null && IsNew;
        // The doors of a home lead far away. That must not keep players from gathering in the next level.
        player.Moves.TooFar = player.IsBack ? double.NegativeInfinity : 0;
    }

    private void NoteDistance(Player player, Spot place)
    {
        var history = player.Moves;
        // Standing still doesn't save up distance for one long jump. But while the line stands still, players walk on.
        double silence = player.Clock.Silence;
        double possible = Math.Min(Math.Max(1, silence), time.GetElapsedTime(history.LastHeard).TotalSeconds) * MaxSpeed;
        history.TooFar = Math.Max(-silence * MaxSpeed, history.TooFar + Vector3.Distance(player.Place.Position, place.Position) - possible);
        history.LastHeard = time.GetTimestamp();
    }

    /// <summary>False for a moment after moves that were too fast. Jumping from thing to thing brings a player no more than running.</summary>
    public bool HasArrived(Player player) => player.Moves.TooFar <= time.GetElapsedTime(player.Moves.LastHeard).TotalSeconds * MaxSpeed;

    [Command(XtCmd.WorldObjectRespawnSet)]
    public void SetRespawnPlace(Player player, RespawnSetRequest request)
    {
        var place = new Spot(request.Position, request.Rotation);
        if (place.IsInWorld)
            player.RespawnPlace = place.Normalized();
    }

    [Command(XtCmd.WorldObjectRespawnRequest)]
    public void Respawn(Player player, ServerMessage request)
    {
        // The client chose this place, so the way there counts like any other.
        NoteDistance(player, player.RespawnPlace);
        PlaceAt(player, player.RespawnPlace);
        player.Room?.Tell(XtCmd.WorldObjectRespawnRequest,
            new WorldObjectRecievedRespawnMessage(player.Uuid, player.Place.Position, player.Place.Rotation));
    }
}
