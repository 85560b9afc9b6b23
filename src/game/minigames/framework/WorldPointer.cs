/// <summary>While it is switched on, the pointer finds things in the world, such as arrows to click or blocks to drag.</summary>
public sealed class WorldPointer : BehaviourBase
{
    private ColliderTargets? _targets;

    // Tables add a component of the same kind to this camera, and the pointer asks only the first one. So this one must not stay.
    protected override void OnEnable() => _targets = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.SceneObject.Add<ColliderTargets>();

    protected override void OnDisable()
    {
        _targets.OrNull()?.Destroy();
        _targets = null;
    }
}
