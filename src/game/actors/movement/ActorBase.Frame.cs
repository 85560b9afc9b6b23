// What a creature brings up to date each frame, and in which order.
public partial class ActorBase
{
    protected float _deltaTime = 0.033f;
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
        MUpdateAnimation();
        MUpdateMover();
        MUpdateMaterial();
        UpdateLighting(false);
        MUpdateBodyParts();
    }

    protected override void OnLateUpdate()
    {
        LateUpdateJointScaling();
        LateUpdateJointMatching();
    }

    public void MUpdateOffsetTransform() => OffsetTransform.Transform.LocalPosition = Vector3.UnitY * _offsetTransformYOffset;

    // --- Shown and hidden ---------------------------------------------------------------------------------------

    public bool MeshesAreVisible => BuildState == ActorBuildState.Built;

    /// <summary>Gathered at the first use after each build.</summary>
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
}
