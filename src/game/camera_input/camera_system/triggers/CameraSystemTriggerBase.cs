namespace Ardmoth;

/// <summary>A volume that does something to the camera while somebody is in it. Gates on its object and below may hold it back.</summary>
public abstract class CameraSystemTriggerBase : BehaviourBase
{
    public enum TriggerColliderType { Box = 0, Sphere = 1, ConvexMesh = 2 }

    [Authored] private TriggerColliderType _triggerColliderType;

    /// <summary>The form of a convex volume.</summary>
    [Authored] private Mesh? _mesh;

    // For the level editor.
    [Authored] private Color _volumeColor = new(0, 1, 0, 0.25f);
    [Authored] private bool _renderSolidVolume = true;
    [Authored] private bool _renderOnlyWhenSelected;

    /// <summary>Only who has this tag counts; empty for everybody.</summary>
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

    // --- Life ---------------------------------------------------------------------------------------------------

    protected override void OnStart()
    {
        if (!CameraSystem.Instance.Exists())
        {
            Log.Error($"{this} could not find an instance of CameraSystem!", this);
            Enabled = false;
            return;
        }
        // First: who stands here already enters as soon as there is a collider.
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

    /// <summary>A volume that is switched off lets go of the camera. Its routines have ended by then.</summary>
    protected override void OnDisable()
    {
        if (!SceneObject.Active)
            Leave();
    }

    protected override void OnDestroy() => _collider.OrNull()?.Destroy();

    // --- Who comes and goes -------------------------------------------------------------------------------------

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

    // --- Gates --------------------------------------------------------------------------------------------------

    /// <summary>On and off with the gates, while somebody stays inside. A running transition is left to end.</summary>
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
