/// <summary>Scales a canvas inside another canvas. It still covers the whole outer canvas.</summary>
[NotYetUsed("For a canvas with another scale than the one around it. All share one scale so far.")]
public class KxNonRootCanvasScaler : BehaviourBase
{
    /// <summary>
    /// Factor for the canvas relative to the one around it. At 0 or less, OnUpdate leaves scale and
    /// size untouched.
    /// </summary>
    [Authored] private float _canvasScale = 1;
    [Authored] private Canvas? _canvas;

    public Canvas? Canvas => _canvas.OrNull() ?? (_canvas = Get<Canvas>());

    protected override void OnUpdate()
    {
        if (Canvas.OrNull() is not { IsOutermost: false } canvas || _canvasScale <= 0)
            return;
        canvas.Rect.LocalScale = new Vector3(_canvasScale);
        // Makes up for the scale in the size. At 0.5 the offset is plus one outer size, so a
        // canvas stretched over the outer one gets twice its size and, halved, covers it exactly.
        canvas.Rect.SizeOffset = -canvas.Outermost.Rect.Size * (1 - 1 / _canvasScale);
    }
}
