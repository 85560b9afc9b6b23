using EInteractableMessage = Interactable.EInteractableMessage;

/// <summary>A bolt of light. It waits in the ring of a <see cref="SpellBoltContainer"/> until it is fired.</summary>
public class SpellBoltController : ManagedBehaviour
{
    private const float Near = 0.1f, HitSeconds = 0.1f;
    /// <summary>The longest way that a bolt flies, as a multiple of the straight one.</summary>
    private const float LongestDetour = 2;

    private bool _hitSomething;
    private Collider? _collider;
    private Vector3 _homingPosition;
    private bool _isHoming;

    public bool IsLaunching { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        _collider = Get<Collider>();
        SetLaunching(false);
    }

    /// <summary>A bolt that waits touches nothing. So it also hits what was near it before it flew.</summary>
    private void SetLaunching(bool isLaunching)
    {
        IsLaunching = isLaunching;
        foreach (var collider in SceneObject.GetAllInChildren<Collider>(inactive: true))
            collider.Enabled = isLaunching;
    }

    /// <param name="callback">Called with the number of the bolt when it has arrived, or has hit something.</param>
    public IEnumerator MoveToTarget(Action<int> callback, int index, Vector3 targetPosition, float moveSpeed, float homingStrength)
    {
        Transform.Rotation = Rotations.Look(targetPosition - Transform.Position);
        _hitSomething = false;
        SceneObject.SetParent(null);
        SetLaunching(true);
        yield return null;
        // In long frames, a bolt that was drawn aside could miss the end of its way again and again.
        float left = LongestDetour * Vector3.Distance(Transform.Position, targetPosition);
        while (!_hitSomething && left > 0 && Vector3.DistanceSquared(Transform.Position, targetPosition) > Near * Near)
        {
            float step = moveSpeed * Clock.DeltaTime;
            left -= step;
            var next = Maths.MoveTowards(Transform.Position, targetPosition, step);
            if (_isHoming)
                next = Vector3.Lerp(next, Maths.MoveTowards(Transform.Position, _homingPosition, step), homingStrength);
            Transform.Position = next;
            yield return null;
        }
        callback(index);
    }

    /// <summary>Called when the bolt is back in its ring.</summary>
    public void Rest()
    {
        SetLaunching(false);
        _isHoming = false;
    }

    public void SetHomingTarget(Vector3 newTarget)
    {
        if (!_isHoming)
            (_homingPosition, _isHoming) = (newTarget, true);
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!IsLaunching || _hitSomething)
            return;
        var target = other.SceneObject.Get<SpellBoltTarget>();
        if (ControllerBase.IsLocalActor(other) || other.IsTrigger && !target.Exists())
        {
            _collider.OrNull()?.Ignore(other);
            return;
        }
        _hitSomething = true;
        if (target.Exists())
            GCR.instance.OrFail().StartRoutine(HitTarget(target.Get<Interactable>()));
    }

    private static IEnumerator HitTarget(Interactable? inInteractable)
    {
        // Two bolts can hit one after the other. The second one changes nothing, even if the server hasn't answered the first one yet.
        if (!inInteractable.Exists() || inInteractable.isSnoozing || inInteractable.interacting
            || InteractionManager.instance.OrNull() is { AwaitsFinish: true } manager && ReferenceEquals(manager.CurrentInteractable, inInteractable))
            yield break;
        inInteractable.RequestInteraction(EInteractableMessage.Start);
        yield return Wait.Seconds(HitSeconds);
        if (inInteractable.Exists())
            inInteractable.RequestInteraction(inInteractable.isSnoozing ? EInteractableMessage.Cancel : EInteractableMessage.Finish);
    }
}
