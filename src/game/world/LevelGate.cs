public enum LevelGateType { Teleport = 0, TeleportWithFX = 1, OpenMap = 2 }

/// <summary>A way into another level; it stands with a trigger and a <see cref="WorldMapLocation"/>.</summary>
public partial class LevelGate : ManagedBehaviour
{
    public string toLevelID = "820";
    public LevelGateType type;

    /// <summary>From how near its door may glow.</summary>
    [Authored] private float _range = 50;

    /// <summary>How far in front of the camera it must be for that.</summary>
    [Authored] private float _particleDotLimit = 2;
    public string doorFxBundleId = "4747";
    [Authored] private Transform? _fxSpawnPoint;

    /// <summary>Active only while the other level can be entered.</summary>
    public List<SceneObject> gateEnabledObjects = [];

    /// <summary>Active only while it cannot.</summary>
    public List<SceneObject> gateDisabledObjects = [];

    /// <summary>Where players arrive who come from the other level: outside the trigger.</summary>
    public Transform? returnSpawnPoint;
    public Transform? exitSpawnPoint;
}
