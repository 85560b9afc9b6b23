using Microsoft.Extensions.Logging;
using Server;
using OverheadBubble = WorldObjectBroadcastSubCmd.OverheadBubble;

namespace Tamsel.Server;

/// <summary>
/// Keeps parties: players who do a quest together, and whom their leader brings along. Some residents lead parties, too. They leave for
/// another level soon after somebody has joined.
/// </summary>
[ServerPart]
internal sealed class Parties : IDisposable
{
    private const string NoQuest = "-1";

    private static readonly TimeSpan _step = TimeSpan.FromSeconds(1), _timeBeforeDeparture = TimeSpan.FromSeconds(8);

    /// <summary>The answers that players have given without a connection arrive within this time after their return, in seconds.</summary>
    private const float LateAnswers = 2;

    private readonly WorldFacts _facts;
    private readonly Rooms _rooms;
    private readonly Lobbies _lobbies;
    private readonly Relations _relations;
    private readonly PlayerQuests _quests;
    private readonly Conversations _conversations;
    private readonly Trades _trades;
    private readonly TimeProvider _time;
    private readonly Ticker _ticker;
    private readonly PartyInvitations _invitations;
    private readonly StoredParties _stored;
    private readonly People _people;
    private readonly long _start;

    /// <summary>Players who have come back after a lost connection, and may have missed an invitation meanwhile.</summary>
    private readonly HashSet<Player> _returned = [];

    /// <summary>Null until the parties of the last server are loaded.</summary>
    private List<Party>? _all;

    /// <summary>Members who have lost their connection, and when. Their places are kept until they are back or the time is over.</summary>
    private readonly Dictionary<Player, long> _missing = [];

    public Parties(Turns turns, WorldFacts facts, Rooms rooms, Lobbies lobbies, Relations relations, PlayerQuests quests, Players players,
        Conversations conversations, Trades trades, PartyInvitations invitations, StoredParties stored, People people, TimeProvider time,
        ILogger<Parties> log)
    {
        (_facts, _rooms, _lobbies, _relations, _quests, _conversations, _trades, _invitations, _stored, _people, _time) =
            (facts, rooms, lobbies, relations, quests, conversations, trades, invitations, stored, people, time);
        _start = time.GetTimestamp();
        players.Left += player =>
        {
            _returned.Remove(player);
            if (Find(player) is not null)
                _missing[player] = time.GetTimestamp();
        };
        players.Came += Return;
        rooms.Joined += player =>
        {
            if (player.IsReturning)
                _returned.Add(player);
            if (player is { IsReturning: true, Room: { } room } && Find(player) is { Departure: null } party && people.IsResident(party.Leader))
                rooms.BringBack(room, people.LevelOf(party.Leader)!, party.Leader);
        };
        rooms.Entered += (player, room) =>
        {
            if (!rooms.IsGame(room) && Find(player) is { } party)
                EndJourney(party);
        };
        // Players whom their party's leader blocks have to leave, as guests at home do.
        relations.BlockChanged += (player, other) =>
        {
            if (relations.HasBlocked(player, other) && All.Find(known => known.Leader == player) is { } party
                && party.Players.Find(member => member.Uuid == other) is { } blocked)
                Leave(blocked, new ServerMessage());
        };
        _ticker = new Ticker(turns, time, log, _step, () =>
        {
            turns.ForEach(_missing.Where(known => time.GetElapsedTime(known.Value) > Players.LongestAbsence).Select(static known => known.Key),
                Leave, static player => $"Taking {player.Name} out of a party");
            if (time.GetElapsedTime(_start) > Players.LongestAbsence)
                turns.ForEach(All, party => GiveUp(party, [.. party.Awaited.Select(static known => known.Uuid)]), Describe);
            turns.ForEach(All, Depart, Describe);
            turns.ForEach(_returned.Where(player => player is { IsReady: true, SecondsInRoom: > LateAnswers } && !rooms.IsBusy(player)), player =>
            {
                _returned.Remove(player);
                invitations.Repeat(player, leader => FindOpen(player, leader, isInvited: true) is not null);
            }, static player => $"Inviting {player.Name} again");
        });
    }

    private static string Describe(Party party) => $"The party of {party.Leader}";

    private List<Party> All => _all ??= _stored.Load(_start);

