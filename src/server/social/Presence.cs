using Server;

namespace Tamsel.Server;

/// <summary>Tells players who is there, and leads them to each other.</summary>
[ServerPart]
internal sealed class Presence
{
    private readonly Players _players;
    private readonly People _people;
    private readonly Relations _relations;
    private readonly Rooms _rooms;

    /// <summary>What followers were last told of a player.</summary>
    private readonly Dictionary<string, OnlineStatus> _told = [];

    public Presence(Players players, People people, Relations relations, Rooms rooms)
    {
        (_players, _people, _relations, _rooms) = (players, people, relations, rooms);
        players.Came += player =>
        {
            TellFollowers(player);
            SendFollowed(player);
        };
        players.Left += TellFollowers;
        rooms.Joined += TellFollowers;
    }

    private OnlineStatus StatusOf(string uuid) => _people.IsResident(uuid) ? OnlineStatus.Logged_In_To_Room
        : _players.Find(uuid) is not { } player ? OnlineStatus.Offline
        : player.Room is null ? OnlineStatus.Logging_In
        : OnlineStatus.Logged_In_To_Room;

    private void TellFollowers(Player player)
    {
        var status = StatusOf(player.Uuid);
        if (_told.GetValueOrDefault(player.Uuid, OnlineStatus.Offline) == status)
            return;
        if (status == OnlineStatus.Offline)
            _told.Remove(player.Uuid);
        else
            _told[player.Uuid] = status;
        foreach (string follower in _relations.FollowersOf(player.Uuid))
            _players.Find(follower)?.Send(XtCmd.RelationshipFollowOnlineStatusUpdate, new RelationshipFollowOnlineStatusUpdateResponse(player.Uuid, status));
    }

    private void SendFollowed(Player player)
    {
        var list = new RelationshipFollowingListResponse();
        foreach (string uuid in _relations.FollowedBy(player.Uuid))
            list.Add(uuid, StatusOf(uuid));
        player.Send(XtCmd.RelationshipFollowingList, list);
    }

    // --- Questions ----------------------------------------------------------------------------------------------

    [Command(XtCmd.RelationshipOnlineStatus)]
    public void TellStatus(Player player, PlayerRequest request) =>
        player.Send(XtCmd.RelationshipOnlineStatus, new OnlineStatusResponse(request.Player, StatusOf(request.Player)));

    [Command(XtCmd.RelationshipFollowingFindPlayerUUID)]
    public void FindByName(Player player, PlayerRequest request) => player.Send(XtCmd.RelationshipFollowingFindPlayerUUID,
        new RelationshipFollowingFindPlayerUUIDResponse(_people.FindByName(XtText.FromField(request.Player))));

    /// <summary>In the same room the client goes there by itself. To another one it is led in the same turn, so that it never arrives in the old one.</summary>
    [Command(XtCmd.RelationshipFollowerJumpToRoom)]
    public void GoTo(Player player, PlayerRequest request)
    {
        string uuid = request.Player;
        var room = _players.Find(uuid)?.Room;
        if (uuid == player.Uuid || _people.LevelOf(uuid) is not { } level || room is { Players.Count: >= Room.MostPlayers } && room != player.Room || _relations.HasBlocked(uuid, player.Uuid))
        {
            player.Send(XtCmd.RelationshipFollowerJumpToRoom, new RelationshipFollowerJumpToRoomResponse(false));
            return;
        }
        bool isHere = player.Room is { } own && (room == own || own.Residents.Exists(resident => resident.Uuid == uuid));
        player.Send(XtCmd.RelationshipFollowerJumpToRoom, new RelationshipFollowerJumpToRoomResponse(true, isHere ? -1 : room?.Number ?? -1));
        if (!isHere)
            _rooms.JoinBeside(player, level, room, uuid);
    }

    // --- Messages between clients -------------------------------------------------------------------------------

    [Command(XtCmd.DirectGenericMessage)]
    public void PassOn(Player player, DirectGenericMessageRequest request)
    {
        if (request.Message.Length > DirectGenericMessageRequest.LongestText)
            throw new FormatException("A message to another client that is too long.");
        if (_players.Find(request.ToUUID) is { } other && !_relations.HasBlocked(request.ToUUID, player.Uuid))
            other.Send(XtCmd.DirectGenericMessage, new ReceivedDirectGenericMessageMessage(player.Uuid, request.Message));
    }
}
