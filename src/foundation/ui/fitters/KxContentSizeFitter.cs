/// <summary>Makes an element as large as its contents, within limits.</summary>
public class KxContentSizeFitter : ContentFitter, IFitter
{
    /// <summary>
    /// The defaults, 0 and infinity, set no limit.
    /// </summary>
    [Authored] private float _minWidth;
    [Authored] private float _maxWidth = float.PositiveInfinity;
    [Authored] private float _minHeight;
    [Authored] private float _maxHeight = float.PositiveInfinity;

    // Negative limits count as 0.
    public float MinWidth { get => _minWidth; set => Change(ref _minWidth, Math.Max(value, 0)); }
    public float MaxWidth { get => _maxWidth; set => Change(ref _maxWidth, Math.Max(value, 0)); }
    public float MinHeight { get => _minHeight; set => Change(ref _minHeight, Math.Max(value, 0)); }
    public float MaxHeight { get => _maxHeight; set => Change(ref _maxHeight, Math.Max(value, 0)); }

    /// <summary>
    /// Axis 0 is the width, 1 the height. An unconstrained axis keeps its size, and its limits
    /// aren't applied either.
    /// </summary>
    void IFitter.Fit(int axis)
    {
        if (!TryMeasure(axis, out float size))
            return;
        var (min, max) = axis == 0 ? (_minWidth, _maxWidth) : (_minHeight, _maxHeight);
        // The minimum wins if the limits cross: size 150 with a minimum of 200 and a maximum of
        // 100 is first cut to 100, then raised to 200.
        Rect.SetSize(axis, Math.Max(min, Math.Min(size, max)));
    }
}
