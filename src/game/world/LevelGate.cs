/// <summary>
/// Sends the local player to another level when their avatar enters the trigger, and makes the door
/// glow while they are near and the camera faces it. At the start, the gate requests its door
/// effect and switches its objects to suit an open or closed level; MUpdate then decides about the
/// glow. A trigger leads to ExitToLevel, which waits briefly before LoadLevel hands over to
/// RoomManager. Gates of type OpenMap ignore the trigger.
/// </summary>
public enum LevelGateType { Teleport = 0, TeleportWithFX = 1, OpenMap = 2 }

/// <summary>A gate into another level. Its object also needs a trigger and a <see cref="WorldMapLocation"/>.</summary>
public class LevelGate : ManagedBehaviour
{
    private const float ExitDelay = 0.25f;

    [ChartDef("Level")] public string toLevelID = LevelDefDefines.CITYULMORA;
    public LevelGateType type;

    /// <summary>The door glows only if the player is nearer than this.</summary>
    [Authored] private float _range = 50;

    /// <summary>The door glows only if it is at least this far in front of the camera.</summary>
    [Authored] private float _particleDotLimit = 2;
    [ChartDef("BundleID")] public string doorFxBundleId = BundleIDDefDefines.FX_LEVELGATE;
    [Authored] private Transform? _fxSpawnPoint;

    /// <summary>Objects that are active only if the other level can be entered.</summary>
    public List<SceneObject> gateEnabledObjects = [];

    /// <summary>Objects that are active only if the other level is closed.</summary>
    public List<SceneObject> gateDisabledObjects = [];

    /// <summary>Where players appear who come from the other level. It must be outside the trigger, or they would go back at once.</summary>
    public Transform? returnSpawnPoint;
    public Transform? exitSpawnPoint;

    private List<ParticleEffect> doorParticles = [];
    /// <summary>
    /// The glow that MUpdate last asked for. It can be true while no effect plays, because the door
    /// isn't loaded yet or the level is closed.
    /// </summary>
    private bool _particlesEnabled;
    private LevelDefComponent? _levelDef;

    public Transform fxSpawnPoint => _fxSpawnPoint.Exists() ? _fxSpawnPoint : transform;
    /// <summary>
    /// Squared to match DistanceSquared, which saves a root: a range of 50 gives 2500.
    /// </summary>
    public float rangeSq => _range * _range;

    /// <summary>
    /// Looked up at the first read and then kept, so toLevelID must be set before that. While there
    /// is no definition, each read tries again and logs an error.
    /// </summary>
    public LevelDefComponent? LevelDef
    {
        get
        {
            if (_levelDef is null && BaseDef.isValidDefID(toLevelID))
                _levelDef = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(toLevelID);
            if (_levelDef is null)
                Dbg.LogError("LevelDef is not valid on " + Name, this);
            return _levelDef;
        }
    }

    private bool IsOpen => LevelDef is { IsAvailable: true };

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        if (doorFxBundleId.Length > 0 && BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(doorFxBundleId) is { } door)
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>(door.BundleID, SceneObject, fxSpawnPoint, true, TakeDoor);
        bool open = IsOpen;
        foreach (var shown in gateEnabledObjects)
            shown.OrNull()?.SetActive(open);
        foreach (var shown in gateDisabledObjects)
            shown.OrNull()?.SetActive(!open);
        if (!Get<MinimapBlip>().Exists())
            MinimapBlip.AddBlip(SceneObject, toLevelID);
    }

    /// <summary>
    /// The door can arrive after MUpdate has already set the glow. Its effects therefore take over
    /// the remembered state here, as Glow(bool) acts only on changes.
    /// </summary>
    private void TakeDoor(SceneObject door)
    {
        doorParticles = door.GetAllInChildren<ParticleEffect>();
        foreach (var effect in doorParticles)
            Glow(effect);
    }

    protected override void MUpdate()
    {
        if (!Avatar_Local.instance.Exists() || PlayerCamera.instance.OrFail().CachedCameraSystem.OrNull() is not { Transform: var view })
            return;
        // The dot product is the distance along the view direction. With a limit of 2, a gate 10
        // straight ahead gives 10 and passes; one 10 to the side gives 0 and one behind gives -10,
        // so both stay dark.
        if (Vector3.DistanceSquared(fxSpawnPoint.Position, Avatar_Local.instance.Transform.Position) <= rangeSq
            && Vector3.Dot(view.Forward, transform.Position - view.Position) > _particleDotLimit)
            EnableParticles();
        else
            DisableParticles();
    }

    public void EnableParticles() => Glow(true);
    public void DisableParticles() => Glow(false);

    private void Glow(bool glows)
    {
        if (_particlesEnabled == glows)
            return;
        _particlesEnabled = glows;
        foreach (var effect in doorParticles)
            Glow(effect);
    }

    private void Glow(ParticleEffect effect)
    {
        if (!effect.Exists())
            return;
        if (!_particlesEnabled)
            effect.Stop();
        else if (IsOpen)
            effect.Play();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        // Only the local player's own object counts, and only while it moves normally. LoadLevel
        // changes that state, so entering again during the change of level starts no second exit.
        if (type != LevelGateType.OpenMap && Avatar_Local.instance.OrNull() is { MoverState: ActorMoverState.MoveInWorld } avatar
            && ReferenceEquals(other.SceneObject, avatar.SceneObject) && IsOpen)
            ExitToLevel();
    }

    public void ExitToLevel()
    {
        // Without an exit point, the avatar gets the gate's own position.
        Avatar_Local.instance.OrNull()?.ExitLevelWithPos((exitSpawnPoint.Exists() ? exitSpawnPoint : transform).Position);
        StartRoutine(LoadLevelSoon());
    }

    private IEnumerator LoadLevelSoon()
    {
        yield return Wait.Seconds(ExitDelay);
        LoadLevel();
    }

    public void LoadLevel()
    {
        if (LevelDef is null)
        {
            Dbg.LogError($"LevelDef is NULL. Unable to load level [{toLevelID}]", this);
            return;
        }
        Avatar_Local.instance.OrNull()?.MoverState = ActorMoverState.WorldExitTransitionNoSync;
        RoomManager.instance.OrFail().TeleportToLevel(toLevelID, false, true, null);
    }
}