    /// <summary>Gives members their places back if their game has gone on meanwhile. Whoever has started it again begins without a party.</summary>
    private void Return(Player player)
    {
        if (All.Find(known => known.Awaited.Exists(other => other.Uuid == player.Uuid)) is { } former)
        {
            if (!former.Awaited.Remove((player.Uuid, player.FormerSessionId)))
            {
                GiveUp(former, [player.Uuid]);
                return;
            }
            former.Players.Add(player);
            Welcome(player, former);
            return;
        }
        if (_missing.Keys.FirstOrDefault(known => known.Uuid == player.Uuid) is not { } before)
            return;
        if (before.SessionId != player.FormerSessionId || Find(before) is not { } party)
        {
            Leave(before);
            return;
        }
        _missing.Remove(before);
        party.Players[party.Players.IndexOf(before)] = player;
        Welcome(player, party);
    }

    private void Welcome(Player player, Party party)
    {
        _stored.Save(party);
        // The members may have changed.
        player.Send(XtCmd.GroupTeamJoin, new ReceivedGroupTeamJoinMessage(party.Members));
        ShowInvitation(party);
        PassOnIfLeft(party);
    }

    /// <summary>Some players who were in the party on the last server haven't come back.</summary>
    private void GiveUp(Party party, string[] gone)
    {
        if (gone.Length == 0)
            return;
        party.Awaited.RemoveAll(known => gone.Contains(known.Uuid));
        foreach (string uuid in gone)
        {
            _stored.Forget(uuid);
            foreach (var member in party.Players)
                member.Send(XtCmd.GroupTeamUserLeft, new ReceivedGroupTeamLeftMessage(uuid));
        }
        if (party.Players.Count + party.Awaited.Count == 0)
            All.Remove(party);
        PassOnIfLeft(party);
        ShowInvitation(party);
        EndJourney(party);
    }

    public void Dispose() => _ticker.Dispose();

    private Party? Find(Player player) => All.Find(party => party.Players.Contains(player));

    [Command(XtCmd.GroupTeamCreate)]
    public void Create(Player player, PartyQuestRequest request)
    {
        bool isPossible = request.QuestDefId == NoQuest || _facts.Quests.ContainsKey(request.QuestDefId);
        if (isPossible)
        {
            Leave(player);
            var party = new Party(player.Uuid, request.QuestDefId) { Players = { player } };
            All.Add(party);
            _stored.Save(party);
        }
        player.Send(XtCmd.GroupTeamCreate, new ReceivedGroupTeamCreateMessage(isPossible));
    }

    [Command(XtCmd.GroupTeamAnnounce)]
    public void Announce(Player player, PartyAnnounceRequest request)
    {
        if (request.Type != LobbyType.QuestRoom || Find(player) is not { } party || party.LeadingPlayer != player)
            return;
        party.IsOpen = true;
        _stored.Save(party);
        ShowInvitation(party);
    }

    /// <summary>Shows the invitation over the leader's creature, or hides it if nobody can join any more.</summary>
    private static void ShowInvitation(Party party)
    {
        if (party.LeadingPlayer is not { } leader)
            return;
        bool isShown = party is { IsOpen: true, IsFull: false };
        leader.HostedQuest = isShown ? party.Quest : null;
        leader.Room?.Tell(XtCmd.WorldObjectBroadcast, Invite(leader.ObjectId, leader.HostedQuest), except: leader);
    }

    private static WorldObjectBroadcastMessage Invite(string leader, string? quest) =>
        new(quest is null ? OverheadBubble.GroupTeamJoinCancel : OverheadBubble.GroupTeamJoin, leader, quest);

    /// <summary>The leader asks a single player, who may be anywhere.</summary>
    [Command(XtCmd.GroupTeamInvite, Weight = PartyInvitations.WeightOfAsking)]
    public void Invite(Player player, PlayerRequest request)
    {
        if (Find(player) is { IsFull: false } party && party.LeadingPlayer == player && !party.Members.Contains(request.Player))
            _invitations.Ask(player, request.Player);
        else
            PartyInvitations.Refuse(player, request.Player);
    }

    [Command(XtCmd.GroupTeamInviteAccept)]
    public void AcceptInvitation(Player player, PlayerRequest request)
    {
        bool isInvited = _invitations.Take(request.Player, player.Uuid);
        // Both may have invited each other, and the other one's yes came first.
        if (Find(player)?.Players.Exists(member => member.Uuid == request.Player) == true)
            return;
        Join(player, isInvited ? FindOpen(player, request.Player, isInvited: true) : null);
    }

