/// <summary>
/// Base of the layouts for long lists. They place entries, which are plain objects. Only those in view get an element of the
/// interface, so lists of thousands stay fast. Positions are measured from the upper left corner. Axis 0 is the width, axis 1
/// the height.
/// </summary>
public abstract partial class LazyLayoutGroup : BehaviourBase, IMeasured, IResizeHandler
{
    [Authored] private Padding _padding;
    [Authored] private Alignment _childAlignment;

    /// <summary>Whether existing child objects become the first entries.</summary>
    [Authored] private bool _createChildrenFromHierarchy = true;

    /// <summary>The size that all entries need together, for each axis.</summary>
    private readonly LayoutSize[] _totals = [new(0, 0, 0), new(0, 0, 0)];
    private Vector2 _lastSize;

    /// <summary>Raised after each update of the layout.</summary>
    public event Action? OnLayoutRecalculated;

    public Padding padding { get => _padding; set => SetProperty(ref _padding, value); }
    public Alignment childAlignment { get => _childAlignment; set => SetProperty(ref _childAlignment, value); }

    /// <summary>The entries that take part in the current update.</summary>
    public List<LazyLayoutElement> trackedChildrenElements { get; } = [];

    /// <summary>Whether the layout needs an update.</summary>
    protected bool IsDirty { get; private set; }

    protected void SetProperty<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        SetDirty();
    }

    /// <summary>Requests an update of the layout, which runs once at the end of the frame.</summary>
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
        // A list that is opening gets its size only after the first layout. Its entries must not fly to their places.
        if (_lastSize.X * _lastSize.Y <= 0)
            childrenElements.ForEach(static element => element.snapNextPos = element.snapNextSize = true);
        _lastSize = Rect.Size;
        CalculateLayoutInputHorizontal();
        SetLayoutHorizontal();
        CalculateLayoutInputVertical();
        SetLayoutVertical();
        IsDirty = false;
        Layout.Mark(Rect);
        OnLayoutRecalculated?.Invoke();
    }

    /// <summary>Collects the entries that take part. Derived classes then measure them.</summary>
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

    /// <summary>The alignment on an axis: 0 for left or top, 0.5 for the centre, 1 for right or bottom.</summary>
    protected float GetAlignmentOnAxis(int axis) => (axis == 0 ? (int)_childAlignment % 3 : (int)_childAlignment / 3) * 0.5f;

    /// <summary>Where contents of the given size start, depending on the alignment.</summary>
    protected float GetStartOffset(int axis, float requiredSpaceWithoutPadding) =>
        _padding.Start(axis) + (Rect.Size[axis] - requiredSpaceWithoutPadding - _padding.Sum(axis)) * GetAlignmentOnAxis(axis);

    /// <summary>Places an entry on one axis, with its preferred size.</summary>
    protected static void SetChildAlongAxis(LazyLayoutElement element, int axis, float pos) =>
        SetChildAlongAxis(element, axis, pos, axis == 0 ? element.layoutInfo.preferredWidth : element.layoutInfo.preferredHeight);

    /// <summary>Places an entry on one axis. Its element moves when axis 1 is set, because both axes are known then.</summary>
    protected static void SetChildAlongAxis(LazyLayoutElement element, int axis, float pos, float size)
    {
        element.targetPos[axis] = pos;
        element.targetSize[axis] = size;
        if (axis == 1)
            element.UpdateElement();
    }
}
