using Kx.Waiters;

/// <summary>Puts a character into the level while the player is near. The character belongs to no player, and the server doesn't know it.</summary>
public class ActorNPCSpawner : ManagedBehaviour
{
    /// <summary>How near the player must be. <see cref="LoadDistance"/> has the distances.</summary>
    public enum LoadType
    {
        /// <summary>The character is there from the start and never goes away.</summary>
        Always = 0,
        Far = 10,
        Close = 20,
        Custom = 30,
    }

    /// <summary>Stands for the player in the test of the distance, if it is set. A cutscene puts its camera here.</summary>
    public static SceneObject? CullingPointOverride { get; set; }

    private static readonly CastHit[] _hits = new CastHit[20];

    /// <summary>The kind of object to make. Its template has an <see cref="NPCBase"/>.</summary>
    [ChartDef("WorldObject")] public string actorPrefabDefID = "";

    /// <summary>The definition with the character's look and name.</summary>
    [ChartDef("ActorNPC")] public string actorNPCDefID = "";

    /// <summary>How the maps mark the character. <see cref="EBlipType.None"/> and <see cref="EBlipType.SpawnPoint"/> mean no mark.</summary>
    [Authored] private EBlipType _minimapBlipType;
    [Authored] private bool _minimapBlipForceDisplayOnExpandedMap;

    /// <summary>Turns the character to the player who comes near.</summary>
    [Authored] private bool _facePlayer = true;
    public LoadType loadType = LoadType.Close;

    /// <summary>The distance for <see cref="LoadType.Custom"/>.</summary>
    [Authored] private float _customLoadDistance = 15;

    /// <summary>Waits until the player's own creature has been built.</summary>
    public bool waitForLocalPlayerToLoad = true;

    /// <summary>Shows the character's name even if something stands before it.</summary>
    [Authored] private bool _npcBubbleIgnoreCollisionOverride;
    [Authored] private bool _useIdleBreaks;

    /// <summary>Stops the character's animation while no camera sees it.</summary>
    [Authored] private bool _cullAnimations = true;

    /// <summary>Called each time the character has been built.</summary>
    public WiredEvent OnLoaded = new();

    /// <summary>What a click on the character does, such as talking to it. Null while the player is too far away for that.</summary>
    [Runtime] public Action? OnClick;

    /// <summary>The character. Null until it has been built, and while the player is far away.</summary>
    [Runtime] public SceneObject? actorSpawned;

    private MinimapBlip? _minimapBlip;
    private NPCBase? _made;
    private Animator? _animator;
    private ActorBase? _actorBase;
    private bool _isInitialized, _isBuilding, _instantiating, _instantiated, _isVisible, _isMoving;

    public bool IsAlwaysLoadType => loadType == LoadType.Always;
    public bool IsCustomLoadType => loadType == LoadType.Custom;

    /// <summary>The character is there while the player is at most this far away.</summary>
    public float LoadDistance => loadType switch
    {
        LoadType.Far => 100,
        LoadType.Close => 60,
        LoadType.Custom => _customLoadDistance,
        _ => -1,
    };

    /// <summary>The character's animator. Null while there is no character.</summary>
    public Animator? Animator => _animator.Exists() ? _animator : _animator = SceneObject.GetInChildren<Animator>();

    /// <summary>The character itself. Null while there is none.</summary>
    public ActorBase? ActorBase => _actorBase.Exists() ? _actorBase : _actorBase = SceneObject.GetInChildren<ActorBase>();

    private bool HasBlip => _minimapBlipType is not (EBlipType.None or EBlipType.SpawnPoint);