    [Command(XtCmd.GroupTeamJoin)]
    public void Join(Player player, PlayerRequest request) => Join(player, FindOpen(player, request.Player));

    private void Join(Player player, Party? party)
    {
        if (party is null)
        {
            player.Send(XtCmd.GroupTeamJoin, new ReceivedGroupTeamJoinMessage());
            return;
        }
        Leave(player);
        foreach (var member in party.Players)
        {
            // They are together now, so answers to open invitations between them no longer matter.
            _invitations.Take(player.Uuid, member.Uuid);
            _invitations.Take(member.Uuid, player.Uuid);
            member.Send(XtCmd.GroupTeamUserJoined, new ReceivedGroupTeamUserJoinedMessage(player.Uuid));
        }
        if (!All.Contains(party))
            All.Add(party);
        party.Players.Add(player);
        _stored.Save(party);
        player.Send(XtCmd.GroupTeamJoin, new ReceivedGroupTeamJoinMessage(party.Members));
        ShowInvitation(party);
        if (party.LeadingPlayer is null)
            _conversations.Prompt(player, party.Leader, "Leaving with the party");
    }

    /// <param name="isInvited">Whether the player can also join a party that isn't open for everybody.</param>
    private Party? FindOpen(Player player, string leader, bool isInvited = false)
    {
        // A resident's party waits in the room. It is a new one if the last has left.
        if (player.Room?.Residents.Find(resident => resident.Uuid == leader) is { HostedQuest: { } quest })
        {
            return All.Find(party => party.Leader == leader && party.Departure is not null && !party.IsFull
                && party.Players.Exists(member => member.Room == player.Room)) ?? new Party(leader, quest) { Departure = _time.GetTimestamp() };
        }
        return All.Find(party => party.Leader == leader && (party.IsOpen || isInvited) && !party.IsFull && !party.Players.Contains(player)
            && !_relations.HasBlocked(leader, player.Uuid));
    }

    [Command(XtCmd.GroupTeamLeave)]
    public void Leave(Player player, ServerMessage request)
    {
        Leave(player);
        player.Send(XtCmd.GroupTeamLeave, new ReceivedGroupTeamLeaveMessage(true));
        // The player can join another party now.
        foreach (var leader in player.Room?.Players ?? [])
        {
            if (leader.HostedQuest is { } quest && leader != player)
                player.Send(XtCmd.WorldObjectBroadcast, Invite(leader.ObjectId, quest));
        }
        foreach (var leader in player.Room?.Residents ?? [])
        {
            if (leader.HostedQuest is { } quest)
                player.Send(XtCmd.WorldObjectBroadcast, Invite(leader.ObjectId, quest));
        }
    }

    private void Leave(Player player)
    {
        _missing.Remove(player);
        if (Find(player) is not { } party)
            return;
        bool wasLeader = party.LeadingPlayer == player;
        party.Players.Remove(player);
        _stored.Forget(player.Uuid);
        foreach (var member in party.Players)
            member.Send(XtCmd.GroupTeamUserLeft, new ReceivedGroupTeamLeftMessage(player.Uuid));
        if (wasLeader && player.HostedQuest is not null)
        {
            player.HostedQuest = null;
            player.Room?.Tell(XtCmd.WorldObjectBroadcast, Invite(player.ObjectId, quest: null), except: player);
        }
        if (party.Players.Count + party.Awaited.Count == 0)
            All.Remove(party);
        else if (wasLeader)
            PassOnIfLeft(party);
        else
        {
            ShowInvitation(party);
            EndJourney(party);
        }
    }

    /// <summary>If the leader has left, the player who has been in the party for longest leads it now.</summary>
    private void PassOnIfLeft(Party party)
    {
        if (party.Players.Count > 0 && party.LeadingPlayer is null && !party.Awaited.Exists(known => known.Uuid == party.Leader)
            && !_people.IsResident(party.Leader))
            PassOn(party);
    }

