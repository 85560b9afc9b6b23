// Builds a creature from its look.
public partial class ActorBase
{
    /// <summary>The number of frames that the parts need to settle before the creature becomes visible.</summary>
    private const int SettleFrames = 3;

    [Authored] protected float _bodyScale = 1;
    [Authored] protected float _offsetTransformYOffset;

    /// <summary>Keeps the creature at the size of its model, instead of scaling it as its class says.</summary>
    [Authored] protected bool _ignoreClassDefScale;

    private SceneObject? _offsetTransform, _bodyTransform;

    public ActorBuildState BuildState { get; set; }

    internal ActorSpecies Species { get; }

    /// <inheritdoc cref="ActorSpecies.Def"/>
    public ActorClassDefComponent? ClassDef => Species.Def;

    /// <inheritdoc cref="ActorSpecies.Data"/>
    public ActorBaseDataObjectNoSO? ActorData => Species.Data;

    /// <summary>The sounds of the creature's class. Null if it has none.</summary>
    internal AudioActorNoSO? Sounds => ActorData.OrNull()?.audioActor;

    public DynamicAssetQualityLevel ShaderQuality { get; } = new();
    public DynamicAssetQualityLevel TextureQuality { get; } = new();
    public DynamicAssetQualityLevel MeshQuality { get; } = new();

    /// <summary>The height of the body above the root object. Water raises it.</summary>
    public float OffsetTransformYOffset
    {
        get => _offsetTransformYOffset;
        set => _offsetTransformYOffset = value;
    }

    /// <summary>The parent of <see cref="BodyTransform"/>.</summary>
    public SceneObject OffsetTransform =>
        _offsetTransform.Exists() ? _offsetTransform : _offsetTransform = new SceneObject("OffsetTransform", SceneObject);

    /// <summary>The parent of everything visible on the creature.</summary>
    public SceneObject BodyTransform
    {
        get
        {
            if (_bodyTransform.Exists())
                return _bodyTransform;
            _bodyTransform = new SceneObject("Body", OffsetTransform);
            _bodyTransform.Transform.LocalScale = new Vector3(_bodyScale);
            return _bodyTransform;
        }
    }

    public float BodyScale
    {
        get => _bodyScale;
        set
        {
            _bodyScale = value;
            BodyTransform.Transform.LocalScale = new Vector3(value);
        }
    }

    public void SetActorLayer() => transform.SetLayer(GetLayer.Actor());

    /// <summary>Creates a creature that the server doesn't know, for example for a window.</summary>
    /// <param name="worldObjectDefID">The kind of object, such as a creature on a stage.</param>
    /// <param name="info">The look.</param>
    /// <param name="position">Where the creature stands.</param>
    /// <param name="rotation">Where it looks.</param>
    /// <param name="finishedCallback">Called when the creature has been built for the first time.</param>
    public static ActorBase? CreateActor(string worldObjectDefID, ActorInfo? info, Vector3 position, Quaternion rotation,
        Action<SceneObject, ActorInfo>? finishedCallback = null) =>
        WorldObjectManager.Create(worldObjectDefID, info, position, rotation, finishedCallback).OrNull()?.Get<ActorBase>();

    [NotYetUsed("For doubles of a creature in the world. Windows show one on a stage instead.")]
    public ActorBase? CreateActorClone(string worldObjectDefID, Vector3 position, Quaternion rotation,
        Action<SceneObject, ActorInfo>? finishedCallback = null) =>
        CreateActor(worldObjectDefID, Info?.Clone<ActorInfo>(), position, rotation, finishedCallback);

    [NotYetUsed("For doubles of a creature in the world. Windows show one on a stage instead.")]
    public ActorBase? CreateActorClone(Vector3 position, Quaternion rotation, Action<SceneObject, ActorInfo>? finishedCallback = null) =>
        CreateActorClone(WorldObjectDefID, position, rotation, finishedCallback);

