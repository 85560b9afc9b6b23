/// <summary>Gives a shape the corners of the one that it lies in.</summary>
public class UI_SkewedRect_MatchParent : BehaviourBase
{
    [Authored] private Shape? _selfRectangle;
    [Authored] private Shape? _parentRectangle;

    protected override void OnCreate()
    {
        _selfRectangle = _selfRectangle.OrNull() ?? Get<Shape>();
        // Both shapes are looked up here because OnStart and Refresh rely on them. Without a shape
        // on the direct parent, the component does nothing.
        _parentRectangle = _parentRectangle.OrNull() ?? SceneObject.Parent.OrNull()?.Get<Shape>();
    }

    protected override void OnStart()
    {
        if (_parentRectangle.Exists())
            _parentRectangle.CornersChanged += Refresh;
    }

    protected override void OnDestroy()
    {
        // Ends the subscription from OnStart; otherwise the parent's event would keep calling a
        // destroyed object.
        if (_parentRectangle.Exists())
            _parentRectangle.CornersChanged -= Refresh;
    }

    protected override void OnEnable() => Refresh();

    public void Refresh()
    {
        if (!_selfRectangle.Exists() || !_parentRectangle.Exists())
            return;
        // The same array: what moves the parent's corners moves these.
        _selfRectangle.Corners = _parentRectangle.Corners;
        _selfRectangle.Rebuild();
    }
}

/// <summary>Draws the corners of a shape outward, each by chance.</summary>
public class UI_SkewedRect_Randomize : BehaviourBase
{
    [Authored] private Shape? _rectangle;
    /// <summary>
    /// Upper limit for each axis on its own, so a corner can move farther than this diagonally:
    /// with 5, up to about 7.1.
    /// </summary>
    [Authored] private float _maxDistance = 5;
    [Authored] private bool _randomizeOnEnable;

    public Action? OnRandomized;

    protected override void OnEnable()
    {
        if (_randomizeOnEnable)
            Randomize();
    }

    [Callable]
    public void Randomize()
    {
        if ((_rectangle.OrNull() ?? Get<Shape>()) is not { } rectangle)
            return;
        // The signs send each corner its own way: 0 right and down, 1 left and down, 2 left and
        // up, 3 right and up. The values replace the previous ones, so repeated calls don't add
        // up.
        rectangle.Corners[0] = new Vector2(Up(), Down());
        rectangle.Corners[1] = new Vector2(Down(), Down());
        rectangle.Corners[2] = new Vector2(Down(), Up());
        rectangle.Corners[3] = new Vector2(Up(), Up());
        rectangle.Rebuild();
        // Comes after the rebuild, so that listeners find the finished shape.
        OnRandomized?.Invoke();

        float Up() => Rng.Range(0, _maxDistance);
        float Down() => Rng.Range(-_maxDistance, 0);
    }
}

/// <summary>Points to where a bar is filled: place and shape go along with it.</summary>
public class UI_RectangleFillPointer : BehaviourBase
{
    [Authored] private Shape? _rectangle;
    [Authored] private Picture? _fillImage;

    public Vector3 minPos, maxPos;
    /// <summary>
    /// Each pair holds one corner's value for the empty bar and for the full one. The digit is the
    /// index in Corners.
    /// </summary>
    public Vector2 cornerMin0, cornerMax0, cornerMin1, cornerMax1, cornerMin2, cornerMax2, cornerMin3, cornerMax3;

    protected override void OnUpdate()
    {
        if (!_rectangle.Exists() || !_fillImage.Exists())
            return;
        // Keeps place and corners between their two ends even if the fill amount lies outside 0 to
        // 1.
        float share = Maths.Clamp01(_fillImage.FillAmount);
        // With minPos.X at 0 and maxPos.X at 200, a quarter-filled bar puts the pointer at 50.
        // Place and corners are set anew on each update, so changes made to them elsewhere don't
        // last.
        Transform.LocalPosition = Vector3.Lerp(minPos, maxPos, share);
        _rectangle.Corners[0] = Vector2.Lerp(cornerMin0, cornerMax0, share);
        _rectangle.Corners[1] = Vector2.Lerp(cornerMin1, cornerMax1, share);
        _rectangle.Corners[2] = Vector2.Lerp(cornerMin2, cornerMax2, share);
        _rectangle.Corners[3] = Vector2.Lerp(cornerMin3, cornerMax3, share);
        // Needed after the corners are set one by one, and called once for all four.
        _rectangle.Rebuild();
    }
}
