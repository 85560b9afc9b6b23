using System.Globalization;
using Server;

namespace Tamsel.Server;

/// <summary>Brings players into rooms, and tells them who and what is there.</summary>
[ServerPart]
internal sealed class Rooms(Turns turns, WorldFacts facts, Moves moves, OwnFinds finds, TimeProvider time)
{
    private const string TutorialLevel = LevelDefDefines.TUTORIALCITYULMORA, HomeLevel = LevelDefDefines.SANCTUARY;

    /// <summary>
    /// Joining a room is expensive: the server describes everything in the room to the player, and all other clients build a new creature.
    /// </summary>
    internal const double WeightOfJoining = 10;

    /// <summary>
    /// The clocks of clients may be slow, and after a sleep of the machine, clients measure the date anew. So the server announces a new day only
    /// after this time.
    /// </summary>
    private static readonly TimeSpan _clientDelay = TimeSpan.FromSeconds(2);

    private readonly List<Room> _rooms = [];

    /// <summary>
    /// The last closed room of each level, with the time of closing. The level's next room goes on with its things and script. Otherwise,
    /// players who are alone could leave and come back, and find everything again.
    /// </summary>
    private readonly Dictionary<string, (Room Room, long Time)> _closed = [];

    private int _lastNumber;
    private DateTime? _day;

    /// <summary>When the server noticed a day that it hasn't announced yet. Null if there is none.</summary>
    private long? _newDaySince;

    public IReadOnlyList<Room> All => _rooms;

    /// <summary>A player has come into a room.</summary>
    public event Action<Player>? Joined;

    /// <summary>A player has left a room. Its other players are still there.</summary>
    public event Action<Room>? Left;

    /// <summary>A player has loaded the level and knows its objects. Also raised after a lost connection was repaired.</summary>
    public event Action<Player, Room>? Entered;

    /// <summary>A new day has begun while a player is in a room.</summary>
    public event Action<Player, Room>? DayBegan;

    [Command(XtCmd.RoomJoin, Weight = WeightOfJoining)]
    public void Join(Player player, RoomJoinRequest request) => Join(player, request.RoomDefId, RoomType.WORLD);

    /// <summary>New players shape their first creature there. They are alone until they have one, so they get no room.</summary>
    [Command(XtCmd.RoomJoinTutorial)]
    public void JoinTutorial(Player player, ServerMessage request)
    {
        Leave(player);
        player.Send(XtCmd.RoomJoin, new RoomJoinMessage(TutorialLevel, RoomType.TUTORIAL, issRoomId: 0, conversationId: ""));
    }

    [Command(XtCmd.RoomJoinPrevious, Weight = WeightOfJoining)]
    public void JoinPrevious(Player player, ServerMessage request) => JoinPrevious(player);

    /// <summary>If the land has closed meanwhile, players go to the island. Otherwise, they could never leave their game.</summary>
    internal void JoinPrevious(Player player) =>
        Join(player, IsOpen(player.PreviousLevel) ? player.PreviousLevel : LevelDefDefines.CITYULMORA, RoomType.WORLD);

    private bool IsOpen(string levelDefId) => facts.IsOpen(levelDefId, time.GetUtcNow().UtcDateTime);

    /// <summary>Brings a player to another player or a resident.</summary>
    /// <param name="room">The other player's room; null for a resident, who is in every room of the level.</param>
    /// <param name="owner">Whose home it is, if it is one.</param>
    internal void JoinBeside(Player player, string levelDefId, Room? room, string uuid, string? owner = null) =>
        Join(player, levelDefId, RoomType.WORLD, room, uuid, owner);

    /// <summary>Brings a player to another level together with a resident, who stays there as long as the room is open.</summary>
    internal void JoinWith(Player player, string levelDefId, Resident resident)
    {
        JoinBeside(player, levelDefId, null, resident.Uuid);
        if (player.Room is { } room)
            BringGuest(room, resident);
    }

    /// <summary>Brings a resident of another level into a room, unless they are there already.</summary>
    private static void BringGuest(Room room, Resident resident)
    {
        if (room.Residents.Exists(known => known.Uuid == resident.Uuid) || room.Residents is not [var host, ..])
            return;
        var guest = resident.On(host.Path);
        room.Residents.Add(guest);
        room.Tell(XtCmd.WorldObjectInfo, guest.Describe());
    }

    /// <summary>
    /// Players who come back after a lost connection still see the resident who has led them here, also if another program runs the server now.
    /// </summary>
    /// <param name="home">The level in which the resident lives.</param>
    internal void BringBack(Room room, string home, string resident)
    {
        if (facts.Level(home) is { } level
            && ResidentsOf(home, level).FirstOrDefault(known => known.Uuid == resident && known.Destination == room.LevelDefId) is { } leader)
            BringGuest(room, leader);
    }

