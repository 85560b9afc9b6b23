/// <summary>While it is switched on, the pointer finds things in the world, such as arrows to click or blocks to drag.</summary>
public sealed class WorldPointer : BehaviourBase
{
    private ColliderTargets? _targets;

    // Other things put targets of their own on this camera, and only the first ones there count. So none may stay behind.
    protected override void OnEnable() => _targets = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull()?.SceneObject.Add<ColliderTargets>();

    protected override void OnDisable()
    {
        _targets.OrNull()?.Destroy();
        _targets = null;
    }
}
