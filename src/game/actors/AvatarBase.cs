/// <summary>The creature of a player.</summary>
public class AvatarBase : ActorBase
{
    private string? _heardUser;

    public override string ActorName => User?.Name ?? base.ActorName;

    protected override void MStart()
    {
        base.MStart();
        HearRespawns();
    }

    protected override void MUpdate()
    {
        // A creature may get its player after its start.
        if (User is not null && _heardUser is null)
            HearRespawns();
        base.MUpdate();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (_heardUser is not null)
            CoreMessageManager.RemoveListener<WorldObjectRecievedRespawnMessage>(OnRespawnReceived, _heardUser);
    }

    private void HearRespawns()
    {
        _heardUser = User?.UUID;
        if (_heardUser is not null)
            CoreMessageManager.AddListener<WorldObjectRecievedRespawnMessage>(OnRespawnReceived, _heardUser);
    }
}
