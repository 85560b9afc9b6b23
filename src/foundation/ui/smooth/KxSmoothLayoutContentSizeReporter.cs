/// <summary>
/// Fits an element to its contents. In a smooth layout it leaves its size alone and has the layout make the room, into which
/// the element then glides.
/// </summary>
public class KxSmoothLayoutContentSizeReporter : BehaviourBase, IFitter, IResizeHandler
{
    public enum FitMode { Unconstrained = 0, MinSize = 1, PreferredSize = 2 }

    [Authored] private FitMode _horizontalFit;
    [Authored] private FitMode _verticalFit;

    // In place of what is measured; below 0 for none.
    [Authored] private float _preferredWidthOverride = -1;
    [Authored] private float _preferredHeightOverride = -1;

    // It unfolds from nothing each time that it appears.
    [Authored] private bool _resetWidthOnEnable = true;
    [Authored] private bool _resetHeightOnEnable = true;

    private LayoutItem? _srcLayoutElement;
    private KxSmoothLayout? _smoothLayout;
    private bool _hadSizeChange;

    public FitMode horizontalFit { get => _horizontalFit; set => Change(ref _horizontalFit, value); }
    public FitMode verticalFit { get => _verticalFit; set => Change(ref _verticalFit, value); }

    internal void Setup(LayoutItem inSrcLayoutElement, KxSmoothLayout inSmoothLayout) => (_srcLayoutElement, _smoothLayout) = (inSrcLayoutElement, inSmoothLayout);

    protected override void OnEnable()
    {
        if (_smoothLayout.Exists() && _horizontalFit != FitMode.Unconstrained && _resetWidthOnEnable)
            Rect.Width = 0;
        if (_smoothLayout.Exists() && _verticalFit != FitMode.Unconstrained && _resetHeightOnEnable)
            Rect.Height = 0;
        SetDirty();
    }

    protected override void OnDisable() => Layout.Mark(Rect);

    void IResizeHandler.OnResized() => SetDirty();

    public void SetDirty()
    {
        if (IsOn)
            Layout.Mark(Rect);
    }

    private void Change(ref FitMode field, FitMode value)
    {
        if (field == value)
            return;
        field = value;
        SetDirty();
    }

    void IFitter.Fit(int axis)
    {
        var mode = axis == 0 ? _horizontalFit : _verticalFit;
        if (mode != FitMode.Unconstrained)
        {
            var asked = Layout.SizeOf(Rect, axis);
            float instead = axis == 0 ? _preferredWidthOverride : _preferredHeightOverride;
            float size = mode == FitMode.MinSize ? asked.Min : instead >= 0 ? instead : asked.Preferred;
            if (_smoothLayout.Exists() && _srcLayoutElement.Exists())
                Report(_srcLayoutElement, axis, mode, size);
            else
                Rect.SetSize(axis, size);
        }
        if (axis == 0 || !_hadSizeChange)
            return;
        _hadSizeChange = false;
        _smoothLayout.OrNull()?.MarkAsDirty();
    }

    private void Report(LayoutItem twin, int axis, FitMode mode, float size)
    {
        float before = (axis, mode) switch
        {
            (0, FitMode.MinSize) => twin.MinWidth,
            (0, _) => twin.PreferredWidth,
            (_, FitMode.MinSize) => twin.MinHeight,
            _ => twin.PreferredHeight,
        };
        if (before == size)
            return;
        _hadSizeChange = true;
        switch (axis, mode)
        {
            case (0, FitMode.MinSize): twin.MinWidth = size; break;
            case (0, _): twin.PreferredWidth = size; break;
            case (_, FitMode.MinSize): twin.MinHeight = size; break;
            default: twin.PreferredHeight = size; break;
        }
    }
}
