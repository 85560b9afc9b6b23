// Targets may run straight ahead, or away from the player.
public partial class MoveTo
{
    /// <summary>The square of the distance at which targets notice the player.</summary>
    private const float AvoidDistance = 10000;

    /// <summary>How much slower targets that run away get in each step, because they tire.</summary>
    private const float Tiredness = 2.5f;

    private readonly List<Movement> _targetMovements = [];
    private readonly List<Movement> _otherMovements = [];

    private sealed class Movement
    {
        public Vector2 Direction;
        public float Speed;

        /// <summary>True once the thing has run into a corner. It stays there.</summary>
        public bool IsCornered;
    }

    public void SetupMovingTargets()
    {
        _targetMovements.AddRange(targetLocators.Select(NewMovement));
        _otherMovements.AddRange(nonTargetLocators.Select(NewMovement));
    }

    /// <summary>Things begin roughly towards the middle.</summary>
    private Movement NewMovement(Transform thing)
    {
        var inwards = -PlaceOf(thing);
        float angle = MathF.Atan2(inwards.Y, inwards.X) + Rng.Range(-90f, 90f) * Maths.ToRadians;
        return new() { Direction = new(MathF.Cos(angle), MathF.Sin(angle)), Speed = Rng.Range(targetMoveSpeedMin, targetMoveSpeedMax) };
    }

    private void ForgetTarget(int index) => _targetMovements.RemoveAt(index);

    private void MoveTargets()
    {
        for (int i = 0; i < nonTargetLocators.Count; i++)
            Step(nonTargetLocators[i], _otherMovements[i]);
        for (int i = 0; i < targetLocators.Count; i++)
        {
            var movement = _targetMovements[i];
            if (movement.IsCornered)
                continue;
            if (targetMoveType == ETargetMoveType.PLAYER_BASED)
                Steer(PlaceOf(targetLocators[i]) - PlaceOf(thingToMove), movement);
            movement.IsCornered = Step(targetLocators[i], movement);
        }
    }

    /// <param name="away">From the player to the target.</param>
    private void Steer(Vector2 away, Movement movement)
    {
        if (away == Vector2.Zero || hitTargetsToWin && away.LengthSquared() >= AvoidDistance)
            return;
        movement.Direction = Vector2.Normalize(hitTargetsToWin ? away : -away);
        if (hitTargetsToWin)
            movement.Speed -= Tiredness;
    }

    /// <summary>Moves a thing. It turns round at the edge of the play area.</summary>
    /// <returns>Whether it has come to a corner.</returns>
    private bool Step(Transform thing, Movement movement)
    {
        var place = PlaceOf(thing);
        var (isBesideX, isBesideY) = (MathF.Abs(place.X) > moveDistnceMaxX, MathF.Abs(place.Y) > moveDistnceMaxY);
        var inwards = -new Vector2(MathF.Sign(place.X), MathF.Sign(place.Y)) * MathF.Sign(movement.Speed);
        if (isBesideX)
            movement.Direction.X = MathF.Abs(movement.Direction.X) * inwards.X;
        if (isBesideY)
            movement.Direction.Y = MathF.Abs(movement.Direction.Y) * inwards.Y;
        var way = movement.Direction * movement.Speed * GameSteps.Seconds;
        thing.LocalPosition += new Vector3(way, 0);
        return isBesideX && isBesideY;
    }
}
