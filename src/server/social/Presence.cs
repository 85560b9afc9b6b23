using System.Globalization;
using Server;

namespace Tamsel.Server;

/// <summary>Tells players who is there, and leads them to each other.</summary>
[ServerPart]
internal sealed class Presence
{
    private const int Offline = -1, LoggingIn = 0, InRoom = 1;
    private const int LongestText = 1000;

    private readonly Players _players;
    private readonly People _people;
    private readonly Relations _relations;
    private readonly Rooms _rooms;

    /// <summary>What followers were last told of a player.</summary>
    private readonly Dictionary<string, int> _told = [];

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

    private int StatusOf(string uuid) => _people.IsResident(uuid) ? InRoom
        : _players.Find(uuid) is not { } player ? Offline
        : player.Room is null ? LoggingIn
        : InRoom;

    private void TellFollowers(Player player)
    {
        int status = StatusOf(player.Uuid);
        if (_told.GetValueOrDefault(player.Uuid, Offline) == status)
            return;
        if (status == Offline)
            _told.Remove(player.Uuid);
        else
            _told[player.Uuid] = status;
        foreach (string follower in _relations.FollowersOf(player.Uuid))
            _players.Find(follower)?.Send(new XtWriter(XtCmd.RelationshipFollowOnlineStatusUpdate).WriteString(player.Uuid).WriteInt(status));
    }

    private void SendFollowed(Player player)
    {
        var list = new XtWriter(XtCmd.RelationshipFollowingList).WriteString("true");
        foreach (string uuid in _relations.FollowedBy(player.Uuid))
            list.WriteString(uuid).WriteInt(StatusOf(uuid));
        player.Send(list);
    }

    // --- Questions ----------------------------------------------------------------------------------------------

    [Command(XtCmd.RelationshipOnlineStatus)]
    public void TellStatus(Player player, XtReader fields)
    {
        string uuid = fields.ReadString();
        player.Send(new XtWriter(XtCmd.RelationshipOnlineStatus).WriteString(uuid).WriteInt(StatusOf(uuid)));
    }

    [Command(XtCmd.RelationshipFollowingFindPlayerUUID)]
    public void FindByName(Player player, XtReader fields)
    {
        string? found = _people.FindByName(XtText.FromField(fields.ReadString()));
        var answer = new XtWriter(XtCmd.RelationshipFollowingFindPlayerUUID).WriteBool(found is not null);
        player.Send(found is null ? answer : answer.WriteString(found));
    }

    /// <summary>In the same room the client goes there by itself. To another one it is led in the same turn, so that it never arrives in the old one.</summary>
    [Command(XtCmd.RelationshipFollowerJumpToRoom)]
    public void GoTo(Player player, XtReader fields)
    {
        string uuid = fields.ReadString();
        var answer = new XtWriter(XtCmd.RelationshipFollowerJumpToRoom);
        var room = _players.Find(uuid)?.Room;
        if (uuid == player.Uuid || _people.LevelOf(uuid) is not { } level || room is { Players.Count: >= Room.MostPlayers } && room != player.Room || _relations.HasBlocked(uuid, player.Uuid))
        {
            player.Send(answer.WriteInt(0));
            return;
        }
        bool isHere = player.Room is { } own && (room == own || own.Residents.Exists(resident => resident.Uuid == uuid));
        player.Send(answer.WriteInt(1).WriteString(isHere ? "" : room?.Number.ToString(CultureInfo.InvariantCulture) ?? ""));
        if (!isHere)
            _rooms.JoinBeside(player, level, room, uuid);
    }

    // --- Messages between clients -------------------------------------------------------------------------------

    [Command(XtCmd.DirectGenericMessage)]
    public void PassOn(Player player, XtReader fields)
    {
        string uuid = fields.ReadString(), text = fields.ReadString();
        if (text.Length > LongestText)
            throw new FormatException("A message to another client that is too long.");
        if (_players.Find(uuid) is { } other && !_relations.HasBlocked(uuid, player.Uuid))
            other.Send(new XtWriter(XtCmd.DirectGenericMessage).WriteString(player.Uuid).WriteString(text));
    }
}
