using Server;

namespace Tamsel.Server;

/// <summary>Asks single players to join a party. Residents stay where they live, but those who lead a party invite the player instead.</summary>
[ServerPart]
internal sealed class PartyInvitations
{
    /// <summary>An invitation opens a window for another player.</summary>
    internal const double WeightOfAsking = 10;

    /// <summary>If a leader asks again after this time, the player is told once more. The answer counts as long as the question is open.</summary>
    private static readonly TimeSpan _timeUntilRepeat = TimeSpan.FromMinutes(2);

    /// <summary>When somebody was invited, by the ids of the leader and the invited player.</summary>
    private readonly Dictionary<(string Leader, string Invited), long> _open = [];

    private readonly Players _players;
    private readonly Rooms _rooms;
    private readonly Relations _relations;
    private readonly OpenQuestions _questions;
    private readonly TimeProvider _time;

    public PartyInvitations(Players players, Rooms rooms, Relations relations, OpenQuestions questions, TimeProvider time)
    {
        (_players, _rooms, _relations, _questions, _time) = (players, rooms, relations, questions, time);
        // The question is gone if the player has started the game again. After a lost connection it is still open, also on another server.
        players.Came += player =>
        {
            if (!player.IsReturning)
                Forget(known => known.Key.Invited == player.Uuid);
            foreach (var (leader, state) in questions.Of(player))
            {
                if (state is null)
                    _open.TryAdd((leader, player.Uuid), time.GetTimestamp());
            }
        };
    }

    /// <summary>
    /// Asks a player once more who has lost the connection: the questions of the last moments may not have arrived. Clients ignore those that they
    /// still show.
    /// </summary>
    /// <param name="counts">Whether the invitation of a leader can still be accepted.</param>
    public void Repeat(Player invited, Predicate<string> counts)
    {
        foreach (var (leader, uuid) in _open.Keys)
        {
            if (uuid == invited.Uuid && counts(leader) && !_relations.HasBlocked(uuid, leader))
                invited.Send(XtCmd.GroupTeamInvite, new PartyInvitationMessage(leader, uuid));
        }
    }

    private void Forget(Func<KeyValuePair<(string Leader, string Invited), long>, bool> isOver)
    {
        foreach (var ((leader, invited), _) in _open.Where(isOver).ToArray())
            Take(leader, invited);
    }

    public void Ask(Player leader, string uuid)
    {
        if (leader.Room?.Residents.Find(resident => resident.Uuid == uuid) is { HostedQuest: not null })
        {
            _open[(uuid, leader.Uuid)] = _time.GetTimestamp();
            _questions.Keep(leader, uuid, state: null);
            leader.Send(XtCmd.GroupTeamInvite, new PartyInvitationMessage(uuid, leader.Uuid));
            return;
        }
        if (_players.Find(uuid) is not { Room: not null } invited || invited == leader || _rooms.IsBusy(invited)
            || _relations.HasBlocked(uuid, leader.Uuid) || _relations.HasBlocked(leader.Uuid, uuid))
        {
            Refuse(leader, uuid);
            return;
        }
        var invitation = new PartyInvitationMessage(leader.Uuid, uuid);
        leader.Send(XtCmd.GroupTeamInvite, invitation);
        // The question is still open if the leader asks again.
        if (_open.TryGetValue((leader.Uuid, uuid), out long start) && _time.GetElapsedTime(start) < _timeUntilRepeat)
            return;
        _open[(leader.Uuid, uuid)] = _time.GetTimestamp();
        _questions.Keep(invited, leader.Uuid, state: null);
        invited.Send(XtCmd.GroupTeamInvite, invitation);
    }

    /// <summary>Ends an invitation.</summary>
    /// <returns>False if there was none.</returns>
    public bool Take(string leader, string invited)
    {
        if (!_open.Remove((leader, invited)))
            return false;
        _questions.Forget(invited, leader);
        return true;
    }

    [Command(XtCmd.GroupTeamInviteReject)]
    public void Decline(Player player, PlayerRequest request)
    {
        if (Take(request.Player, player.Uuid) && _players.Find(request.Player) is { } leader)
            Refuse(leader, player.Uuid);
    }

    /// <summary>Tells a leader that somebody doesn't come. Nobody learns why.</summary>
    internal static void Refuse(Player leader, string uuid) => leader.Send(XtCmd.GroupTeamInviteReject, new PlayerRequest(uuid));
}
