using Server;

namespace Tamsel.Server;

/// <summary>Asks single players to join a party. Residents stay where they live, but those who lead a party invite the player instead.</summary>
[ServerPart]
internal sealed class PartyInvitations(Players players, Relations relations, TimeProvider time)
{
    /// <summary>An invitation opens a window for another player.</summary>
    internal const double WeightOfAsking = 10;

    private static readonly TimeSpan _timeToAnswer = TimeSpan.FromMinutes(2);

    /// <summary>When somebody was invited, by the ids of the leader and the invited player.</summary>
    private readonly Dictionary<(string Leader, string Invited), long> _open = [];

    public void Ask(Player leader, string uuid)
    {
        foreach (var (old, _) in _open.Where(known => IsOver(known.Value)).ToArray())
            _open.Remove(old);
        if (leader.Room?.Residents.Find(resident => resident.Uuid == uuid) is { HostedQuest: not null })
        {
            _open[(uuid, leader.Uuid)] = time.GetTimestamp();
            leader.Send(XtCmd.GroupTeamInvite, new PartyInvitationMessage(uuid, leader.Uuid));
            return;
        }
        if (players.Find(uuid) is not { Room: not null, Busy: NotificationStatus.None } invited || invited == leader
            || relations.HasBlocked(uuid, leader.Uuid) || relations.HasBlocked(leader.Uuid, uuid))
        {
            Refuse(leader, uuid);
            return;
        }
        var invitation = new PartyInvitationMessage(leader.Uuid, uuid);
        leader.Send(XtCmd.GroupTeamInvite, invitation);
        // The question is still open if the leader asks again.
        if (_open.TryAdd((leader.Uuid, uuid), time.GetTimestamp()))
            invited.Send(XtCmd.GroupTeamInvite, invitation);
    }

    private bool IsOver(long start) => time.GetElapsedTime(start) > _timeToAnswer;

    /// <summary>Ends an invitation.</summary>
    /// <returns>False if there was none, or if the answer comes too late.</returns>
    public bool Take(string leader, string invited) => _open.Remove((leader, invited), out long start) && !IsOver(start);

    [Command(XtCmd.GroupTeamInviteReject)]
    public void Decline(Player player, PlayerRequest request)
    {
        if (Take(request.Player, player.Uuid) && players.Find(request.Player) is { } leader)
            Refuse(leader, player.Uuid);
    }

    /// <summary>Tells a leader that somebody doesn't come. Nobody learns why.</summary>
    internal static void Refuse(Player leader, string uuid) => leader.Send(XtCmd.GroupTeamInviteReject, new PlayerRequest(uuid));
}
