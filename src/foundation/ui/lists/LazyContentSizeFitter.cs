/// <summary>Makes room in a long list for what an element of it holds: a text that wraps, a part that unfolds.</summary>
public class LazyContentSizeFitter : BehaviourBase, IFitter, IResizeHandler
{
    public enum FitMode { Unconstrained = 0, MinSize = 1, PreferredSize = 2 }

    [Authored] private FitMode _horizontalFit;
    [Authored] private bool _resetWidthOnDisable;
    [Authored] private bool _animateWidth;
    [Authored] private FitMode _verticalFit;
    [Authored] private bool _resetHeightOnDisable;
    [Authored] private bool _animateHeight;

    /// <summary>The nearest above if none is set: rows are made from templates that know no list.</summary>
    [Authored] private LazyLayoutGroup? _layout;

    private LazyLayoutElement? _targetElement;

    public FitMode horizontalFit { get => _horizontalFit; set => Change(ref _horizontalFit, value); }
    public FitMode verticalFit { get => _verticalFit; set => Change(ref _verticalFit, value); }

    private LazyLayoutGroup? Group => _layout.OrNull() ?? (_layout = GetInParents<LazyLayoutGroup>());

    /// <summary>The entry that this element shows now.</summary>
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
        // The next measure is written, whatever it is.
        if (TargetElement is { } element)
            element.targetSize.Y = 0;
        SetDirty();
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

    public void SetDirty()
    {
        if (IsOn)
            Layout.Mark(Rect);
    }

    private void Change(ref FitMode field, FitMode value)
    {
        if (field == value)
            return;
        field = value;
        SetDirty();
    }

    void IFitter.Fit(int axis)
    {
        var mode = axis == 0 ? _horizontalFit : _verticalFit;
        if (mode == FitMode.Unconstrained || TargetElement is not { } element)
            return;
        var asked = Layout.SizeOf(Rect, axis);
        float size = mode == FitMode.MinSize ? asked.Min : asked.Preferred;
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
