/// <summary>
/// Lays out entries instead of elements: a list of thousands costs only what is seen of it. It asks for the room that its
/// entries need, so that a fitter on the content of a scroll view makes it as large as they are. Places count from the left
/// and the top; axis 0 is the width, axis 1 the height.
/// </summary>
public abstract partial class LazyLayoutGroup : BehaviourBase, IMeasured, IResizeHandler
{
    [Authored] private Padding _padding;
    [Authored] private Alignment _childAlignment;

    /// <summary>What lies in it from the beginning becomes its first entries.</summary>
    [Authored] private bool _createChildrenFromHierarchy = true;

    private readonly LayoutSize[] _totals = [new(0, 0, 0), new(0, 0, 0)];
    private Vector2 _lastSize;

    /// <summary>After each pass.</summary>
    public event Action? OnLayoutRecalculated;

    public Padding padding { get => _padding; set => SetProperty(ref _padding, value); }
    public Alignment childAlignment { get => _childAlignment; set => SetProperty(ref _childAlignment, value); }

    /// <summary>Those that take part in this pass.</summary>
    public List<LazyLayoutElement> trackedChildrenElements { get; } = [];

    /// <summary>A pass is due.</summary>
    protected bool IsDirty { get; private set; }

    protected void SetProperty<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetDirty();
    }

    /// <summary>Call it after all changes: the layout then runs once, at the end of the frame.</summary>
    public void SetDirty() => IsDirty = true;

    protected override void OnEnable() => SetDirty();

    protected override void OnDisable() => Layout.Mark(Rect);

    protected override void OnStart()
    {
        if (!_createChildrenFromHierarchy)
            return;
        foreach (var child in SceneObject.Children)
        {
            if (GetChild(child.Transform) is null)
                AddChild((Rect)child.Transform);
        }
        SetDirty();
    }

    void IResizeHandler.OnResized()
    {
        if (Rect.Size != _lastSize)
            SetDirty();
    }

    protected override void OnLateUpdate()
    {
        if (!IsDirty)
            return;
        _lastSize = Rect.Size;
        CalculateLayoutInputHorizontal();
        SetLayoutHorizontal();
        CalculateLayoutInputVertical();
        SetLayoutVertical();
        IsDirty = false;
        OnLayoutRecalculated?.Invoke();
        Layout.Mark(Rect);
    }

    /// <summary>Finds out who takes part; groups go on to measure them.</summary>
    public virtual void CalculateLayoutInputHorizontal()
    {
        trackedChildrenElements.Clear();
        foreach (var element in childrenElements)
        {
            if (element.isActive && !element.layoutInfo.ignoreLayout)
                trackedChildrenElements.Add(element);
        }
    }

    public abstract void CalculateLayoutInputVertical();
    public abstract void SetLayoutHorizontal();
    public abstract void SetLayoutVertical();

    LayoutSize IMeasured.Measure(int axis) => _totals[axis];

    protected float GetTotalMinSize(int axis) => _totals[axis].Min;
    protected float GetTotalPreferredSize(int axis) => _totals[axis].Preferred;
    protected float GetTotalFlexibleSize(int axis) => _totals[axis].Flexible;

    protected void SetLayoutInputForAxis(float totalMin, float totalPreferred, float totalFlexible, int axis) =>
        _totals[axis] = new LayoutSize(totalMin, totalPreferred, totalFlexible);

    /// <summary>0 at the start of the axis (left, top), 1 at its end.</summary>
    protected float GetAlignmentOnAxis(int axis) => (axis == 0 ? (int)_childAlignment % 3 : (int)_childAlignment / 3) * 0.5f;

    /// <summary>Where contents begin that take so much room.</summary>
    protected float GetStartOffset(int axis, float requiredSpaceWithoutPadding) =>
        _padding.Start(axis) + (Rect.Size[axis] - requiredSpaceWithoutPadding - _padding.Sum(axis)) * GetAlignmentOnAxis(axis);

    /// <summary>As large as it prefers to be.</summary>
    protected static void SetChildAlongAxis(LazyLayoutElement element, int axis, float pos) =>
        SetChildAlongAxis(element, axis, pos, axis == 0 ? element.layoutInfo.preferredWidth : element.layoutInfo.preferredHeight);

    /// <summary>An entry goes to its new place once both axes are known.</summary>
    protected static void SetChildAlongAxis(LazyLayoutElement element, int axis, float pos, float size)
    {
        (element.targetPos[axis], element.targetSize[axis]) = (pos, size);
        if (axis == 1)
            element.UpdateElement();
    }
}
