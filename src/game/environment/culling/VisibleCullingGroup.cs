/// <summary>Hides everything on and below its object while the camera is far away, or while something solid is in between.</summary>
public class VisibleCullingGroup : ManagedBehaviour
{
    public enum VisibleDistanceType { Far = 10, Close = 20, Custom = 30 }

    private static readonly CastHit[] _visibilityHitsNoAlloc = new CastHit[20];

    public VisibleDistanceType visibleDistanceType = VisibleDistanceType.Far;

    /// <summary>Whether solid things between the object and the camera hide it.</summary>
    public bool useRaycast = true;

    /// <summary>True only stops the drawing. False switches off the objects directly below this one, with all that they do.</summary>
    public bool onlyDisableRenderers = true;
    [Authored] private float _customVisibleDistance = 15;

    private CastHit? _lastHit;
    private float _lastDistanceToCamera;
    private List<Visual>? _renderers;

    public float VisibleDistance => visibleDistanceType switch
    {
        VisibleDistanceType.Far => 100,
        VisibleDistanceType.Close => 60,
        VisibleDistanceType.Custom => _customVisibleDistance,
        _ => -1,
    };

    /// <summary>The first solid thing in the last ray to the camera.</summary>
    public CastHit? LastHit => _lastHit;

    private static Camera? ViewCamera => (PlayerCamera.instance.OrNull()?.CachedCamera).OrNull() ?? Camera.Main;

    public float DistanceToCamera => ViewCamera.OrNull() is { } camera
        ? _lastDistanceToCamera = Vector3.Distance(camera.Transform.Position, Transform.Position)
        : _lastDistanceToCamera;

    public bool Visible
    {
        get => CullingTargets.IsVisible(SceneObject, _renderers ??= CullingTargets.RenderersOf(SceneObject), onlyDisableRenderers);
        set => CullingTargets.SetVisible(SceneObject, _renderers = CullingTargets.RenderersOf(SceneObject), onlyDisableRenderers, value);
    }

    /// <summary>Goes on when the object is switched on again, such as a dig spot that is back on the next day.</summary>
    protected override void MUpdate()
    {
        base.MUpdate();
        if (Avatar_Local.instance.Exists())
            TestAndSetVisibility();
    }

    /// <returns>True if it is visible now.</returns>
    public bool TestAndSetVisibility()
    {
        float distance = DistanceToCamera;
        bool isVisible = distance <= VisibleDistance && RaycastToCamera(distance) is null;
        SetVisible(isVisible);
        return isVisible;
    }

    public void SetVisible(bool inVisible)
    {
        if (inVisible != Visible)
            Visible = inVisible;
    }

    public CastHit? RaycastToCamera(float inDistance)
    {
        _lastHit = null;
        if (!useRaycast || ViewCamera.OrNull() is not { } camera)
            return null;
        var ray = new Ray(Transform.Position, camera.Transform.Position - Transform.Position);
        int count = Physics.CastAll(ray, _visibilityHitsNoAlloc, inDistance, triggers: TriggerRule.Ignore);
        for (int i = 0; i < count && _lastHit is null; i++)
        {
            if (!ControllerBase.IsLocalActor(_visibilityHitsNoAlloc[i].Collider))
                _lastHit = _visibilityHitsNoAlloc[i];
        }
        return _lastHit;
    }
}