    private IEnumerable<Resident> ResidentsOf(string levelDefId, LevelFacts level)
    {
        foreach (var resident in level.Residents.Where(static resident => resident.Round.Count > 1))
        {
            yield return new Resident(Resident.NumberOf(levelDefId, resident.Number), resident.Name, facts.Look(resident.Look), resident.Round)
            {
                HostedQuest = resident.Party, Destination = resident.Destination,
            };
        }
    }

    internal void JoinMinigame(Player player, string levelDefId) => Join(player, levelDefId, RoomType.MINIGAME);

    internal void JoinHome(Player player, string owner) => Join(player, HomeLevel, RoomType.SANCTUARY, owner: owner);

    internal bool IsGame(Room room) => facts.Minigames.Contains(room.LevelDefId);

    /// <summary>Whether it is a land to explore, and not a game or a home.</summary>
    internal bool IsLand(Room room) => room.HomeOwner is null && !IsGame(room);

    /// <summary>Whether a player is in the middle of a game, or decorates. Others must not open a window over it, or take the player away.</summary>
    internal bool IsBusy(Player player) =>
        player.Busy is not (NotificationStatus.None or NotificationStatus.Watching_Video) || player.Room is { } room && IsGame(room);

    /// <summary>The home of a player; null if nobody is there.</summary>
    internal Room? FindHome(string owner) => _rooms.Find(room => room.HomeOwner == owner);

    /// <summary>Moves all players of a home to a new room, so that their clients build it anew.</summary>
    internal void Renew(Room home)
    {
        var players = home.Players.ToArray();
        _rooms.Remove(home);
        foreach (var player in players)
            JoinHome(player, home.HomeOwner!);
        // They are still in the same place, and go on with their talk.
        FindHome(home.HomeOwner!)?.Messages.AddRange(home.Messages);
    }

    private void Join(Player player, string levelDefId, RoomType type, Room? wanted = null, string beside = "", string? owner = null)
    {
        if (levelDefId == TutorialLevel || facts.Level(levelDefId) is not { } level || !IsOpen(levelDefId))
        {
            player.Send(XtCmd.RoomJoin, new RoomJoinMessage("unknown"));
            return;
        }
        if (levelDefId == HomeLevel)
            (type, owner) = (RoomType.SANCTUARY, wanted?.HomeOwner ?? owner ?? player.Uuid);
        // Players who go from one game to another still leave it to the world. Otherwise they would go back and forth between the two.
        if (player.Room is { HomeOwner: null } last && last.LevelDefId != levelDefId && !IsGame(last))
            player.PreviousLevel = last.LevelDefId;
        Leave(player);
        // Whoever comes back from a game or a lost connection finds the same people, also if the level has several rooms.
        var before = moves.LastStandOf(player.Uuid)?.Room;
        // If the player was alone in the wanted room, it has just closed. There is only one room for each home: the owner and all guests meet there.
        var room = _rooms.Find(open => open == wanted)
            ?? _rooms.Where(open => open.LevelDefId == levelDefId && open.HomeOwner == owner && (!open.IsFull || owner is not null))
                .OrderByDescending(open => open == before).FirstOrDefault();
        if (room is null && !turns.Attempt(() => room = Open(levelDefId, level, owner), () => $"Opening level {levelDefId}"))
        {
            // The loading screen waits for an answer. With this one, the game looks for another level.
            player.Send(XtCmd.RoomJoin, new RoomJoinMessage("failed"));
            return;
        }
        room!.Add(player);
        player.Room = room;
        player.Send(XtCmd.RoomJoin,
            new RoomJoinMessage(levelDefId, type, room.Number, Conversations.IdOf(room), beside) { SanctuaryJoinOwnerUUID = owner ?? "" });
        turns.Tell(Joined, hear => hear(player));
    }

    private Room Open(string levelDefId, LevelFacts level, string? owner)
    {
        var room = new Room(++_lastNumber, levelDefId, level) { HomeOwner = owner };
        if (_closed.Remove(levelDefId, out var last))
        {
            (room.Things, room.Script) = (last.Room.Things, last.Room.Script);
            room.Script?.ForgetQuest();
            foreach (var thing in room.Things)
                thing.Rest((float)time.GetElapsedTime(last.Time).TotalSeconds);
        }
        room.Residents.AddRange(ResidentsOf(levelDefId, level));
        // A player who has only lost the connection still sees the residents who have come along with them.
        if (last.Room is not null && time.GetElapsedTime(last.Time) < Players.LongestAbsence)
            room.Residents.AddRange(last.Room.Residents.Where(guest => !room.Residents.Exists(known => known.Uuid == guest.Uuid)));
        _rooms.Add(room);
        return room;
    }

