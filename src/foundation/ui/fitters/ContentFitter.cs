/// <summary>Base of components that fit an element, or its place in a layout, to the size of its contents.</summary>
public abstract class ContentFitter : BehaviourBase
{
    /// <summary>The size that a fitter uses.</summary>
    public enum FitMode
    {
        /// <summary>The fitter leaves the size as it is.</summary>
        Unconstrained = 0,
        MinSize = 1,
        PreferredSize = 2,
    }

    [Authored] private FitMode _horizontalFit;
    [Authored] private FitMode _verticalFit;

    public FitMode horizontalFit { get => _horizontalFit; set => Change(ref _horizontalFit, value); }
    public FitMode verticalFit { get => _verticalFit; set => Change(ref _verticalFit, value); }

    /// <summary>The mode of an axis: 0 for the width, 1 for the height.</summary>
    protected FitMode ModeOf(int axis) => axis == 0 ? _horizontalFit : _verticalFit;

    /// <summary>Measures the contents on an axis.</summary>
    /// <returns>False if the fitter leaves this axis as it is.</returns>
    protected bool TryMeasure(int axis, out float size)
    {
        var mode = ModeOf(axis);
        var wanted = mode == FitMode.Unconstrained ? default : Layout.SizeOf(Rect, axis);
        size = mode == FitMode.MinSize ? wanted.Min : wanted.Preferred;
        return mode != FitMode.Unconstrained;
    }

    /// <summary>Changes a setting and updates the layout if the value is new.</summary>
    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetDirty();
    }

    protected override void OnEnable() => SetDirty();

    protected override void OnDisable() => Layout.Mark(Rect);

    /// <summary>Requests an update of the layout.</summary>
    public void SetDirty()
    {
        if (IsOn)
            Layout.Mark(Rect);
    }
}
