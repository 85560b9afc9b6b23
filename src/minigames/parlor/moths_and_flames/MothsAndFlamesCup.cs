/// <summary>The dealer's cup. It sweeps the dice out of the air and comes down over them.</summary>
public class MothsAndFlamesCup : BehaviourBase
{
    private const float SweepSeconds = 0.55f, FallSeconds = 0.16f, LiftSeconds = 0.35f, ShakeAngle = 7, Reach = 0.3f;

    /// <summary>The place on the table where the cup comes down.</summary>
    [Authored] private Transform _middle;

    /// <summary>What the cup leaves behind while the dealer swings it.</summary>
    [Authored] private ParticleEffect _cupTrailFX;

    private Pose _home;

    public Vector3 Landing => _middle.Position;

    public void Init() => _home = Transform.Pose;

    /// <summary>Takes the dice on the way from one side of the table to the other.</summary>
    public IEnumerator Scoop(MothsAndFlamesDice[] dice)
    {
        _cupTrailFX.Emits = true;
        float height = dice[0].RiseHeight + dice[0].initialPosition.Y;
        Vector3 from = _home.Position with { Y = height }, to = dice[^1].initialPosition with { Y = height } + new Vector3(-Reach, 0, 0);
        yield return Glide(_home.Position, from, SweepSeconds / 2, 0, -80);
        for (float time = 0; time < SweepSeconds; time += Clock.DeltaTime)
        {
            Transform.Position = Maths.Lerp(from, to, time / SweepSeconds);
            foreach (var die in dice)
            {
                if (die.Transform.Position.X > Transform.Position.X - Reach / 2)
                    die.Catch();
            }
            yield return null;
        }
        foreach (var die in dice)
            die.Catch();
        var above = Landing with { Y = height };
        yield return Glide(to, above, SweepSeconds / 2, -80, 0);
        yield return Glide(above, Landing, FallSeconds, 0, 0);
        _cupTrailFX.Emits = false;
    }

    /// <summary>Keeps the player in suspense.</summary>
    public IEnumerator Shake(float seconds)
    {
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            Transform.Rotation = Rotations.FromAngles(0, 0, ShakeAngle * MathF.Sin(time * 40) * (1 - time / seconds));
            yield return null;
        }
    }

    /// <summary>Lifts the cup and puts it back to its place.</summary>
    public IEnumerator Lift()
    {
        var above = Landing + new Vector3(0, 0.45f, 0.2f);
        yield return Glide(Landing, above, LiftSeconds, 0, 25);
        yield return Glide(above, _home.Position, LiftSeconds, 25, 0);
    }

    public void PutBack()
    {
        _cupTrailFX.Emits = false;
        Transform.Pose = _home;
    }

    private IEnumerator Glide(Vector3 from, Vector3 to, float seconds, float fromAngle, float toAngle)
    {
        for (float time = 0; time < seconds; time += Clock.DeltaTime)
        {
            Place(time / seconds);
            yield return null;
        }
        Place(1);

        void Place(float share)
        {
            Transform.Position = Maths.Lerp(from, to, Maths.SmoothStep(0, 1, share));
            Transform.Rotation = Rotations.FromAngles(0, 0, Maths.Lerp(fromAngle, toAngle, share));
        }
    }
}
