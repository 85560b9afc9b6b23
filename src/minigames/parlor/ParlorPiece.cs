/// <summary>A card or tile that glides over the table and is turned over.</summary>
public abstract class ParlorPiece : BehaviourBase
{
    private Routine? _move;

    /// <summary>Begins a move, and ends the one before.</summary>
    protected Routine Move(IEnumerator steps)
    {
        StopMove();
        return _move = StartRoutine(steps);
    }

    protected void StopMove() => StopRoutine(_move);

    protected IEnumerator Glide(Vector3 to, Quaternion turned, float seconds)
    {
        var (from, before) = (Transform.Position, Transform.Rotation);
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            float share = time / seconds;
            (Transform.Position, Transform.Rotation) = (Maths.Lerp(from, to, share), Rotations.Slerp(before, turned, share));
            yield return null;
        }
        (Transform.Position, Transform.Rotation) = (to, turned);
    }

    /// <summary>Turns a piece that lies with its face down.</summary>
    /// <param name="riseHeight">Half of it is how high the piece rises.</param>
    protected IEnumerator TurnOver(float riseHeight, float seconds)
    {
        var place = Transform.Position;
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            float share = time / seconds;
            Transform.Rotation = Rotations.FromAngles(0, 0, 180 * (1 - share));
            Transform.Position = place + new Vector3(0, riseHeight / 2 * MathF.Sin(MathF.PI * share), 0);
            yield return null;
        }
        (Transform.Position, Transform.Rotation) = (place, Quaternion.Identity);
    }
}
