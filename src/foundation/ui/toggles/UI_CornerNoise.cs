/// <summary>Makes the corners of a shape wobble.</summary>
[NotYetUsed("For shapes that wobble when the pointer is over them.")]
public class UI_CornerNoise : BehaviourBase, IPointerEnter, IPointerExit
{
    public enum PlayMode { OnEnable = 0, OnPointerEnter = 5, Manual = 10 }

    private const float TransitionSeconds = 0.25f;
    /// <summary>
    /// Compared with a squared length, so it stands for a scale of about 0.00001.
    /// </summary>
    private const float Still = 1e-10f;

    [Authored] private Shape? _rectangle;
    [Authored] private Vector2 _moveScale = new(10);
    [Authored] private float _speedScale = 1;
    [Authored] private PlayMode _playMode;

    /// <summary>
    /// The corners at rest, read again at each enabling. Every frame adds its noise to these and
    /// not to the last result, so the shape can't drift away.
    /// </summary>
    private readonly Vector2[] _originalCorners = new Vector2[4];
    private Vector2 _currentMoveScale;

    private Shape? Rectangle => _rectangle.OrNull() ?? (_rectangle = Get<Shape>());

    protected override void OnEnable()
    {
        // Must come before the noise starts, or displaced corners would be stored as the resting
        // ones.
        Rectangle.OrNull()?.Corners.CopyTo(_originalCorners, 0);
        if (_playMode == PlayMode.OnEnable)
            BeginNoise(TransitionSeconds);
    }

    protected override void OnDisable()
    {
        if (_playMode == PlayMode.OnEnable)
            EndNoise(0);
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (_playMode == PlayMode.OnPointerEnter)
            BeginNoise(TransitionSeconds);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        if (_playMode == PlayMode.OnPointerEnter)
            EndNoise(TransitionSeconds);
    }

    public void BeginNoise(float inTransitionTime) => MoveTo(_moveScale, inTransitionTime);

    /// <summary>
    /// With a transition, the scale shrinks to zero over several frames. Without one, the corners
    /// are put back within this call.
    /// </summary>
    public void EndNoise(float inTransitionTime)
    {
        if (inTransitionTime > 0)
        {
            MoveTo(Vector2.Zero, inTransitionTime);
            return;
        }
        Tweens.Kill(this);
        // A scale of exactly 0 would make OnUpdate return early and leave the corners displaced.
        // This one has a squared length of 0.000002, which is above Still, so the shape is drawn
        // once more, almost at rest.
        _currentMoveScale = new Vector2(0.001f);
        OnUpdate();
        _currentMoveScale = Vector2.Zero;
    }

    /// <summary>
    /// Starts from the present scale, so leaving during the transition in turns it around without a
    /// jump.
    /// </summary>
    private void MoveTo(Vector2 scale, float seconds)
    {
        Tweens.Kill(this);
        Tweens.To(this, static n => n._currentMoveScale, static (n, now) => n._currentMoveScale = now, scale, seconds);
    }

    protected override void OnUpdate()
    {
        // A shape at rest isn't rebuilt.
        if (_currentMoveScale.LengthSquared() < Still || Rectangle.OrNull() is not { } rectangle)
            return;
        float time = Clock.Wrap(Clock.RealTime) * _speedScale;
        for (int i = 0; i < 4; i++)
        {
            var corner = _originalCorners[i];
            // Noise of 0.5 means no displacement. With a scale of (10, 10), noise of 0.75 moves
            // the corner by (2.5, 2.5). The corner's own position is part of the noise
            // coordinates, so corners at different places move differently.
            rectangle.Corners[i] = corner + _currentMoveScale * (Noise.At(corner.X + time, corner.Y + time) - 0.5f);
        }
        rectangle.Rebuild();
    }
}