    private void PassOn(Party party)
    {
        var leader = party.Players.Find(player => !_missing.ContainsKey(player)) ?? party.Players[0];
        party.Leader = leader.Uuid;
        // The new leader may have blocked some members before.
        foreach (var blocked in party.Players.FindAll(member => _relations.HasBlocked(leader.Uuid, member.Uuid)))
            Leave(blocked, new ServerMessage());
        _stored.Save(party);
        leader.Send(XtCmd.GroupTeamCreate, new ReceivedGroupTeamCreateMessage(true));
        if (party.Players.Count > 1)
        {
            foreach (var member in party.Players)
                member.Send(XtCmd.GroupTeamJoin, new ReceivedGroupTeamJoinMessage(party.Members));
        }
        ShowInvitation(party);
    }

    /// <summary>The leader starts the quest. If the leader has it, those who could have it get it, too. All come to the leader.</summary>
    [Command(XtCmd.GroupTeamQuest, Weight = Rooms.WeightOfJoining)]
    public void Start(Player player, PartyQuestRequest request)
    {
        if (Find(player) is not { } party || party.LeadingPlayer != player)
            return;
        bool isKnown = _quests.Knows(player, party.Quest);
        foreach (var member in party.Players.ToArray())
        {
            if (isKnown && _quests.MayBegin(member, party.Quest))
            {
                // The end of a story shows the results of the main quest, which must not change before.
                if (member != player && member.Busy != NotificationStatus.None)
                {
                    PartyInvitations.Refuse(player, member.Uuid);
                    continue;
                }
                _quests.Begin(member, party.Quest);
            }
            if (player.Room is not { } room || member.Room == room || _missing.ContainsKey(member))
                continue;
            // Whoever can't leave now can go to the leader later. Nobody is taken to a player whom they have blocked.
            if (!MayBeTaken(member) || !_lobbies.MayCome(member, room) || _relations.HasBlocked(member.Uuid, player.Uuid))
            {
                PartyInvitations.Refuse(player, member.Uuid);
                continue;
            }
            _lobbies.Bring(member, player, room);
            member.Send(XtCmd.GroupTeamQuest, new PlayerRequest(player.Uuid));
        }
    }

    /// <summary>
    /// Nobody is taken out of a game, a trade, a talk or a film, nor away from a land in which their quest would begin anew.
    /// </summary>
    private bool MayBeTaken(Player member) => !_rooms.IsBusy(member) && member.Busy == NotificationStatus.None && !_trades.IsTrading(member.Uuid)
        && !_quests.WouldLoseQuest(member);

    /// <summary>The party of a resident leaves for another level when its time has come.</summary>
    private void Depart(Party party)
    {
        if (party.Departure is not { } time || _time.GetElapsedTime(time) < _timeBeforeDeparture)
            return;
        // Somebody may be on the way back after a lost connection.
        if (party.Awaited.Count > 0 || party.Players.Exists(member => member.IsReturning || _missing.ContainsKey(member)))
            return;
        party.Departure = null;
        _stored.Save(party);
        // Those who have left the leader's level or begun something else meanwhile stay where they are.
        bool isAlone = true;
        foreach (var member in party.Players.ToArray())
        {
            if (!MayBeTaken(member)
                || member.Room?.Residents.Find(resident => resident.Uuid == party.Leader) is not { Destination: { } level } leader)
                continue;
            isAlone = false;
            _rooms.JoinWith(member, level, leader);
        }
        if (isAlone)
            EndJourney(party);
    }

    /// <summary>
    /// Ends the party of a resident when none of its players is with the resident any more. Otherwise, they could neither join another party nor
    /// invite anybody. Players who came to know each other there stay together.
    /// </summary>
    private void EndJourney(Party party)
    {
        // Whoever is in no room has lost the connection, and may come back to the resident.
        if (party is not { Departure: null, Awaited.Count: 0, Players.Count: > 0 } || !_people.IsResident(party.Leader)
            || party.Players.Exists(member =>
                member.Room?.Residents.Exists(other => other.Uuid == party.Leader && other.HostedQuest is null) != false))
            return;
        if (party.Players is [var single])
        {
            Leave(single, new ServerMessage());
            return;
        }
        foreach (var member in party.Players)
            member.Send(XtCmd.GroupTeamUserLeft, new ReceivedGroupTeamLeftMessage(party.Leader));
        // Everybody could join the resident's party, and the clients still show it as open.
        party.IsOpen = true;
        // Their quest was the journey with the resident, and that is over.
        party.Quest = NoQuest;
        PassOn(party);
    }
}
