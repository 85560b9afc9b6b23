/// <summary>The creature of a player.</summary>
public partial class AvatarBase : ActorBase
{
    /// <summary>Whose respawns it listens for.</summary>
    private string? _respawnTag;

    public override string ActorName => User?.Name ?? base.ActorName;

    protected override void MStart()
    {
        base.MStart();
        if (User is not { } user)
            return;
        _respawnTag = user.UUID;
        CoreMessageManager.AddListener<WorldObjectRecievedRespawnMessage>(OnRespawnReceived, _respawnTag);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (_respawnTag is not null)
            CoreMessageManager.RemoveListener<WorldObjectRecievedRespawnMessage>(OnRespawnReceived, _respawnTag);
    }

    protected virtual void OnRespawnReceived(WorldObjectRecievedRespawnMessage message) => Teleport(message.position, message.rotation);
}
