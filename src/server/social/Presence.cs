using Server;

namespace Tamsel.Server;

/// <summary>Tells players who is online, and brings them to each other.</summary>
[ServerPart]
internal sealed class Presence
{
    private readonly Players _players;
    private readonly People _people;
    private readonly Relations _relations;
    private readonly Rooms _rooms;
    private readonly UserVars _userVars;
    private readonly HomeVisits _homes;
    private readonly Moves _moves;

    /// <summary>The last status of each player that their followers have heard of.</summary>
    private readonly Dictionary<string, OnlineStatus> _toldStatuses = [];

    public Presence(Players players, People people, Relations relations, Rooms rooms, UserVars userVars, HomeVisits homes,
        Moves moves)
    {
        (_players, _people, _relations, _rooms, _userVars, _homes, _moves) =
            (players, people, relations, rooms, userVars, homes, moves);
        players.Came += player =>
        {
            TellFollowers(player);
            SendFollowed(player);
        };
        players.Left += TellFollowers;
        rooms.Joined += TellFollowers;
        relations.BlockChanged += (player, other) =>
        {
            if (relations.IsFollowing(other, player))
                Tell(other, player, StatusFor(other, player));
        };
    }

    private OnlineStatus StatusOf(string uuid) => _people.IsResident(uuid) ? OnlineStatus.Logged_In_To_Room
        : _players.Find(uuid) is not { } player ? OnlineStatus.Offline
        : player.Room is null ? OnlineStatus.Logging_In
        : OnlineStatus.Logged_In_To_Room;

    /// <summary>What somebody may know of another one. For those whom they have blocked, players are never there.</summary>
    private OnlineStatus StatusFor(string asker, string uuid) => _relations.HasBlocked(uuid, asker) ? OnlineStatus.Offline : StatusOf(uuid);

    private void Tell(string follower, string followed, OnlineStatus status) => _players.Find(follower)?.Send(
        XtCmd.RelationshipFollowOnlineStatusUpdate, new RelationshipFollowOnlineStatusUpdateResponse(followed, status));

    private void TellFollowers(Player player)
    {
        var status = StatusOf(player.Uuid);
        if (_toldStatuses.GetValueOrDefault(player.Uuid, OnlineStatus.Offline) == status)
            return;
        if (status == OnlineStatus.Offline)
            _toldStatuses.Remove(player.Uuid);
        else
            _toldStatuses[player.Uuid] = status;
        foreach (string follower in _relations.FollowersOf(player.Uuid))
            Tell(follower, player.Uuid, status);
    }

    private void SendFollowed(Player player)
    {
        var list = new RelationshipFollowingListResponse();
        foreach (string uuid in _relations.FollowedBy(player.Uuid))
            list.Add(uuid, StatusFor(player.Uuid, uuid));
        player.Send(XtCmd.RelationshipFollowingList, list);
    }

    [Command(XtCmd.RelationshipOnlineStatus)]
    public void TellStatus(Player player, PlayerRequest request) =>
        player.Send(XtCmd.RelationshipOnlineStatus, new OnlineStatusResponse(request.Player, StatusFor(player.Uuid, request.Player),
            MayGoTo(player.Uuid, request.Player) ? _people.LevelOf(request.Player) : null));

    [Command(XtCmd.RelationshipFollowingFindPlayerUUID)]
    public void FindByName(Player player, PlayerRequest request) => player.Send(XtCmd.RelationshipFollowingFindPlayerUUID,
        new RelationshipFollowingFindPlayerUUIDResponse(_people.FindByName(XtText.FromField(request.Player))));

    /// <summary>
    /// Brings a player to another one. In the same room, the client goes there by itself. Otherwise the player joins the other's room in
    /// this turn, before the other can leave it.
    /// </summary>
    [Command(XtCmd.RelationshipFollowerJumpToRoom, Weight = Rooms.WeightOfJoining)]
    public void GoTo(Player player, PlayerRequest request)
    {
        string uuid = request.Player;
        var (level, room, owner) = PlaceOf(uuid);
        if (uuid == player.Uuid || level is null || !MayGoTo(player.Uuid, uuid)
            || owner is not null && !_homes.MayEnter(player.Uuid, owner))
            player.Send(XtCmd.RelationshipFollowerJumpToRoom, new RelationshipFollowerJumpToRoomResponse(false));
        else if (player.Room is { } own && (_players.Find(uuid)?.Room == own || own.Residents.Exists(resident => resident.Uuid == uuid)))
            player.Send(XtCmd.RelationshipFollowerJumpToRoom, new RelationshipFollowerJumpToRoomResponse(true));
        else if (room?.IsFull == true)
            player.Send(XtCmd.RoomJoin, new RoomJoinMessage(RoomJoinError.RoomFull));
        else
        {
            player.Send(XtCmd.RelationshipFollowerJumpToRoom, new RelationshipFollowerJumpToRoomResponse(true, room?.Number ?? -1));
            _rooms.JoinBeside(player, level, room, uuid, owner);
        }
    }

    /// <summary>
    /// Where others meet a player or resident. Players who are in a small game have no place there: others come to where they have begun it.
    /// </summary>
    /// <returns>The level, the room if it must be a certain one, and the owner if it is a home.</returns>
    private (string? Level, Room? Room, string? Owner) PlaceOf(string uuid)
    {
        var room = _players.Find(uuid)?.Room;
        if (room is null || !_rooms.IsGame(room))
            return (_people.LevelOf(uuid), room, room?.HomeOwner);
        var last = _moves.LastStandOf(uuid)?.Room;
        return (last?.LevelDefId ?? _players.Find(uuid)!.PreviousLevel, _rooms.All.Contains(last) ? last : null, last?.HomeOwner);
    }

    private bool MayGoTo(string uuid, string other) =>
        !_relations.HasBlocked(other, uuid) && (Audience)_userVars.Get(other, UserVars.GoToPrivacy) switch
        {
            Audience.Everyone => true,
            Audience.FollowsOnly => _relations.IsFollowing(other, uuid),
            _ => false,
        };
}
