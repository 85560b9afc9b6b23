/*
 * Resizes an element to the minimum or preferred size that Layout.SizeOf reports for it,
 * separately for width and height.
 */
namespace Tamsel.Engine;

public enum Fit
{
    /// <summary>The size isn't changed.</summary>
    Free,
    Min,
    Preferred,
}

/// <summary>Sets its element's size to what the contents request.</summary>
public sealed class SizeFitter : LayoutBehaviour, IFitter
{
    /// <summary>
    /// An unset field is Fit.Free, the first value of the enum, so a new fitter changes nothing.
    /// </summary>
    [Authored] private Fit _width;
    [Authored] private Fit _height;

    public Fit Width { get => _width; set => Change(ref _width, value); }
    public Fit Height { get => _height; set => Change(ref _height, value); }

    void IFitter.Fit(int axis)
    {
        var fit = axis == 0 ? _width : _height;
        if (fit == Engine.Fit.Free)
            return;
        var asked = Layout.SizeOf(Rect, axis);
        Rect.SetSize(axis, fit == Engine.Fit.Min ? asked.Min : asked.Preferred);
    }
}