    /// <summary>Loads and joins all parts of the creature. If something is missing, the creature gets built without it.</summary>
    protected override IEnumerator Build()
    {
        if (BuildState == ActorBuildState.Built)
            SetBodyAside();
        else
        {
            // The player's camera doesn't show this layer, so the creature stays invisible until it is complete.
            transform.SetLayer(GetLayer.Decal());
            if (IsLocal)
                TamselCamera.ForceSnapRecenter();
        }
        transform.Angles = transform.Angles with { X = 0, Z = 0 };
        BodyScale = 1;
        MoverReset();
        OffsetTransform.SetActive(true);
        SetAllDirty(false);
        BuildState = ActorBuildState.Building;

        Species.Find();
        yield return Species.Load();
        if (IsDead)
            yield break;
        if (!ActorData.Exists())
        {
            Dbg.LogError($"#ActorBase# Unable to load class data for class {ClassDef?.defName}, unable to spawn", this);
            BuildState = ActorBuildState.Built;
            SetActorLayer();
            yield break;
        }
        SetAllDirty(false);

        yield return _skeleton.Build();
        if (IsDead)
            yield break;
        yield return _bodyParts.Build();
        if (IsDead)
            yield break;
        InitJointMatching();
        InitJointScaling();
        BuildMaterial();
        InitAnimation();
        if (IsLocal)
            InitSurfaceFXNodes();
        _materials.UpdateLighting(true);
        yield return BuildClothing();
        while (!IsDead && ClothingBuildState != ActorClothingBuildState.Built)
            yield return null;
        if (IsDead)
            yield break;
        InitRefreshDirtyUpdateCheck();
        if (_applySilhouette)
            BuildSilhouettes();
        BuildMover();
        if (DestroyIfNotInInitialRoomID())
            yield break;

        AdvanceAnimators();
        LateUpdateJointScaling();
        LateUpdateJointMatching();
        if (!_ignoreClassDefScale)
            BodyScale = ClassDef?.scale ?? 1;
        foreach (var child in BodyTransform.Children.ToArray())
        {
            if (!child.Active)
                child.Destroy();
        }
        _bodyParts.SetDetailLevels();
        if (_useBubble)
            yield return BuildBubble();
        for (int i = 0; i < SettleFrames; i++)
            yield return null;
        if (IsDead)
            yield break;
        BuildState = ActorBuildState.Built;
        DestroyOldBody();
        MUpdateOffsetTransform();
        MUpdateMeshVisibility();
        SetActorLayer();
        OnFinishedBuilding();
    }

    /// <summary>Evaluates the animators without advancing their time, so that the skeleton takes its current pose at once.</summary>
    internal void AdvanceAnimators()
    {
        foreach (var animator in Animators)
        {
            if (animator.IsOn)
                animator.Advance(0);
        }
    }

    public void RefreshRebuild()
    {
        Log.Info($"#Actor# {Name} refresh rebuild!");
        BuildAgain();
    }

    /// <summary>A routine that ends when the creature has been built.</summary>
    [NotYetUsed("For routines. The game gives CreateActor a callback.")]
    public QRoutine WaitForBuild() => SceneObject.StartQRoutine(UntilBuilt());

    private IEnumerator UntilBuilt()
    {
        while (!IsDead && BuildState != ActorBuildState.Built)
            yield return null;
    }

    /// <summary>The body that is visible while the next one is being built.</summary>
    private ActorOldBody? _oldBody;

    /// <summary>Makes room for a new body. The current one stays visible until the new one is ready.</summary>
    private void SetBodyAside()
    {
        // The new body has new animators. They go on with what the creature is doing, such as sitting.
        if (_nextActionType == ActorActionType.None && !_nextActionBreakLoop)
            SetAction(LoopedAction);
        foreach (var animator in Animators)
            animator.SetFloat(SpeedParameter, 0);
        Stride.Stop();
        _clothing.RemoveUnfinished();
        var body = new ActorOldBody(this, BodyTransform, Species.LetGo(), [.. _skeleton.FindShoulders()]);
        // If the last build failed, the body before it is still there, and this one is not complete.
        if (_oldBody is null)
            _oldBody = body;
        else
            body.Destroy();
        _bodyTransform = null;
        ClearBodyParts();
        ClearClothing();
        ClearSkeletons();
        ClearAnimation();
        ClearCachedChildRenderers();
    }

    private void DestroyOldBody()
    {
        _oldBody?.Destroy();
        _oldBody = null;
        ClearCachedChildRenderers();
    }

    private const int UnbuildsBetweenClearings = 14;
    private static int _unbuildCount;

    public void UnBuild()
    {
        ClearAnimation();
        DestroySkeleton();
        DestroyClothing();
        DestroyBodyParts();
        DestroyOldBody();
        UnregisterAsNetworkAvatar();
        UnregisterForAnimationUpdate();
        if (++_unbuildCount > UnbuildsBetweenClearings)
        {
            CoreSharedUtils.ClearAssets(false, true);
            _unbuildCount = 0;
        }
        BuildState = ActorBuildState.Unbuilt;
    }
}
