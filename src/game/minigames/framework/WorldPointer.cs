/// <summary>While it is switched on, the pointer finds things in the world, such as arrows to click or blocks to drag.</summary>
public sealed class WorldPointer : BehaviourBase
{
    /// <summary>The layers of these things.</summary>
    [Authored] private LayerMask _layers = LayerMask.All;

    /// <summary>False for places that take other keys.</summary>
    [Authored] private bool _movesByKeys = true;

    private ColliderTargets? _targets;
    private KeyPointer? _keys;

    // All games add a component of the same kind to this camera, and the pointer asks only the first one. So it must not stay.
    protected override void OnEnable()
    {
        _targets = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.SceneObject.Add<ColliderTargets>(it => it.Layers = _layers);
        if (_movesByKeys)
            _keys = SceneObject.Add<KeyPointer>();
    }

    protected override void OnDisable()
    {
        _targets.OrNull()?.Destroy();
        _keys.OrNull()?.Destroy();
        (_targets, _keys) = (null, null);
    }
}
