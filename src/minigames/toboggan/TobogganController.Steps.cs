// The forces on the sled in each physics step.
public partial class TobogganController
{
    /// <summary>The seconds in which the rider leans into a bend.</summary>
    private const float LeanSeconds = 0.15f;

    protected override void OnFixedUpdate()
    {
        if (!IsRunning || !HasRider)
        {
            // TobogganSounds still reads this value after the finish, so an old force must not
            // stay in it.
            Scratching = 0;
            return;
        }
        // Comes first, because the steps below read the slope and IsGrounded from it. When the
        // sphere finds no ground, groundSlopeDir keeps its last direction.
        groundChecker.CheckGround();
        Turn();
        Slide();
        Straighten();
        // The length of groundSlopeDir itself changes with the steepness. Normalized, only the
        // degrees count: 20 degrees at a force of 50 push with 1000.
        rigidbody.Push(groundChecker.groundSlopeDir.Normalized() * groundChecker.groundSlopeAngle * extraSlopeForce);
        CheckIfStuck();
        hitAnimTimer = MathF.Max(0, hitAnimTimer - Clock.DeltaTime);
    }

    private void Turn()
    {
        float axis = TobogganGameManager.InputBlocked ? 0 : TamselInputManager.InputPlayer.Axis(InputMapConsts.SledTurn);
        if (axis != 0)
            rigidbody.Twist(Transform.Up * axis * turnForce);
        destinationTurnBlend = axis;
        var animator = spawnedActor!.BodyAnimator!;
        animator.SetFloat("RideBlend",
            Maths.SmoothDamp(animator.GetFloat("RideBlend"), destinationTurnBlend, ref turnVelocity, LeanSeconds, Clock.DeltaTime));
    }

    /// <summary>The runners resist sliding sideways, and throw up snow.</summary>
    private void Slide()
    {
        var (velocity, right) = (rigidbody.Velocity, Transform.Right);
        float force = -Vector3.Dot(velocity, right) * snowForce;
        Scratching = groundChecker.IsGrounded ? MathF.Abs(force) : 0;
        if (!groundChecker.IsGrounded)
            force = 0;
        rigidbody.Push(right * force);
        // A force across the way would only slow the sled down. This part leads its speed into the new direction.
        float ahead = Vector3.Dot(velocity, Transform.Forward), aside = Vector3.Dot(velocity, right);
        // Sliding aside at 3 and ahead at 15 with a snowForce of 10, the side force of 30 takes 30
        // * 3 = 90 of power. With a carving of 0.8 this push is 4.8 and gives back 4.8 * 15 = 72,
        // which is 80 %. The limit keeps the division from blowing up at low speed.
        if (ahead > 1)
            rigidbody.Push(Transform.Forward * (carving * -force * aside / ahead));
        if (!snowFx.Exists())
            return;
        snowFx.Emits = Scratching > 0;
        snowFx.Rate = emissionMultiplier * Scratching;
    }

    private void Straighten()
    {
        // The cross product is the axis that tips the sled upright, and it shrinks to zero as the
        // sled gets level.
        if (!groundChecker.IsGrounded)
            rigidbody.Twist(Vector3.Cross(Transform.Up, Vector3.UnitY) * levelingForce);
        angleBetweenSlopeAndSled = Maths.SignedAngle(Transform.Forward, groundChecker.groundSlopeDir, Transform.Up);
        rigidbody.Twist(Transform.Up * correctiveTurnForce * angleBetweenSlopeAndSled);
    }

    private void CheckIfStuck()
    {
        _velocity = rigidbody.Velocity.LengthSquared();
        bool hasFallen = Transform.Position.Y < ResetLocators.Min(static locator => locator.Position.Y) - DeepestFall;
        _standing = _velocity < resetVelocity ? _standing + Clock.DeltaTime : 0;
        // Until the sled has once been fast, only a fall or LongestStand gets past here, so a slow
        // start causes no reset.
        if (!_achievedMinimumVelocity && !hasFallen && _standing < LongestStand)
        {
            _achievedMinimumVelocity = _velocity >= minimumVelocity;
            return;
        }
        if (_standing >= LongestStop || hasFallen)
        {
            // Makes IsRunning false, so the next steps return early and can't start a second
            // Reset. The routine itself sets the state back.
            Game.gameState = TobogganGameManager.GameState.Reseting;
            (_achievedMinimumVelocity, _standing) = (false, 0);
            StartRoutine(Reset());
        }
        else if (Transform.Up.Y < uprightStuckCheckVal)
        {
            // An Up.Y below 0.5 is a tilt of more than 60 degrees. Ten steps at 0.9 leave about 35
            // % of the speed.
            rigidbody.Velocity *= uprightStuckSlowVal;
            rigidbody.Spin *= uprightStuckSlowVal;
        }
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        // Only the speed of the impact counts. Sliding along the snow is no hit, however fast it is.
        float hit = MathF.Abs(Vector3.Dot(collision.RelativeVelocity, collision.Normal));
        if (hit < hitAnimMinMagnitude || hitAnimTimer > 0 || !HasRider)
            return;
        hitAnimTimer = hitAnimInterval;
        if (hitAnimMinMagnitude == hitAnimMaxMagnitude)
            return;
        var animator = spawnedActor!.BodyAnimator!;
        if (animator.LayerIndex("RideHit") is >= 0 and var layer)
        {
            // With limits of 3 and 12, a hit of 10 weighs 0.78, while one of 5 comes to 0.22 and
            // is raised to 0.5.
            animator.SetLayerWeight(layer, MathF.Max(0.5f, Maths.InverseLerp(hitAnimMinMagnitude, hitAnimMaxMagnitude, hit)));
            animator.SetTrigger("RideHit");
        }
    }
}
