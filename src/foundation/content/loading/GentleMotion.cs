/// <summary>Moves an element of the interface gently back and forth, so that a waiting screen does not look frozen.</summary>
public class GentleMotion : BehaviourBase
{
    /// <summary>How far the element moves to each side, in points.</summary>
    public Vector2 way;

    /// <summary>How much the element grows and shrinks, as a share of its size.</summary>
    public float scale;

    /// <summary>The duration of one cycle.</summary>
    public float seconds = 2;

    /// <summary>The point of the cycle at which the motion begins, from 0 to 1.</summary>
    public float phase;

    private Vector2 _origin;

    protected override void OnCreate() => _origin = ((Rect)Transform).AnchoredPosition;

    protected override void OnUpdate()
    {
        float wave = (float)Math.Sin((Clock.UnscaledTime / seconds + phase) * Math.Tau);
        if (way != Vector2.Zero)
            ((Rect)Transform).AnchoredPosition = _origin + way * wave;
        if (scale != 0)
            Transform.LocalScale = Vector3.One * (1 + scale * wave);
    }
}
