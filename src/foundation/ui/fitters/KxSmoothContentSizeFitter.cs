/// <summary>Makes an element as large as its contents. The size changes smoothly.</summary>
public class KxSmoothContentSizeFitter : ContentFitter, IFitter
{
    [Authored] private float _animationTime = 0.25f;

    // Negative values mean "no limit".
    [Authored] private float _maxHorizontalSize = -1;
    [Authored] private float _maxVerticalSize = -1;

    /// <summary>If false, the size changes at once.</summary>
    public bool animationEnabled = true;

    /// <summary>The running animation of each axis.</summary>
    private readonly Tween?[] _tweens = new Tween?[2];
    private Vector2 _currentTargetSize = new(float.PositiveInfinity);

    protected override void OnEnable()
    {
        // Disabling has stopped the animations. Forgetting their targets starts them again.
        _currentTargetSize = new Vector2(float.PositiveInfinity);
        base.OnEnable();
    }

    protected override void OnDisable()
    {
        foreach (var tween in _tweens)
            tween?.Kill();
        base.OnDisable();
    }

    void IFitter.Fit(int axis)
    {
        if (!TryMeasure(axis, out float size))
            return;
        float max = axis == 0 ? _maxHorizontalSize : _maxVerticalSize;
        if (max >= 0)
            size = Math.Min(size, max);
        if (size == _currentTargetSize[axis])
            return;
        _currentTargetSize[axis] = size;
        _tweens[axis]?.Kill();
        if (animationEnabled)
            _tweens[axis] = Tweens.Run(Rect.Size[axis], size, _animationTime, now => Rect.SetSize(axis, now), this);
        else
            Rect.SetSize(axis, size);
    }
}
