// The build: from a look to a creature that stands in the world.
public partial class ActorBase
{
    private const int QuietFrames = 3;

    [Authored] protected float _bodyScale = 1;
    [Authored] protected float _offsetTransformYOffset;

    /// <summary>Keeps the creature at its model's size, whatever its class says.</summary>
    [Authored] protected bool _ignoreClassDefScale;

    private SceneObject? _offsetTransform, _bodyTransform;
    private ActorBaseDataObjectNoSO? _actorData;

    public ActorBuildState BuildState { get; set; }

    public ActorBaseDataObjectNoSO? ActorData => _actorData.OrNull();

    public DynamicAssetQualityLevel ShaderQuality { get; } = new();
    public DynamicAssetQualityLevel TextureQuality { get; } = new();
    public DynamicAssetQualityLevel MeshQuality { get; } = new();

    // --- Its objects --------------------------------------------------------------------------------------------

    /// <summary>How far the body floats above the root: water lifts it.</summary>
    public float OffsetTransformYOffset
    {
        get => _offsetTransformYOffset;
        set => _offsetTransformYOffset = value;
    }

    /// <summary>Holds <see cref="BodyTransform"/>.</summary>
    public SceneObject OffsetTransform => _offsetTransform.Exists() ? _offsetTransform : _offsetTransform = new SceneObject("OffsetTransform", SceneObject);

    /// <summary>Holds everything that is seen of the creature.</summary>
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

    // --- Creation -----------------------------------------------------------------------------------------------

    /// <summary>Makes a creature that only this client knows.</summary>
    /// <param name="finishedCallback">Runs when its first build is over.</param>
    public static ActorBase? CreateActor(string worldObjectDefID, ActorInfo? info, Vector3 position, Quaternion rotation,
        Action<SceneObject, ActorInfo>? finishedCallback = null) =>
        WorldObjectManager.Create(worldObjectDefID, info, position, rotation, finishedCallback).OrNull()?.Get<ActorBase>();

    public ActorBase? CreateActorClone(string worldObjectDefID, Vector3 position, Quaternion rotation, Action<SceneObject, ActorInfo>? finishedCallback = null) =>
        CreateActor(worldObjectDefID, Info?.Clone<ActorInfo>(), position, rotation, finishedCallback);

    public ActorBase? CreateActorClone(Vector3 position, Quaternion rotation, Action<SceneObject, ActorInfo>? finishedCallback = null) =>
        CreateActorClone(WorldObjectDefID, position, rotation, finishedCallback);

    // --- Build --------------------------------------------------------------------------------------------------

    /// <summary>Loads and joins everything that the look asks for. Whatever is missing, the creature ends up built.</summary>
    protected override IEnumerator Build()
    {
        // While it is put together nobody sees it: the layer is left out of the player's view.
        transform.SetLayer(GetLayer.Decal());
        transform.Angles = transform.Angles with { X = 0, Z = 0 };
        if (IsLocal && BuildState != ActorBuildState.Built)
            TamselCamera.ForceSnapRecenter();
        BodyScale = 1;
        MoverReset();
        OffsetTransform.SetActive(true);
        SetAllDirty(false);
        if (BuildState == ActorBuildState.Built)
            TakeOldLookDown();
        BuildState = ActorBuildState.Building;

        FindClass();
        yield return LoadActorData();
        if (IsDead)
            yield break;
        if (!_actorData.Exists())
        {
            Dbg.LogError($"#ActorBase# Unable to load class data for class {ClassDef?.defName}, unable to spawn", this);
            BuildState = ActorBuildState.Built;
            SetActorLayer();
            yield break;
        }
        if (_actorData.audioActor.Exists())
            TamselAudioManager.instance.OrNull()?.LoadAudioActor(_actorData.audioActor, SceneObject);
        SetAllDirty(false);

        yield return BuildSkeletons();
        if (IsDead)
            yield break;
        yield return BuildBodyParts();
        if (IsDead)
            yield break;
        InitJointMatching();
        InitJointScaling();
        BuildMaterial();
        InitAnimation();
        if (IsLocal)
            InitSurfaceFXNodes();
        InitFakeLighting();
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
        ArrangeDetail();
        if (_useBubble)
            yield return BuildBubble();
        for (int i = 0; i < QuietFrames; i++)
            yield return null;
        if (IsDead)
            yield break;
        BuildState = ActorBuildState.Built;
        MUpdateOffsetTransform();
        MUpdateMeshVisibility();
        SetActorLayer();
        OnFinishedBuilding();
    }

    private IEnumerator LoadActorData()
    {
        _actorData.OrNull()?.SceneObject.Destroy();
        _actorData = null;
        if (ClassDef is not { } classDef)
            yield break;
        var priority = IsLocal || IsCustomizerAvatar || IsNPCAvatar ? BundlePriority.High : BundlePriority.Normal;
        yield return SceneObject.InstantiateBundledAssetAndWait<SceneObject>(classDef.DataBundleID, transform, true, Take, MeshQuality.QualityLevel, priority);

        void Take(SceneObject data)
        {
            data.Name = "ActorData";
            _actorData = data.Get<ActorBaseDataObjectNoSO>();
        }
    }

    /// <summary>Evaluates the animators once, so that the skeleton takes the pose that it should have now.</summary>
    private void AdvanceAnimators()
    {
        foreach (var animator in Animators)
        {
            if (animator.IsOn)
                animator.Advance(0);
        }
    }

    // --- Once more, and the end ---------------------------------------------------------------------------------

    public void RefreshRebuild()
    {
        Log.Info($"#Actor# {Name} refresh rebuild!");
        BodyQRoutineGroup.StartQRoutine(Build());
    }

    /// <summary>A routine that ends as soon as the creature is built.</summary>
    public QRoutine WaitForBuild() => SceneObject.StartQRoutine(UntilBuilt());

    private IEnumerator UntilBuilt()
    {
        while (!IsDead && BuildState != ActorBuildState.Built)
            yield return null;
    }

    private void TakeOldLookDown()
    {
        // The parts have more than the body holds: pictures and the studios where these are taken.
        DestroyBodyParts();
        _bodyTransform.OrNull()?.Destroy();
        _bodyTransform = null;
        ClearSkeletons();
        ClearAnimation();
        DestroyClothing();
        ClearCachedChildRenderers();
        BuildState = ActorBuildState.Unbuilt;
    }

    private const int UnbuildsBetweenClearings = 14;
    private static int _unbuildCount;

    public void UnBuild()
    {
        ClearAnimation();
        DestroySkeleton();
        DestroyClothing();
        DestroyBodyParts();
        ClearCachedChildRenderers();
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
