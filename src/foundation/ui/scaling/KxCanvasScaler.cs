/// <summary>The game's standard canvas scaler.</summary>
public class KxCanvasScaler : CanvasScaler
{
    /// <summary>Divides the size of everything on canvases with physical sizes.</summary>
    [Authored] private float _targetDPIMultiplier = 1;

    /// <summary>
    /// Whether the scale depends on the screen, even if the canvas is drawn into a texture. Recordings then look the same as
    /// the screen.
    /// </summary>
    [Authored] private bool _screenScaleOnly;

    protected override void ScaleWithScreen()
    {
        if (Canvas.OrNull() is { } canvas)
            Apply(FactorFor(_screenScaleOnly ? Screen.Size : canvas.DisplaySize), ReferencePixelsPerUnit);
    }

    protected override void ScalePhysically()
    {
        float divisor = _targetDPIMultiplier > 0 ? _targetDPIMultiplier : 1;
        float dpi = Screen.Dpi > 0 ? Screen.Dpi : FallbackDpi;
        Apply(dpi / (UnitsPerInch * divisor), ReferencePixelsPerUnit * UnitsPerInch / SpriteDpi);
    }
}
