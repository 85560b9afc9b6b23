namespace Ardmoth;

/// <summary>Base of triggers that change the camera. Gates on the same object, or below it, can block the trigger.</summary>
public abstract class CameraSystemTriggerBase : BehaviourBase
{
    public enum TriggerColliderType { Box = 0, Sphere = 1, ConvexMesh = 2 }

    [Authored] private TriggerColliderType _triggerColliderType;

    /// <summary>The mesh for <see cref="TriggerColliderType.ConvexMesh"/>.</summary>
    [Authored] private Mesh? _mesh;

    // Colours of the trigger in authoring tools. The game doesn't show them.
    [Authored] private Color _volumeColor = new(0, 1, 0, 0.25f);
    [Authored] private bool _renderSolidVolume = true;
    [Authored] private bool _renderOnlyWhenSelected;

    /// <summary>Only objects with this tag count. If empty, all objects do.</summary>
    [Authored] private string _tagFilter = "";
    [Authored] private LayerMask _layerMask = LayerMask.All;
    [Authored] private bool _singleUseTrigger;
    [Authored] private bool _triggerEnabled = true;

    private Collider? _collider;
    private List<ITriggerGate> _triggerGates = [];
    private bool _didTrigger;
    private Routine? _gatedEnter;

    protected bool IsSingleUse => _singleUseTrigger;

    protected abstract void TriggerEntered();
    protected abstract void TriggerExited();

    protected override void OnStart()
    {
        if (!CameraSystem.Instance.Exists())
        {
            Log.Error($"{this} could not find an instance of CameraSystem!", this);
            Enabled = false;
            return;
        }
        // Collect the gates before adding the collider, because objects that are already inside enter at once.
        _triggerGates = SceneObject.GetInterfacesInChildren<ITriggerGate>(includeInactive: true);
        _collider = _triggerColliderType switch
        {
            TriggerColliderType.Sphere => SceneObject.AddOrGetComponent<SphereCollider>(),
            TriggerColliderType.ConvexMesh => AddHull(),
            _ => SceneObject.AddOrGetComponent<BoxCollider>(),
        };
        _collider.IsTrigger = true;
    }

    private MeshCollider AddHull()
    {
        var hull = SceneObject.AddOrGetComponent<MeshCollider>();
        hull.IsConvex = true;
        hull.Mesh = _mesh;
        return hull;
    }

    /// <summary>Ends the trigger's effect if its object is deactivated.</summary>
    protected override void OnDisable()
    {
        if (!SceneObject.Active)
            Leave();
    }

    protected override void OnDestroy() => _collider.OrNull()?.Destroy();

    protected override void OnTriggerEnter(Collider other)
    {
        if (!Counts(other))
            return;
        if (_triggerGates.Count == 0)
        {
            _didTrigger = true;
            TriggerEntered();
            return;
        }
        foreach (var gate in _triggerGates)
        {
            if (gate.Exists())
                gate.TriggerWasEntered(other);
        }
        _gatedEnter?.Stop();
        _gatedEnter = StartRoutine(WatchGates());
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (!Counts(other))
            return;
        Leave();
        if (_singleUseTrigger)
            _triggerEnabled = false;
    }

    private bool Counts(Collider other) => Enabled && _triggerEnabled && other.Exists()
        && _layerMask.Has(other.SceneObject.Layer) && (_tagFilter.Length == 0 || other.SceneObject.Tag == _tagFilter);

    private void Leave()
    {
        _gatedEnter?.Stop();
        _gatedEnter = null;
        if (!_didTrigger)
            return;
        _didTrigger = false;
        TriggerExited();
    }

    /// <summary>Starts and ends the effect with the gates, while something is inside. Waits for the end of running transitions.</summary>
    private IEnumerator WatchGates()
    {
        while (true)
        {
            while (IsBlocked() || IsTransitioning)
                yield return null;
            _didTrigger = true;
            TriggerEntered();
            while (!IsBlocked() || IsTransitioning)
                yield return null;
            _didTrigger = false;
            TriggerExited();
            if (!_singleUseTrigger)
                continue;
            _triggerEnabled = false;
            yield break;
        }
    }

    private static bool IsTransitioning => CameraSystem.Instance.OrNull() is { SystemStatus: CameraSystem.CameraSystemStatus.Transitioning };

    private bool IsBlocked()
    {
        foreach (var gate in _triggerGates)
        {
            if (gate.Exists() && gate.IsActive && gate.IsTriggerBlocked())
                return true;
        }
        return false;
    }
}
