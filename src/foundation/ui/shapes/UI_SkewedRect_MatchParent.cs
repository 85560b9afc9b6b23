/// <summary>Gives a shape the same corners as the shape that contains it.</summary>
[NotYetUsed("For slanted shapes inside each other.")]
public class UI_SkewedRect_MatchParent : BehaviourBase
{
    [Authored] private Shape? _selfRectangle;
    [Authored] private Shape? _parentRectangle;

    protected override void OnCreate()
    {
        _selfRectangle = _selfRectangle.OrNull() ?? Get<Shape>();
        _parentRectangle = _parentRectangle.OrNull() ?? SceneObject.Parent.OrNull()?.Get<Shape>();
    }

    protected override void OnStart()
    {
        if (_parentRectangle.Exists())
            _parentRectangle.CornersChanged += Refresh;
    }

    protected override void OnDestroy()
    {
        if (_parentRectangle.Exists())
            _parentRectangle.CornersChanged -= Refresh;
    }

    protected override void OnEnable() => Refresh();

    public void Refresh()
    {
        if (!_selfRectangle.Exists() || !_parentRectangle.Exists())
            return;
        // Both share one array, so changes of the parent's corners apply here too.
        _selfRectangle.Corners = _parentRectangle.Corners;
        _selfRectangle.Rebuild();
    }
}
