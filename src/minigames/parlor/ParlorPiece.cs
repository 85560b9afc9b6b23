/// <summary>A card or tile that glides over the table and is turned over.</summary>
public abstract class ParlorPiece : BehaviourBase
{
    private const float FlipRise = 0.16f;

    protected IEnumerator Glide(Vector3 to, Quaternion turned, float seconds)
    {
        var (from, before) = (Transform.Position, Transform.Rotation);
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            float share = Maths.SmoothStep(0, 1, time / seconds);
            (Transform.Position, Transform.Rotation) = (Maths.Lerp(from, to, share), Rotations.Slerp(before, turned, share));
            yield return null;
        }
        (Transform.Position, Transform.Rotation) = (to, turned);
    }

    /// <summary>Turns a piece that lies with its face down.</summary>
    protected IEnumerator TurnOver(float seconds)
    {
        var place = Transform.Position;
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            float share = time / seconds;
            Transform.Rotation = Rotations.FromAngles(0, 0, 180 * (1 - share));
            Transform.Position = place + new Vector3(0, FlipRise * MathF.Sin(MathF.PI * share), 0);
            yield return null;
        }
        (Transform.Position, Transform.Rotation) = (place, Quaternion.Identity);
    }
}
