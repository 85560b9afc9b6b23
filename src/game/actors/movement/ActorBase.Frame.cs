// The updates of a creature in each frame, and its visibility.
public partial class ActorBase
{
    protected float _deltaTime = 0.033f;

    /// <summary>Whether creatures of others stop their animation while no camera sees them.</summary>
    [Authored] protected bool cullAnimations = true;

    public bool CullAnimations { set => cullAnimations = value; }

    private LevelGate[]? _levelGates;
    private List<Visual>? _cachedChildRenderers;
    private bool _lastMeshesAreVisible;

    protected override void MUpdate()
    {
        _deltaTime = Clock.DeltaTime;
        MUpdateOffsetTransform();
        if (BuildState != ActorBuildState.Built)
        {
            UnregisterAsNetworkAvatar();
            UnregisterForAnimationUpdate();
            return;
        }
        InitRefreshDirtyUpdateCheck();
        MUpdateMeshVisibility();
        RegisterAsNetworkAvatar();
        AnimateOrJoinQueue();
        MUpdateMover();
        _materials.UpdateGround();
        _materials.UpdateLighting(false);
        _bodyParts.Update(_deltaTime);
    }

    protected override void OnLateUpdate()
    {
        LateUpdateJointScaling();
        LateUpdateJointMatching();
    }

    private void AnimateOrJoinQueue()
    {
        if (!IsNetworkAvatar && !IsNPCAvatar)
            MUpdateAnimation();
        else if (cullAnimations && !IsVisibleToAnyCamera)
        {
            FreezeAnimation(true);
            UnregisterForAnimationUpdate();
        }
        else
            RegisterForAnimationUpdate();
    }

    public void MUpdateOffsetTransform() => OffsetTransform.Transform.LocalPosition = Vector3.UnitY * _offsetTransformYOffset;

    /// <summary>False if the player looks through the eyes of this creature, or before it has been built.</summary>
    public bool MeshesAreVisible =>
        BuildState == ActorBuildState.Built && !(IsLocal && TamselCamera.SeesFromInside);

    /// <summary>All visuals of the creature. They are collected again after each build.</summary>
    public List<Visual> CachedChildRenderers => _cachedChildRenderers ??= SceneObject.GetAllInChildren<Visual>();

    public void ClearCachedChildRenderers() => _cachedChildRenderers = null;

    public void MUpdateMeshVisibility()
    {
        bool visible = MeshesAreVisible;
        if (!visible || !_lastMeshesAreVisible)
        {
            foreach (var visual in CachedChildRenderers)
            {
                if (visual.Exists())
                    visual.Enabled = visible;
            }
        }
        _lastMeshesAreVisible = visible;
    }

    /// <summary>The gates of the level. They are searched once.</summary>
    public LevelGate[] LevelGates => _levelGates ??= [.. Objects.All<LevelGate>()];

    /// <summary>
    /// Creatures within this distance of the player are always animated, even if no camera sees them. On strong devices, cameras alone
    /// decide.
    /// </summary>
    private static float AlwaysSeenWithin => CorePlatformManager.DeviceQuality switch
    {
        DeviceQualityLevel.Lowest or DeviceQualityLevel.Low => 45,
        DeviceQualityLevel.Medium => 100,
        _ => -1,
    };

    public bool IsVisibleToAnyCamera
    {
        get
        {
            if (IsLocal || IsCustomizerAvatar || CinematicManager.instance.OrFail().IsCutsceneActive
                || RoomManager.instance.OrFail().CurrentLevelDef is { levelType: ELevelType.MINIGAME })
                return true;
            if (!Avatar_Local.instance.Exists())
                return false;
            var place = transform.Position;
            if (Vector3.Distance(place, Avatar_Local.instance.Transform.Position) <= AlwaysSeenWithin)
                return true;
            foreach (var gate in LevelGates)
            {
                if (gate.Exists() && Vector3.Distance(gate.Transform.Position, place) <= 1)
                    return false;
            }
            foreach (var part in _bodyParts.All)
            {
                if (part.instanceRendererBroken)
                    continue;
                if (!part.instanceRenderer.Exists())
                    part.instanceRendererBroken = true;
                else if (part.instanceRenderer.IsSeen)
                    return true;
            }
            return false;
        }
    }
}
