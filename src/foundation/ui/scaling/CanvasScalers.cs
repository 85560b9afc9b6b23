/// <summary>The game's canvas scaler.</summary>
public class KxCanvasScaler : CanvasScaler
{
    /// <summary>Makes everything so many times smaller where sizes are physical.</summary>
    [Authored] private float _targetDPIMultiplier = 1;

    /// <summary>The screen itself counts, not the picture that the canvas is drawn into: recordings then leave it as it is.</summary>
    [Authored] private bool _screenScaleOnly;

    protected override void ScaleWithScreen()
    {
        if (Canvas.OrNull() is { } canvas)
            Apply(FactorFor(_screenScaleOnly ? Screen.Size : canvas.DisplaySize), ReferencePixelsPerUnit);
    }

    protected override void ScalePhysically()
    {
        float smaller = _targetDPIMultiplier > 0 ? _targetDPIMultiplier : 1;
        float dpi = Screen.Dpi > 0 ? Screen.Dpi : FallbackDpi;
        Apply(dpi / (UnitsPerInch * smaller), ReferencePixelsPerUnit * UnitsPerInch / SpriteDpi);
    }
}

/// <summary>Scales a canvas that lies on another one. It still covers all of that.</summary>
public class KxNonRootCanvasScaler : BehaviourBase
{
    [Authored] private float _canvasScale = 1;
    [Authored] private Canvas? _canvas;

    public Canvas? Canvas => _canvas.OrNull() ?? (_canvas = Get<Canvas>());

    protected override void OnUpdate()
    {
        if (Canvas.OrNull() is not { IsOutermost: false } canvas || _canvasScale <= 0)
            return;
        canvas.Rect.LocalScale = new Vector3(_canvasScale);
        canvas.Rect.SizeOffset = -canvas.Outermost.Rect.Size * (1 - 1 / _canvasScale);
    }
}
