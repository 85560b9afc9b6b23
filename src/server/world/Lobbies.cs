using Server;

namespace Tamsel.Server;

/// <summary>Keeps groups of players who wait for the same game or quest, and brings them there together.</summary>
[ServerPart]
internal sealed class Lobbies
{
    /// <summary>Players who wait together. The first one is the host.</summary>
    private sealed record Lobby(LobbyType Type, string DefId, List<Player> Players);

    private readonly WorldFacts _facts;
    private readonly Rooms _rooms;
    private readonly Relations _relations;
    private readonly HomeVisits _homes;
    private readonly List<Lobby> _all = [];

    public Lobbies(WorldFacts facts, Rooms rooms, Relations relations, HomeVisits homes, Players players)
    {
        (_facts, _rooms, _relations, _homes) = (facts, rooms, relations, homes);
        players.Left += Leave;
    }

    [Command(XtCmd.LobbyCreate)]
    public void Create(Player player, LobbyCreateRequest request)
    {
        Leave(player);
        bool isPossible = Enum.TryParse(request.Type, out LobbyType type) && type switch
        {
            LobbyType.Minigame => _facts.Minigames.Contains(request.DefId),
            LobbyType.QuestRoom => true,
            _ => false,
        };
        if (isPossible)
            _all.Add(new Lobby(type, request.DefId, [player]));
        Answer(player, isPossible);
    }

    [Command(XtCmd.LobbyJoin)]
    public void Join(Player player, LobbyJoinRequest request)
    {
        Leave(player);
        var lobby = _all.Find(open => open.Players[0].Uuid == request.Host);
        bool mayJoin = lobby is { Players.Count: < Room.MaxPlayers } && !_relations.HasBlocked(request.Host, player.Uuid);
        if (mayJoin)
            lobby!.Players.Add(player);
        Answer(player, mayJoin);
    }

    private static void Answer(Player player, bool success) => player.Send(XtCmd.LobbyJoin, new ReceivedLobbyJoinMessage(success));

    [Command(XtCmd.LobbyLeave)]
    public void Leave(Player player, ServerMessage request) => Leave(player);

    /// <summary>Without its host, a lobby ends.</summary>
    private void Leave(Player player)
    {
        _all.RemoveAll(lobby => lobby.Players[0] == player);
        _all.Find(lobby => lobby.Players.Contains(player))?.Players.Remove(player);
    }

    /// <summary>Only the host can start. The lobby is over then.</summary>
    [Command(XtCmd.LobbyStart, Weight = Rooms.WeightOfJoining)]
    public void Start(Player player, ServerMessage request)
    {
        if (_all.Find(open => open.Players[0] == player) is not { } lobby)
            return;
        _all.Remove(lobby);
        foreach (var member in lobby.Players)
        {
            if (lobby.Type == LobbyType.Minigame)
            {
                member.Send(XtCmd.MinigameJoin, new MinigameJoinResponseMessage(""));
                _rooms.JoinMinigame(member, lobby.DefId);
            }
            else if (player.Room is { IsFull: false } room && member.Room != room)
                Bring(member, player, room);
        }
    }

    /// <summary>Whether a player could come into this room now. Small games take no guests.</summary>
    internal bool MayCome(Player player, Room room) =>
        !room.IsFull && !_rooms.IsGame(room) && (room.HomeOwner is not { } owner || _homes.MayEnter(player.Uuid, owner));

    /// <summary>Brings a player into a host's room, unless that is a home which they may not enter.</summary>
    internal void Bring(Player member, Player host, Room room)
    {
        if (room.HomeOwner is { } owner && !_homes.MayEnter(member.Uuid, owner))
            member.Send(XtCmd.RoomJoin, new RoomJoinMessage(RoomJoinError.DenBlocked));
        else
            _rooms.JoinBeside(member, room.LevelDefId, room, host.Uuid);
    }
}
