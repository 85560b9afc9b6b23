/// <summary>
/// For rows of a long list whose contents change size, such as a text that wraps. Makes the row's entry in the list as large as
/// its contents.
/// </summary>
public class LazyContentSizeFitter : ContentFitter, IFitter, IResizeHandler
{
    [Authored] private bool _resetWidthOnDisable;
    [Authored] private bool _animateWidth;
    [Authored] private bool _resetHeightOnDisable;
    [Authored] private bool _animateHeight;

    /// <summary>
    /// The list's layout. If null, the nearest one among the parents is used: templates of rows can't refer to their list.
    /// </summary>
    [Authored] private LazyLayoutGroup? _layout;

    private LazyLayoutElement? _targetElement;

    private LazyLayoutGroup? Group => _layout.OrNull() ?? (_layout = GetInParents<LazyLayoutGroup>());

    /// <summary>The entry that this row shows now.</summary>
    public LazyLayoutElement? TargetElement
    {
        get
        {
            if (_targetElement is null || !ReferenceEquals(_targetElement.rectTransform, Rect))
                _targetElement = Group.OrNull()?.GetChild(Rect);
            return _targetElement;
        }
    }

    protected override void OnEnable()
    {
        // Makes sure that the next measured size counts as a change.
        if (TargetElement is { } element)
            element.targetSize.Y = 0;
        base.OnEnable();
    }

    protected override void OnDisable()
    {
        if (_targetElement is null)
            return;
        if (_resetWidthOnDisable)
            _targetElement.layoutInfo.preferredWidth = 0;
        if (_resetHeightOnDisable)
            _targetElement.layoutInfo.preferredHeight = 0;
    }

    void IResizeHandler.OnResized() => SetDirty();

    void IFitter.Fit(int axis)
    {
        if (!TryMeasure(axis, out float size) || TargetElement is not { } element)
            return;
        if (size == element.targetSize[axis])
            return;
        element.snapNextSize = !(axis == 0 ? _animateWidth : _animateHeight);
        if (axis == 0)
            element.layoutInfo.preferredWidth = size;
        else
            element.layoutInfo.preferredHeight = size;
        Group!.SetDirty();
    }
}