    protected override void MStart()
    {
        base.MStart();
        if (!waitForLocalPlayerToLoad)
            Init();
    }

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        if (waitForLocalPlayerToLoad)
            Init();
    }

    public void Init()
    {
        _isInitialized = true;
        if (IsAlwaysLoadType)
            InstantiateActor();
        else if (HasBlip)
            _minimapBlip = Mark(SceneObject);
    }

    private MinimapBlip Mark(SceneObject marked)
    {
        if (marked.Get<MinimapBlip>().OrNull() is { } old)
        {
            (old.blipType, old.forceDisplayOnExpandedMap) = (_minimapBlipType, _minimapBlipForceDisplayOnExpandedMap);
            return old;
        }
        return marked.Add<MinimapBlip>(blip =>
            (blip.blipType, blip.forceDisplayOnExpandedMap) = (_minimapBlipType, _minimapBlipForceDisplayOnExpandedMap));
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_isInitialized)
            return;
        // Characters destroy themselves when the player changes the room. In the new room, the spawner makes another one.
        if (_isBuilding && !_made.Exists() || _instantiated && !actorSpawned.Exists())
            ForgetActor();
        if (_isMoving || _instantiating || !Avatar_Local.instance.Exists())
            return;
        _isVisible = IsAlwaysLoadType || IsNear || CinematicManager.instance.OrFail().IsCutsceneActive;
        if (_isVisible)
            InstantiateActor();
        else if (_instantiated)
            RemoveActor();
    }

    private bool IsNear
    {
        get
        {
            var from = CullingPointOverride.Exists() ? CullingPointOverride.Transform : Avatar_Local.instance!.Transform;
            return Vector3.Distance(from.Position, Transform.Position) <= LoadDistance;
        }
    }

    public void InstantiateActor()
    {
        if (_instantiating || _instantiated)
            return;
        _instantiating = true;
        _minimapBlip.OrNull()?.Destroy();
        _minimapBlip = null;
        if (ActorNPCChartData.GetDefWithDefID(actorNPCDefID, true) is not { } def)
        {
            Dbg.LogError($"Unable to spawn NPC with defID {actorNPCDefID}, defID not found", this);
            return;
        }
        var look = def.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo.Clone<ActorInfo>();
        _made = NPCBase.CreateNPC(actorPrefabDefID, def, look, Transform.Position, Transform.Rotation, TakeActor, true);
        _isBuilding = _made.Exists();
    }

    private void TakeActor(SceneObject made, ActorInfo look)
    {
        if (!this.Exists())
        {
            made.Destroy();
            return;
        }
        actorSpawned = made;
        made.SetParent(SceneObject, keepWorld: false);
        made.Transform.ResetLocal();
        if (_facePlayer)
            made.GetOrAdd<FaceLocalPlayer>();
        if (HasBlip)
            Mark(made);
        if (made.Get<NPCBase>().OrNull() is { } actor)
        {
            actor.Spawner = this;
            WaitController.DoAfter(() => !actor.Exists() || actor.Bubble.Exists(), () => SetUpBubble(actor));
            (actor.UseIdleBreaks, actor.CullAnimations) = (_useIdleBreaks, _cullAnimations);
        }
        OnLoaded.Invoke();
        (_isBuilding, _instantiating, _instantiated) = (false, false, true);
    }

    private void SetUpBubble(NPCBase actor)
    {
        if (actor.OrNull()?.Bubble.OrNull() is not { } bubble)
            return;
        bubble.IgnoreCollision = _npcBubbleIgnoreCollisionOverride;
        if (actor.NPCDef?.GetComponent<ActorNPCDefComponent>() is { npcBubbleWorldOffsetOverride: var offset } && offset != Vector3.Zero)
            bubble.WorldOffset = offset;
    }

    private void RemoveActor()
    {
        // This spawner may have been put below its character, to move along with it.
        SceneObject.GetInParents<NPCMover>().OrNull()?.LeaveActor();
        actorSpawned.OrNull()?.Destroy();
        ForgetActor();
    }

    private void ForgetActor() => (_made, actorSpawned, _isBuilding, _instantiating, _instantiated) = (null, null, false, false, false);

    /// <summary>While a character moves, it stays, whether the player is near or not.</summary>
    public void SetMoving(bool inMoving)
    {
        _isMoving = inMoving;
        if (!inMoving && Animator.OrNull() is { } animator && animator.GetFloat(ActorBase.SpeedParameter) != 0)
            animator.SetFloat(ActorBase.SpeedParameter, 0);
    }

    /// <summary>The first thing between the spawner and the player's camera. The player's own creature doesn't count.</summary>
    [NotYetUsed("For characters that only appear while nobody sees them.")]
    public SceneObject? RaycastToCameraHitSomething()
    {
        if (PlayerCamera.instance.OrFail().CachedCamera.OrNull() is not { } camera)
            return null;
        var way = camera.Transform.Position - Transform.Position;
        int count = Physics.CastAll(new Ray(Transform.Position, way.Normalized()), _hits, way.Length(), LayerMask.All, TriggerRule.Ignore);
        for (int i = 0; i < count; i++)
        {
            var hit = _hits[i].Collider.SceneObject;
            if (!ReferenceEquals(hit, Avatar_Local.instance.OrNull()?.SceneObject))
                return hit;
        }
        return null;
    }
}
