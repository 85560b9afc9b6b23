/// <summary>Moves a pointer along a progress bar. The pointer's shape also changes with the progress.</summary>
[NotYetUsed("For progress bars with a pointer. No bar has one.")]
public class UI_RectangleFillPointer : BehaviourBase
{
    [Authored] private Shape? _rectangle;
    [Authored] private Picture? _fillImage;

    public Vector3 minPos, maxPos;
    /// <summary>
    /// At a fill of 0 the pointer has the min values, at 1 the max values. Each of the four corners
    /// has its own pair, so the shape can change as well as move.
    /// </summary>
    public Vector2 cornerMin0, cornerMax0, cornerMin1, cornerMax1, cornerMin2, cornerMax2, cornerMin3, cornerMax3;

    protected override void OnUpdate()
    {
        if (!_rectangle.Exists() || !_fillImage.Exists())
            return;
        // Limits the share to 0 to 1, so that the pointer stays between its two end positions. A
        // fill of 0.25 puts it a quarter of the way.
        float share = Maths.Clamp01(_fillImage.FillAmount);
        Transform.LocalPosition = Vector3.Lerp(minPos, maxPos, share);
        _rectangle.Corners[0] = Vector2.Lerp(cornerMin0, cornerMax0, share);
        _rectangle.Corners[1] = Vector2.Lerp(cornerMin1, cornerMax1, share);
        _rectangle.Corners[2] = Vector2.Lerp(cornerMin2, cornerMax2, share);
        _rectangle.Corners[3] = Vector2.Lerp(cornerMin3, cornerMax3, share);
        _rectangle.Rebuild();
    }
}
