/// <summary>Makes its element as large as its contents ask for, between two limits.</summary>
public class KxContentSizeFitter : BehaviourBase, IFitter
{
    /// <summary>What a fitter goes by.</summary>
    public enum FitMode
    {
        /// <summary>The size is left alone.</summary>
        Unconstrained = 0,
        MinSize = 1,
        PreferredSize = 2,
    }

    [Authored] private FitMode _horizontalFit;
    [Authored] private float _minWidth;
    [Authored] private float _maxWidth = float.PositiveInfinity;
    [Authored] private FitMode _verticalFit;
    [Authored] private float _minHeight;
    [Authored] private float _maxHeight = float.PositiveInfinity;

    public FitMode horizontalFit { get => _horizontalFit; set => Change(ref _horizontalFit, value); }
    public FitMode verticalFit { get => _verticalFit; set => Change(ref _verticalFit, value); }

    // Never below 0.
    public float MinWidth { get => _minWidth; set => Change(ref _minWidth, Math.Max(value, 0)); }
    public float MaxWidth { get => _maxWidth; set => Change(ref _maxWidth, Math.Max(value, 0)); }
    public float MinHeight { get => _minHeight; set => Change(ref _minHeight, Math.Max(value, 0)); }
    public float MaxHeight { get => _maxHeight; set => Change(ref _maxHeight, Math.Max(value, 0)); }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetDirty();
    }

    protected override void OnEnable() => SetDirty();

    protected override void OnDisable() => Layout.Mark(Rect);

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
        var (least, most) = axis == 0 ? (_minWidth, _maxWidth) : (_minHeight, _maxHeight);
        var asked = Layout.SizeOf(Rect, axis);
        Rect.SetSize(axis, Math.Max(least, Math.Min(mode == FitMode.MinSize ? asked.Min : asked.Preferred, most)));
    }
}
