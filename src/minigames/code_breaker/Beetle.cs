/// <summary>A beetle that carries an ingredient from the wheel to its place above the cauldron.</summary>
public class Beetle : BehaviourBase
{
    public enum BeetleState
    {
        Empty = 0,

        /// <summary>On the way to an ingredient that falls from the wheel.</summary>
        Catching = 1,
        Holding = 2,
    }

    private const float FlightSeconds = 0.25f, ShortestFlight = 0.1f, ThrowHeight = 0.7f;

    /// <summary>The share of the way to its holder that a held ingredient moves in a sixtieth of a second.</summary>
    private const float Grip = 0.6f;

    private static readonly Vector3 _joy = new(0.22f, -0.18f, 0.22f);

    public Transform holder;
    public Animator? beetleAnimator;

    /// <summary>The part that is tapped.</summary>
    public Collider? touchCollision;
    public Collider? beetleBodyCollision;
    public Visual? beetleRenderer;

    /// <summary>Shows that the beetle is happy with its ingredient.</summary>
    public ParticleEffect? joyEffect;

    /// <summary>How strongly the beetle throws into the cauldron.</summary>
    public float pushScale = 10;

    /// <summary>False in the tutorial: the player can neither choose the beetle nor unload it.</summary>
    public bool canDiscard = true;

    private RigidBody _rigidbody = null!;
    private CodeBreakerIngredient? _ingredient;
    private Vector3 _startingPosition;
    private BeetleState _state;

    /// <summary>The position in the row, from 0.</summary>
    public int CodeIndex { get; set; }

    public bool IsEmpty => _state == BeetleState.Empty;
    public bool IsCatching => _state == BeetleState.Catching;
    public CodeColor Color => !IsEmpty && _ingredient.Exists() ? _ingredient.color : CodeColor.None;

    protected override void OnCreate()
    {
        base.OnCreate();
        _rigidbody = GetInChildren<RigidBody>(inactive: true)!;
        _startingPosition = Transform.Position;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (!beetleAnimator.Exists())
            return;
        beetleAnimator.Play("Idle", 0, startAt: Rng.Value);
        beetleAnimator.SetFloat("SpeedScale", Rng.Range(0.9f, 1.1f));
    }

    protected override void OnUpdate()
    {
        if (_state != BeetleState.Holding || !_ingredient.Exists())
            return;
        float kept = MathF.Pow(1 - Grip, Clock.DeltaTime * 60);
        _ingredient.Transform.LocalPosition *= kept;
    }

    /// <summary>The player has tapped the beetle: it gives its ingredient back, or gets ready to catch the next one.</summary>
    public void Tap()
    {
        if (_state == BeetleState.Holding)
            DiscardIngredient();
        else if (IsEmpty && canDiscard)
            CoreMessageManager.SendMessage(new BeetleSelectedMessage(this));
    }

    public void SetMaterial(Material? material)
    {
        if (beetleRenderer.Exists() && material.Exists())
            beetleRenderer.Material = material;
    }

    public void CatchIngredient(CodeBreakerIngredient ingredient, Vector3 point)
    {
        (_ingredient, _state) = (ingredient, BeetleState.Catching);
        MoveTo(point, snap: false);
    }

    public void MoveTo(Vector3 point, bool snap)
    {
        if (snap)
        {
            Transform.Position = point;
            return;
        }
        if (Vector3.Distance(_rigidbody.Pose.Position, point) > ShortestFlight)
            CodeBreakerAudio.PlayBeetleMove();
        Tweens.Kill(_rigidbody);
        CodeBreakerIngredient.MoveBody(_rigidbody, point, FlightSeconds).Eased(Ease.OutQuad).OnComplete(Arrive);
    }

