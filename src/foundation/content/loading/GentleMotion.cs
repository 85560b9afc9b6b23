/// <summary>Sways an element of the interface back and forth, so that a screen that waits is alive.</summary>
public class GentleMotion : BehaviourBase
{
    /// <summary>How far it goes to either side, in points.</summary>
    public Vector2 way;

    /// <summary>How much it grows and shrinks, as a share of its size.</summary>
    public float scale;

    /// <summary>Of one round.</summary>
    public float seconds = 2;

    /// <summary>Where in its round it begins, from 0 to 1.</summary>
    public float phase;

    private Vector2 _home;

    protected override void OnCreate() => _home = ((Rect)Transform).AnchoredPosition;

    protected override void OnUpdate()
    {
        float wave = MathF.Sin((Clock.UnscaledTime / seconds + phase) * MathF.Tau);
        if (way != Vector2.Zero)
            ((Rect)Transform).AnchoredPosition = _home + way * wave;
        if (scale != 0)
            Transform.LocalScale = Vector3.One * (1 + scale * wave);
    }
}
