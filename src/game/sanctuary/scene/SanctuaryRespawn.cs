/// <summary>Catches players who fall out of the home, and puts them back.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryRespawn : ManagedBehaviour
{
    [Authored] private Transform? _respawnPoint;

    public Transform? respawnPoint
    {
        get => _respawnPoint.OrNull();
        set => _respawnPoint = value;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        // This check comes before the one for the player, so anything that falls in reports a
        // missing point. With a point set, only the local player's avatar is moved, and other
        // colliders are ignored.
        if (!_respawnPoint.Exists())
            Dbg.LogError("Respawn point is missing on " + Name, this);
        else if (other.GetInParents<Avatar_Local>().OrNull() is { } avatar)
            avatar.Teleport(_respawnPoint.Position, _respawnPoint.Rotation);
    }
}