    private void Arrive()
    {
        if (_state != BeetleState.Catching)
            return;
        _state = BeetleState.Holding;
        if (_ingredient.Exists())
        {
            _ingredient.SetPhysics(kinematic: true, colliderEnabled: false);
            // The holder carries the ingredient now, and not the physics.
            _ingredient.RigidBody.OrNull()?.Enabled = false;
            _ingredient.SceneObject.SetParent(holder.SceneObject);
        }
        ShowJoy();
        ReturnBeetleToSpawnPosition(FlightSeconds);
    }

    /// <summary>The beetle hops, and the effect plays.</summary>
    public void ShowJoy()
    {
        if (beetleAnimator.Exists())
        {
            Tweens.Kill(beetleAnimator.Transform, complete: true);
            beetleAnimator.Transform.PunchScale(_joy, 0.5f, vibrato: 4, elasticity: 0.6f);
        }
        joyEffect.OrNull()?.Restart();
    }

    public void ReturnBeetleToSpawnPosition(float delay)
    {
        Tweens.Kill(_rigidbody);
        CodeBreakerIngredient.MoveBody(_rigidbody, _startingPosition, FlightSeconds).Eased(Ease.OutQuad).After(delay)
            .OnStart(CodeBreakerAudio.PlayBeetleMove);
    }

    public void DiscardIngredient()
    {
        if (!canDiscard)
            return;
        if (Release(colliderOn: false).OrNull() is { } ingredient)
        {
            // The wheel takes it back without physics.
            ingredient.RigidBody.OrNull()?.Enabled = false;
            CoreMessageManager.SendMessage(new IngredientDiscardedMessage(ingredient));
            CodeBreakerAudio.PlayBeetleDiscardIngredient();
        }
        _state = BeetleState.Empty;
    }

    /// <summary>Throws the ingredient into the cauldron.</summary>
    /// <param name="target">A point that the ingredient comes down at.</param>
    /// <param name="flying">The ingredients that the others have thrown. They pass through each other, so that none misses the pot.</param>
    public void ThrowInto(Vector3 target, List<Collider> flying)
    {
        var thrown = _ingredient.OrNull();
        DropIngredient(Aim(target - holder.Position), colliderOn: true);
        if (!thrown.Exists() || thrown.Collider.OrNull() is not { } collider)
            return;
        thrown.RigidBody.OrNull()?.Drag = 0;
        foreach (var other in flying)
        {
            if (other.Exists())
                collider.Ignore(other);
        }
        flying.Add(collider);
    }

    /// <summary>The direction in which a throw with the beetle's strength ends at a place.</summary>
    private Vector3 Aim(Vector3 way)
    {
        float rise = ThrowHeight * pushScale, gravity = -Physics.Gravity.Y;
        float seconds = (rise + MathF.Sqrt(MathF.Max(0, rise * rise - 2 * gravity * way.Y))) / gravity;
        return way with { Y = 0 } / (seconds * pushScale);
    }

    public void DropIngredient(Vector3 direction, bool colliderOn)
    {
        if (_state == BeetleState.Catching)
            ReturnBeetleToSpawnPosition(0);
        if (Release(colliderOn).OrNull() is { } ingredient)
        {
            foreach (var own in (Collider?[])[touchCollision, beetleBodyCollision])
            {
                if (own.Exists())
                    ingredient.Collider.OrNull()?.Ignore(own);
            }
            ingredient.Push((direction + new Vector3(0, ThrowHeight, 0)) * pushScale);
            ShowJoy();
        }
        _state = BeetleState.Empty;
    }

    private CodeBreakerIngredient? Release(bool colliderOn)
    {
        var ingredient = _ingredient.OrNull();
        _ingredient = null;
        if (!ingredient.Exists())
            return null;
        ingredient.SceneObject.SetParent(null);
        if (ingredient.RigidBody.OrNull() is { } body)
        {
            Tweens.Kill(body);
            body.Enabled = true;
        }
        ingredient.SetPhysics(kinematic: false, colliderOn);
        return ingredient;
    }
}
