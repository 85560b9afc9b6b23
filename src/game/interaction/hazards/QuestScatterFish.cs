/// <summary>
/// A fish that swims away around its place whenever the player comes near, until the player has caught it. The fish is the interactable
/// below this object.
/// </summary>
public class QuestScatterFish : ManagedBehaviour
{
    private const float LeastAngle = 65, MostAngle = 90;

    /// <summary>In metres a second.</summary>
    [Authored] private float _moveSpeed = 15;

    /// <summary>In radians a second.</summary>
    [Authored] private float _turnSpeed = 30;
    [Authored] private float _stoppingDistance = 1;

    /// <summary>The fish flees from players who are nearer than this.</summary>
    [Authored] private float _scatterDistance = 4;

    /// <summary>How much faster than usual the fish starts.</summary>
    [Authored] private float _burstMultiplier = 3;

    private Interactable? _interactable;
    private Transform? _fish;
    private Animator? _animator;
    private Vector3 _moveTo, _moveDir;
    private float _burst;
    private bool _moving, _finished;

    protected override void MStartAfterLocal()
    {
        base.MStartAfterLocal();
        _interactable = GetInChildren<Interactable>();
        if (_interactable.OrNull() is not { } interactable
            || InteractableChartData.GetDefComponentWithDefID<InteractableDefComponent>(interactable.interactableDefId) is not { } def)
            return;
        _fish = interactable.Transform;
        _animator = GetInChildren<Animator>();
        float range = Get<SphereCollider>().OrNull()?.Radius ?? def.interactRange;
        var way = Rotations.FromAngles(0, Rng.Range(0f, 360f), 0);
        _moveTo = Transform.Position + Vector3.Transform(Vector3.UnitZ, way) * (range - def.interactRange - _stoppingDistance);
        (_fish.Position, _fish.Rotation) = (_moveTo, Rotations.FromAngles(0, Rng.Range(0f, 360f), 0));
        this.Listen<InteractableInteractedMessage>(OnInteractableInteracted);
    }

    private void OnInteractableInteracted(InteractableInteractedMessage message) =>
        _finished |= message.InteractableMessage == Interactable.EInteractableMessage.Finish
            && ReferenceEquals(InteractionManager.instance.OrNull()?.CurrentInteractable, _interactable);

    protected override void MUpdate()
    {
        if (_finished || !_fish.Exists() || Avatar_Local.instance.OrNull() is not { } player || !SceneObject.Active)
            return;
        if (_moving && Vector3.Distance(_fish.Position, _moveTo) > _stoppingDistance)
            Swim(_fish);
        else if (Vector3.DistanceSquared(player.Transform.Position, _fish.Position) < _scatterDistance * _scatterDistance)
            Flee(_fish, player.Transform.Position);
        else if (_moving)
        {
            _moving = false;
            _animator.OrNull()?.SetFloat("Blend", 0);
        }
    }

    private void Swim(Transform fish)
    {
        fish.Rotation = Rotations.Look(Maths.RotateTowards(fish.Forward, _moveDir, _turnSpeed * Clock.DeltaTime * Maths.ToDegrees));
        fish.Position = Maths.MoveTowards(fish.Position, _moveTo, _burst * _moveSpeed * Clock.DeltaTime);
        if (_burst <= 1)
            return;
        _animator.OrNull()?.SetFloat("Blend", _burst / _burstMultiplier);
        _burst -= Clock.DeltaTime;
    }

    /// <summary>Swims to one of two places around the middle: the one that is farther from the player.</summary>
    private void Flee(Transform fish, Vector3 player)
    {
        float angle = Rng.Range(LeastAngle, MostAngle);
        Vector3 one = Around(angle), other = Around(-angle);
        _moveTo = Vector3.DistanceSquared(one, player) > Vector3.DistanceSquared(other, player) ? one : other;
        _moveDir = ((_moveTo - fish.Position) with { Y = 0 }).Normalized();
        (_burst, _moving) = (_burstMultiplier, true);
    }

    private Vector3 Around(float angle) =>
        Transform.Position + Vector3.Transform(_moveTo - Transform.Position, Rotations.FromAngles(0, angle, 0));
}
