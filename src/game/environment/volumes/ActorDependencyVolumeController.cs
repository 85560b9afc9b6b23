/// <summary>Checks in one update whether the player's creature is in one of the volumes of the loaded levels.</summary>
public class ActorDependencyVolumeController : ControllerBase
{
    public enum EShape { SPHERE = 0, RECTANGLE = 1 }

    public enum EState { NONE = 0, ENTER = 1, EXIT = 2 }

    /// <summary>Conditions on the player's creature. They are notes for whoever listens to the events: volumes go by the place alone.</summary>
    [Authored]
    public class Dependencies
    {
        public int players = -1;
        public int playerExperience = -1;
        public List<string> clothingItemDefId = [];
        public List<string> animationDefId = [];
        public List<string> bodyPartDefId = [];
        public List<string> classDefId = [];
        public List<string> inventoryDefId = [];
        public List<string> factionDefId = [];
        public List<string> familiarDefId = [];
        public List<string> familiarClassDefId = [];
        public List<string> objectiveCompletedDefId = [];
    }

    private static ActorDependencyVolumeController? _instance;
    private readonly List<ActorDependencyVolume> _actorDependencyVolumes = [];

    public static ActorDependencyVolumeController instance => _instance.Exists()
        ? _instance
        : _instance = new SceneObject(nameof(ActorDependencyVolumeController)).Add<ActorDependencyVolumeController>();

    public void Add(ActorDependencyVolume inEnableInRangeToLocalActor)
    {
        if (!_actorDependencyVolumes.Contains(inEnableInRangeToLocalActor))
            _actorDependencyVolumes.Add(inEnableInRangeToLocalActor);
    }

    public void Remove(ActorDependencyVolume inEnableInRangeToLocalActor) => _actorDependencyVolumes.Remove(inEnableInRangeToLocalActor);

    /// <summary>Removes a volume without making a new controller: at the end of a level, the controller may already be gone.</summary>
    internal static void RemoveFromCurrent(ActorDependencyVolume volume) => _instance.OrNull()?.Remove(volume);

    protected override void OnUpdate()
    {
        if (!IsTurn)
            return;
        // Events may remove volumes.
        for (int i = 0; i < _actorDependencyVolumes.Count; i++)
            Check(_actorDependencyVolumes[i]);
    }

    private static void Check(ActorDependencyVolume volume)
    {
        bool isInside = InRange(volume);
        volume.desiredState = isInside ? EState.ENTER : volume.desiredState == EState.ENTER ? EState.EXIT : EState.NONE;
        if (volume.desiredState == volume.currentState)
            return;
        volume.currentState = volume.desiredState;
        if (volume.currentState == EState.ENTER)
            volume.VolumeEnter();
        else if (volume.currentState == EState.EXIT)
            volume.VolumeExit();
    }

    public static bool InRange(ActorDependencyVolume? inVolume)
    {
        if (!inVolume.Exists() || !cachedLocalActorTransform.Exists())
            return false;
        return inVolume.shape == EShape.RECTANGLE
            ? inVolume.bounds.Contains(cachedLocalActorTransform.Position)
            : GetRelativePosition(inVolume).LengthSquared() <= inVolume.sphereRangeSq;
    }

    /// <summary>From the volume to the player's creature.</summary>
    public static Vector3 GetRelativePosition(ActorDependencyVolume inVolume) => cachedLocalActorTransform!.Position - inVolume.Transform.Position;

    /// <summary>True if the creature wears all the volume's clothes and belongs to one of its species.</summary>
    [NotYetUsed("For volumes that only some creatures notice.")]
    public static bool ValidDependencies(ActorDependencyVolume inVolume) => ValidClothingItem(inVolume) && ValidClass(inVolume);

    [NotYetUsed("Belongs to ValidDependencies.")]
    public static bool ValidClothingItem(ActorDependencyVolume inVolume) => inVolume.dependencies.clothingItemDefId.TrueForAll(static worn =>
        localActor.OrNull()?.HasAttachedClothingItemWithDefID(worn) == true);

    [NotYetUsed("Belongs to ValidDependencies.")]
    public static bool ValidClass(ActorDependencyVolume inVolume) =>
        localActor.OrNull()?.ClassDef is { } species && inVolume.dependencies.classDefId.Contains(species.defID);
}
