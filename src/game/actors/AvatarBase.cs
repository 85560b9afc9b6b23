/// <summary>Base of the creatures that belong to players.</summary>
public class AvatarBase : ActorBase
{
    /// <summary>
    /// The user id whose respawn messages this creature listens for. Null makes MUpdate try again
    /// once there is a User; a set id keeps it from adding a second listener.
    /// </summary>
    private string? _respawnUserId;

    public override string ActorName => User?.Name ?? base.ActorName;

    protected override void MStart()
    {
        base.MStart();
        ListenForRespawns();
    }

    protected override void MUpdate()
    {
        // Some creatures get their player after they have started.
        if (User is not null && _respawnUserId is null)
            ListenForRespawns();
        base.MUpdate();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // The player may already have another creature by now, and that reference must stay.
        if (User is { } user && ReferenceEquals(user.Avatar, this))
            user.Avatar = null;
    }

    private void ListenForRespawns()
    {
        _respawnUserId = User?.UUID;
        if (_respawnUserId is not null)
            this.Listen<WorldObjectRecievedRespawnMessage>(OnRespawnReceived, _respawnUserId);
    }
}
