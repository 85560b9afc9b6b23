/// <summary>While it is switched on, the pointer finds things in the world, such as arrows to click or blocks to drag.</summary>
public sealed class WorldPointer : BehaviourBase
{
    protected override void OnEnable() => PlayersCamera.OrNull()?.SceneObject.GetOrAdd<ColliderTargets>().Enabled = true;
    protected override void OnDisable() => PlayersCamera.OrNull()?.Get<ColliderTargets>().OrNull()?.Enabled = false;

    private static Camera? PlayersCamera => PlayerCamera.instance.OrNull()?.CachedCamera;
}