    internal void Leave(Player player)
    {
        if (player.Room is not { } room)
            return;
        room.Remove(player);
        if (player.IsReady)
        {
            if (!IsGame(room))
                moves.Remember(player, room);
            room.Tell(XtCmd.WorldObjectDelete, new WorldObjectDeleteMessage(player.ObjectId));
        }
        (player.IsReady, player.IsBack, player.Room, player.Interaction, player.Updraft, player.Quest) = (false, false, null, null, null, "");
        player.MissesNewDay = false;
        player.Busy = NotificationStatus.None;
        turns.Tell(Left, hear => hear(room));
        if (room.Players.Count > 0)
            return;
        _rooms.Remove(room);
        if (room.HomeOwner is not null)
            return;
        _closed[room.LevelDefId] = (room, time.GetTimestamp());
    }

    /// <summary>The client has loaded the level. Only now can it show what is there. It never hears of its own creature.</summary>
    [Command(XtCmd.WorldReady, Weight = WeightOfJoining)]
    public void Enter(Player player, WorldReadyRequest request)
    {
        if (player.Room is not { } room)
            return;
        // A friend who plays a small game isn't there, but has begun it here.
        var place = moves.LastStandOf(request.JumpToUserId) is { } friend && friend.IsIn(room) ? friend.Place
            : ArrivalOf(room, player, request.UniqueMapId, request.JumpToUserId);
        bool isGame = IsGame(room);
        if (isGame)
            moves.PlaceAt(player, place);
        else
            moves.Arrive(player, room, place);
        player.Send(XtCmd.WorldObjectInfoAvatarLocal, new WorldObjectInfoAvatarLocalMessage(player.Place.Position, player.Place.Rotation));
        if (isGame)
        {
            // The game goes on after a lost connection. There are no creatures in it.
            turns.Tell(Entered, hear => hear(player, room));
            return;
        }
        foreach (var resident in room.Residents)
            player.Send(XtCmd.WorldObjectInfo, resident.Describe());
        foreach (var other in room.Players)
        {
            if (other.IsReady && other != player)
                player.Send(XtCmd.WorldObjectInfo, other.Describe());
        }
        foreach (var thing in room.Things)
            Describe(player, thing);
        turns.Tell(Entered, hear => hear(player, room));
        if (player.IsReady)
            return;
        (player.IsReady, player.SecondsInRoom) = (true, 0);
        room.Tell(XtCmd.WorldObjectInfo, player.DescribeArrival(), except: player);
    }

    private void Describe(Player player, Thing thing) => player.Send(XtCmd.WorldObjectInfo,
        thing.IsForEachPlayer ? thing.Describe(finds.SecondsLeft(player.Uuid, thing.Id)) : thing.Describe(player.Uuid));

    /// <summary>
    /// After midnight, tells everybody in the lands that they can do and find again what is there once a day. The client then replaces whoever
    /// gives the day's quests, so players in a talk hear it afterwards.
    /// </summary>
    internal void LookForNewDay()
    {
        var today = time.GetUtcNow().UtcDateTime.Date;
        _newDaySince = (_day ??= today) == today ? null : _newDaySince ?? time.GetTimestamp();
        bool isNew = _newDaySince is { } since && time.GetElapsedTime(since) >= _clientDelay;
        if (isNew)
            (_day, _newDaySince) = (today, null);
        foreach (var room in _rooms)
        {
            foreach (var player in room.Players)
            {
                player.MissesNewDay |= isNew && player.IsReady;
                if (!player.MissesNewDay || player.IsInStory)
                    continue;
                player.MissesNewDay = false;
                foreach (var thing in room.Things.Where(static thing => thing.IsForEachPlayer))
                    Describe(player, thing);
                turns.Tell(DayBegan, hear => hear(player, room));
            }
        }
    }

    /// <summary>The place of a player or resident, a place of the map, or one where players arrive by default.</summary>
    internal static Spot ArrivalOf(Room room, Player player, string mapId, string userUuid)
    {
        foreach (var other in room.Players)
        {
            if (other.IsReady && other.Uuid == userUuid)
                return other.Place;
        }
        if (room.Residents.Find(resident => resident.Uuid == userUuid) is { } host)
            return host.Place;
        var spawns = room.Level.Spawns;
        // Clients choose one of these places without knowing who stands there.
        if (room.Level.Places.TryGetValue(mapId, out var place) && (!spawns.Contains(place) || room.IsFree(place, player)))
            return place;
        if (spawns.Count > 0)
            return spawns[Math.Max(0, spawns.FindIndex(spawn => room.IsFree(spawn, player)))];
        // Without a place of arrival, players arrive where a resident walks.
        return room.Level.Residents is [{ Round: [var ground, ..] }, ..] ? Spot.Origin with { Position = ground } : Spot.Origin;
    }
}
