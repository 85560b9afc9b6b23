/*
 * Shows one creature at a time on a turntable and swaps it for another on request. SetTarget
 * shrinks the old creature away, shows the loading group and, after a delay, lets Load create the
 * new one from the target's edited copy. When that is built, Show grows it to full size and hands
 * it to the caller. Loading takes time, so the current target serves as the check whether a
 * finished creature is still wanted. Every frame the creature is centred over the axis.
 */
using Kx.Waiters;

/// <summary>
/// Shows a creature on a turntable that is part of another scene.
/// </summary>
[NotYetUsed("For scenes with a turntable of their own. The windows of this game load a UI_Stage_Avatar.")]
public class UI_CreaturePedestal : BehaviourBase
{
    private const float GrowSeconds = 0.25f, LoadDelay = 0.5f;

    /// <summary>Visible while a creature loads.</summary>
    [Authored] private SceneObject _loadingGroup;

    /// <summary>The turntable.</summary>
    [Authored] private Transform _spinGroup;

    private Waiter? _loadWaiter;

    public Transform SpinGroup => _spinGroup;
    public Transform FallbackCameraTarget => _loadingGroup.Transform;
    public ActorBase? SpawnedAvatar { get; private set; }
    public CreatureCustomizationTarget? CreatureCustomizationTarget { get; private set; }

    /// <param name="inTarget">Null removes the creature.</param>
    public void SetTarget(CreatureCustomizationTarget? inTarget, Action<ActorBase?>? inOnCreatureLoaded = null)
    {
        // A load that still waits is dropped first, so quick changes of target create only the
        // last creature.
        _loadWaiter?.Cancel();
        // The target is stored in Load, not here. Asking again for the same target during the
        // delay therefore starts the wait anew, and this shortcut applies only once loading has
        // begun.
        if (inTarget is not null && inTarget == CreatureCustomizationTarget)
        {
            inOnCreatureLoaded?.Invoke(SpawnedAvatar);
            return;
        }
        // The old creature destroys itself when it has shrunk. The fields are cleared at once, so
        // OnUpdate no longer moves it. The shrinking takes 0.25 seconds and the next load waits
        // 0.5, so the two do not overlap.
        if (SpawnedAvatar.OrNull() is { } old)
            old.Transform.TweenScale(0, GrowSeconds).OnComplete(old.SceneObject.Destroy);
        (SpawnedAvatar, CreatureCustomizationTarget) = (null, null);
        _loadingGroup.SetActive(inTarget is not null);
        if (inTarget is not null)
            _loadWaiter = WaitController.DoAfterWait(LoadDelay, () => Load(inTarget, inOnCreatureLoaded));
    }

    private void Load(CreatureCustomizationTarget target, Action<ActorBase?>? loaded)
    {
        if (!this.Exists())
            return;
        // Must be set before the actor is created, because Show compares it with its own target
        // and destroys the creature if they differ.
        CreatureCustomizationTarget = target;
        var actor = SpawnedAvatar = ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, target.ClonedInfo,
            Vector3.Zero, Quaternion.Identity, (built, _) => Show(built, target, loaded));
        if (!actor.Exists())
            return;
        actor.SceneObject.SetParent(_spinGroup.SceneObject);
        actor.Transform.LocalPosition = Vector3.Zero;
        actor.SceneObject.SetLayerBelow(SceneObject.Layer);
    }

    private void Show(SceneObject built, CreatureCustomizationTarget target, Action<ActorBase?>? loaded)
    {
        // Another creature may have been set while this one was loading.
        if (!this.Exists() || !SceneObject.Active || CreatureCustomizationTarget != target)
        {
            // The caller's callback is not invoked for a creature that came too late.
            built.Destroy();
            return;
        }
        _loadingGroup.SetActive(false);
        (built.Transform.LocalRotation, built.Transform.LocalScale) = (Quaternion.Identity, Vector3.Zero);
        built.Transform.TweenScale(1, GrowSeconds);
        loaded?.Invoke(SpawnedAvatar);
    }

    /// <summary>
    /// Runs every frame because the creature is built some time after it is created; until then
    /// Center returns without moving anything.
    /// </summary>
    protected override void OnUpdate() => CreatureCentering.Center(SpawnedAvatar, _spinGroup);

    protected override void OnDestroy() => _loadWaiter?.Cancel();

    public void Hide()
    {
        _loadWaiter?.Cancel();
        SpawnedAvatar.OrNull()?.SceneObject.Destroy();
        (SpawnedAvatar, CreatureCustomizationTarget) = (null, null);
        // Being inactive also makes Show discard a creature that finishes after this.
        SceneObject.SetActive(false);
    }
}
