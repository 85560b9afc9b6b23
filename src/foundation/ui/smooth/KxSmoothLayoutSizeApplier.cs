/// <summary>
/// For children of a smooth layout. Reserves as much room in the layout as the child, or another element, is large.
/// </summary>
public class KxSmoothLayoutSizeApplier : BehaviourBase, IResizeHandler
{
    private const float MinChange = 0.01f;

    [Authored] private bool _applyVertical = true;
    [Authored] private bool _applyHorizontal;

    /// <summary>The object whose <see cref="LayoutItem"/> tells the size. If null, this element's own size is used.</summary>
    [Authored] private SceneObject? _srcLayoutElementObject;

    private LayoutItem? _srcLayoutElement;
    private LayoutItem? _targetLayoutElement;
    private KxSmoothLayout? _smoothLayout;

    public void Setup(LayoutItem inChangeTarget, KxSmoothLayout inSmoothLayout)
    {
        _srcLayoutElement = _srcLayoutElementObject.OrNull()?.Get<LayoutItem>();
        _targetLayoutElement = inChangeTarget;
        _smoothLayout = inSmoothLayout;
    }

    protected override void OnUpdate()
    {
        if (!_srcLayoutElement.Exists() || !_targetLayoutElement.Exists())
            return;
        if (_applyHorizontal)
            _targetLayoutElement.PreferredWidth = _srcLayoutElement.PreferredWidth;
        if (_applyVertical)
            _targetLayoutElement.PreferredHeight = _srcLayoutElement.PreferredHeight;
    }

    void IResizeHandler.OnResized()
    {
        if (_srcLayoutElement.Exists() || !_targetLayoutElement.Exists())
            return;
        if (_applyHorizontal)
            _targetLayoutElement.PreferredWidth = Rect.Width;
        if (_applyVertical && MathF.Abs(_targetLayoutElement.PreferredHeight - Rect.Height) > MinChange)
            _targetLayoutElement.PreferredHeight = Rect.Height;
        _smoothLayout.OrNull()?.MarkAsDirty();
    }
}
