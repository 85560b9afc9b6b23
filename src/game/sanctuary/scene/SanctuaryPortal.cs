/// <summary>A doorway that takes the player to another place of the home.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryPortal : ManagedBehaviour
{
    [Authored] private SanctuaryIndoorRoom? _sanctuaryIndoorRoom;
    [Authored] private Transform? _teleportTo;

    public void Setup(Transform? inTeleportTo) => _teleportTo = inTeleportTo;

    protected override void OnTriggerEnter(Collider other)
    {
        // Without a set destination, a portal that has a room leads to the safe place of the
        // interior. It is looked up on entry, when the controller may know it, and then kept for
        // later entries.
        if (!_teleportTo.Exists() && _sanctuaryIndoorRoom.Exists())
            _teleportTo = SanctuaryController.instance.OrNull()?.safeSpawnInterior.OrNull()?.Transform;
        if (_teleportTo.Exists() && other.GetInParents<Avatar_Local>().Exists())
            CoreMessageManager.SendMessage(new SanctuaryTeleportMessage(_teleportTo.Position, _teleportTo.Rotation));
    }
}
