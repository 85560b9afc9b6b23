/// <summary>Makes its element as large as its contents ask for. It grows and shrinks there instead of jumping.</summary>
public class KxSmoothContentSizeFitter : BehaviourBase, IFitter
{
    public enum FitMode { Unconstrained = 0, MinSize = 1, PreferredSize = 2 }

    [Authored] private float _animationTime = 0.25f;
    [Authored] private FitMode _horizontalFit;
    [Authored] private FitMode _verticalFit;

    // Below 0 for no limit.
    [Authored] private float _maxHorizontalSize = -1;
    [Authored] private float _maxVerticalSize = -1;

    /// <summary>Off, it takes each new size at once.</summary>
    public bool animationEnabled = true;

    private readonly Tween?[] _glides = new Tween?[2];
    private Vector2 _currentTargetSize = new(float.PositiveInfinity);

    public FitMode horizontalFit { get => _horizontalFit; set => Change(ref _horizontalFit, value); }
    public FitMode verticalFit { get => _verticalFit; set => Change(ref _verticalFit, value); }

    private void Change(ref FitMode field, FitMode value)
    {
        if (field == value)
            return;
        field = value;
        SetDirty();
    }

    /// <summary>A glide that was cut short is taken up again.</summary>
    protected override void OnEnable()
    {
        _currentTargetSize = new Vector2(float.PositiveInfinity);
        SetDirty();
    }

    protected override void OnDisable()
    {
        foreach (var glide in _glides)
            glide?.Kill();
        Layout.Mark(Rect);
    }

    public void SetDirty()
    {
        if (IsOn)
            Layout.Mark(Rect);
    }

    void IFitter.Fit(int axis)
    {
        var mode = axis == 0 ? _horizontalFit : _verticalFit;
        if (mode == FitMode.Unconstrained)
            return;
        float most = axis == 0 ? _maxHorizontalSize : _maxVerticalSize;
        var asked = Layout.SizeOf(Rect, axis);
        float size = mode == FitMode.MinSize ? asked.Min : asked.Preferred;
        if (most >= 0)
            size = Math.Min(size, most);
        if (size == _currentTargetSize[axis])
            return;
        _currentTargetSize[axis] = size;
        _glides[axis]?.Kill();
        if (animationEnabled)
            _glides[axis] = Tweens.Run(Rect.Size[axis], size, _animationTime, now => Rect.SetSize(axis, now), this);
        else
            Rect.SetSize(axis, size);
    }
}
