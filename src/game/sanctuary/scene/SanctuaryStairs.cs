/// <summary>Stairs that take the player to the room above or below.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryStairs : ManagedBehaviour
{
    [Authored] private SanctuaryIndoorRoom? _sanctuaryIndoorRoom;
    [Authored] private bool _upstairs;

    /// <summary>A place beside the stairs where nobody gets stuck.</summary>
    [field: Authored] public Transform? safeSpot { get; private set; }

    public void Setup(SanctuaryIndoorRoom inSanctuaryIndoorRoom, bool inUpstairs) =>
        (_sanctuaryIndoorRoom, _upstairs) = (inSanctuaryIndoorRoom, inUpstairs);

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.GetInParents<Avatar_Local>().Exists())
            Teleport();
    }

    public void Teleport()
    {
        if (_sanctuaryIndoorRoom.OrNull() is { } room && (_upstairs ? room.GetSpawnToUpstairs : room.GetSpawnToDownstairs).OrNull() is { } place)
            CoreMessageManager.SendMessage(new SanctuaryTeleportMessage(place.Position, place.Rotation));
    }
}
