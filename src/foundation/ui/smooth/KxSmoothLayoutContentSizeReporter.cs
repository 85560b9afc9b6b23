/// <summary>
/// Fits an element to the size of its contents. In a smooth layout, it reports the size to the element's twin instead. The
/// element then grows together with the layout's animation.
/// </summary>
public class KxSmoothLayoutContentSizeReporter : ContentFitter, IFitter, IResizeHandler
{
    // If not negative, used instead of the measured size.
    [Authored] private float _preferredWidthOverride = -1;
    [Authored] private float _preferredHeightOverride = -1;

    // Whether the element grows from 0 each time it appears.
    [Authored] private bool _resetWidthOnEnable = true;
    [Authored] private bool _resetHeightOnEnable = true;

    /// <summary>
    /// Null until the smooth layout adds this element. Until then, Fit sets the element's own size
    /// like an ordinary fitter.
    /// </summary>
    private LayoutItem? _srcLayoutElement;
    private KxSmoothLayout? _smoothLayout;
    /// <summary>
    /// Carries a change of the width over to the pass for the height, which notifies the layout
    /// once for both.
    /// </summary>
    private bool _hadSizeChange;

    internal void Setup(LayoutItem inSrcLayoutElement, KxSmoothLayout inSmoothLayout)
    {
        _srcLayoutElement = inSrcLayoutElement;
        _smoothLayout = inSmoothLayout;
    }

    protected override void OnEnable()
    {
        // Only axes that this component fits start at 0, and only inside a smooth layout. It
        // happens before the base class is enabled.
        if (_smoothLayout.Exists() && horizontalFit != FitMode.Unconstrained && _resetWidthOnEnable)
            Rect.Width = 0;
        if (_smoothLayout.Exists() && verticalFit != FitMode.Unconstrained && _resetHeightOnEnable)
            Rect.Height = 0;
        base.OnEnable();
    }

    void IResizeHandler.OnResized() => SetDirty();

    /// <summary>
    /// Axis 0 is the width, and the other is the height. The pass for the width has to come first,
    /// because only the pass for the height sends the notification.
    /// </summary>
    void IFitter.Fit(int axis)
    {
        var mode = ModeOf(axis);
        if (mode != FitMode.Unconstrained)
        {
            var asked = Layout.SizeOf(Rect, axis);
            float preferredOverride = axis == 0 ? _preferredWidthOverride : _preferredHeightOverride;
            // An override of 0 counts as a size; only negative values lead to the measured one.
            // The minimum size mode ignores the override.
            float preferred = preferredOverride >= 0 ? preferredOverride : asked.Preferred;
            float size = mode == FitMode.MinSize ? asked.Min : preferred;
            if (_smoothLayout.Exists() && _srcLayoutElement.Exists())
                Report(_srcLayoutElement, axis, mode, size);
            else
                Rect.SetSize(axis, size);
        }
        // The pass for the width stops here and leaves its flag set for the pass for the height.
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
        // An unchanged size doesn't notify the layout. Otherwise the layout's own animation, which
        // resizes this element and so leads back here, would keep causing updates.
        if (before == size)
            return;
        _hadSizeChange = true;
        switch (axis, mode)
        {
            // Writes the same property that was compared above, so the two lists of cases must
            // stay in step.
            case (0, FitMode.MinSize): twin.MinWidth = size; break;
            case (0, _): twin.PreferredWidth = size; break;
            case (_, FitMode.MinSize): twin.MinHeight = size; break;
            default: twin.PreferredHeight = size; break;
        }
    }
}
