/// <summary>Beside a child of a smooth layout: its size, or that of another element, is what the layout makes room for.</summary>
public class KxSmoothLayoutSizeApplier : BehaviourBase, IResizeHandler
{
    private const float LeastChange = 0.01f;

    [Authored] private bool _applyVertical = true;
    [Authored] private bool _applyHorizontal;

    /// <summary>Its <see cref="LayoutItem"/> says the size; none for the size that this element has.</summary>
    [Authored] private SceneObject? _srcLayoutElementObject;

    private LayoutItem? _srcLayoutElement;
    private LayoutItem? _targetLayoutElement;
    private KxSmoothLayout? _smoothLayout;

    public void Setup(LayoutItem inChangeTarget, KxSmoothLayout inSmoothLayout)
    {
        _srcLayoutElement = _srcLayoutElementObject.OrNull()?.Get<LayoutItem>();
        (_targetLayoutElement, _smoothLayout) = (inChangeTarget, inSmoothLayout);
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
        if (_applyVertical && MathF.Abs(_targetLayoutElement.PreferredHeight - Rect.Height) > LeastChange)
            _targetLayoutElement.PreferredHeight = Rect.Height;
        _smoothLayout.OrNull()?.MarkAsDirty();
    }
}
