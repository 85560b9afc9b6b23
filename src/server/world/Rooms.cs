using System.Globalization;
using Server;

namespace Tamsel.Server;

/// <summary>Leads players into rooms and tells them who else is there.</summary>
[ServerPart]
internal sealed class Rooms(WorldFacts facts)
{
    private const string Tutorial = "25280";

    private readonly List<Room> _rooms = [];
    private int _lastNumber;

    public IReadOnlyList<Room> All => _rooms;

    /// <summary>A player has a room.</summary>
    public event Action<Player>? Joined;

    // --- Joining ------------------------------------------------------------------------------------------------

    [Command(XtCmd.RoomJoin)]
    public void Join(Player player, RoomJoinRequest request) => Join(player, request.RoomDefId, RoomType.WORLD);

    [Command(XtCmd.RoomJoinTutorial)]
    public void JoinTutorial(Player player, ServerMessage request) => Join(player, Tutorial, RoomType.TUTORIAL);

    [Command(XtCmd.RoomJoinPrevious)]
    public void JoinPrevious(Player player, ServerMessage request) => Join(player, player.PreviousLevel, RoomType.WORLD);

    /// <summary>To the room of another player or a resident, at their side.</summary>
    internal void JoinBeside(Player player, string levelDefId, Room? room, string uuid) => Join(player, levelDefId, RoomType.WORLD, room, uuid);

    private void Join(Player player, string levelDefId, RoomType type, Room? wanted = null, string beside = "")
    {
        if (!DefIds.IsValid(levelDefId) || facts.Level(levelDefId) is not { } level)
        {
            player.Send(XtCmd.RoomJoin, new RoomJoinMessage("unknown"));
            return;
        }
        if (player.Room is { } last && last.LevelDefId != levelDefId)
            player.PreviousLevel = last.LevelDefId;
        Leave(player);
        var room = wanted ?? _rooms.Find(open => open.LevelDefId == levelDefId && open.Players.Count < Room.MostPlayers) ?? Open(levelDefId, level);
        room.Add(player);
        player.Room = room;
        player.Send(XtCmd.RoomJoin, new RoomJoinMessage(levelDefId, type, room.Number, Conversations.RoomPrefix + room.Number.ToString(CultureInfo.InvariantCulture), beside));
        Joined?.Invoke(player);
    }

    private Room Open(string levelDefId, LevelFacts level)
    {
        var room = new Room(++_lastNumber, levelDefId, level);
        for (int i = 0; i < level.Residents.Count; i++)
        {
            if (level.Residents[i] is { Round.Count: > 1 } resident)
                room.Residents.Add(new Resident(Resident.NumberOf(levelDefId, i), resident.Name, facts.Look(resident.Look), resident.Round));
        }
        _rooms.Add(room);
        return room;
    }

    internal void Leave(Player player)
    {
        if (player.Room is not { } room)
            return;
        room.Remove(player);
        if (player.IsReady)
            room.Tell(XtCmd.WorldObjectDelete, new WorldObjectDeleteMessage(player.ObjectId));
        player.IsReady = false;
        player.Room = null;
        if (room.Players.Count == 0)
            _rooms.Remove(room);
    }

    // --- Arriving -----------------------------------------------------------------------------------------------

    /// <summary>The client has loaded the level. Only now may it hear of what is there, and never of its own figure.</summary>
    [Command(XtCmd.WorldReady)]
    public void Ready(Player player, WorldReadyRequest request)
    {
        if (player.Room is not { } room)
            return;
        player.Place = player.Respawn = ArrivalOf(room, request.UniqueMapId, request.JumpToUserId);
        player.Send(XtCmd.WorldObjectInfoAvatarLocal, new WorldObjectInfoAvatarLocalMessage(player.Place.Position, player.Place.Rotation));
        foreach (var resident in room.Residents)
            player.Send(XtCmd.WorldObjectInfo, resident.Describe());
        foreach (var other in room.Players)
        {
            if (other.IsReady && other != player)
                player.Send(XtCmd.WorldObjectInfo, other.Describe());
        }
        foreach (var thing in room.Things)
            player.Send(XtCmd.WorldObjectInfo, thing.Describe());
        if (player.IsReady)
            return;
        (player.IsReady, player.SecondsHere) = (true, 0);
        room.Tell(XtCmd.WorldObjectInfo, player.Describe(), except: player);
    }

    /// <summary>Beside a player, at a place of the map, or wherever players arrive.</summary>
    internal static Spot ArrivalOf(Room room, string mapId, string userUuid)
    {
        foreach (var other in room.Players)
        {
            if (other.IsReady && other.Uuid == userUuid)
                return other.Place;
        }
        if (room.Residents.Find(resident => resident.Uuid == userUuid) is { } host)
            return host.Here;
        if (room.Level.Places.TryGetValue(mapId, out var place))
            return place;
        if (room.Level.Spawns.Count > 0)
            return room.Level.Spawns[Random.Shared.Next(room.Level.Spawns.Count)];
        // Where residents walk there is firm ground.
        return room.Level.Residents.Count > 0 ? Spot.Origin with { Position = room.Level.Residents[0].Round[0] } : Spot.Origin;
    }
}
