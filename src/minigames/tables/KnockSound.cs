/// <summary>Lets a die or a ball be heard when it hits something.</summary>
public class KnockSound : BehaviourBase
{
    /// <summary>In seconds. Things that roll touch the table again and again.</summary>
    private const float Pause = 0.09f;

    [Authored] private TamselAudioInfo _knock = new();

    /// <summary>Slower things make no sound. In metres per second.</summary>
    [Authored] private float _leastSpeed = 0.5f;

    private double _next;

    protected override void OnCollisionEnter(Collision collision)
    {
        if (Clock.Time < _next || MathF.Abs(Vector3.Dot(collision.RelativeVelocity, collision.Normal)) < _leastSpeed)
            return;
        _next = Clock.Time + Pause;
        _knock.Play(SceneObject);
    }
}
