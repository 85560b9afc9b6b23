/// <summary>
/// Lays out entries instead of elements: a list of thousands costs only what is seen of it. It asks for the room that all
/// its entries need, so that a fitter on the content of a scroll view makes it as large as they are.
/// </summary>
public abstract class LazyLayoutGroup : BehaviourBase, IMeasured, IResizeHandler
{
    [Authored] private Padding _padding;
    [Authored] private Alignment _childAlignment;

    private readonly List<LazyLayoutElement> _tracked = [];
    private Vector2 _totalSize;
    private Vector2 _lastSize;
    private bool _isDirty;

    /// <summary>After each pass.</summary>
    public event Action? OnLayoutRecalculated;

    public Padding padding => _padding;

    /// <summary>All entries in the order in which they stand. Call <see cref="SetDirty"/> after a change.</summary>
    public List<LazyLayoutElement> childrenElements { get; } = [];

    public void SetDirty() => _isDirty = true;

    protected override void OnEnable() => SetDirty();

    void IResizeHandler.OnResized()
    {
        if (Rect.Size != _lastSize)
            SetDirty();
    }

    LayoutSize IMeasured.Measure(int axis) => new(_totalSize[axis], _totalSize[axis], 0);

    protected override void OnLateUpdate()
    {
        if (!_isDirty)
            return;
        _isDirty = false;
        _tracked.Clear();
        foreach (var element in childrenElements)
        {
            if (element.isActive && !element.layoutInfo.ignoreLayout)
                _tracked.Add(element);
        }
        _lastSize = Rect.Size;
        _totalSize = Place(_tracked, _lastSize);
        foreach (var element in _tracked)
            element.UpdateElement();
        OnLayoutRecalculated?.Invoke();
        Layout.Mark(Rect);
    }

    /// <summary>Sets the place and the size that each entry should have.</summary>
    /// <returns>The room that they take, padding included.</returns>
    protected abstract Vector2 Place(List<LazyLayoutElement> entries, Vector2 room);

    /// <summary>0 at the start of the axis (left, top), 1 at its end.</summary>
    protected float AlignShare(int axis) => (axis == 0 ? (int)_childAlignment % 3 : (int)_childAlignment / 3) * 0.5f;
}

/// <summary>Entries below each other, as wide as the group.</summary>
public class VerticalLazyLayoutGroup : LazyLayoutGroup
{
    [Authored] private float _spacing;

    protected override Vector2 Place(List<LazyLayoutElement> entries, Vector2 room)
    {
        float y = padding.Top;
        foreach (var entry in entries)
        {
            entry.targetPos = new Vector2(padding.Left, y);
            entry.targetSize = new Vector2(room.X - padding.Horizontal, entry.layoutInfo.GetPreferredSize(1));
            y += entry.targetSize.Y + _spacing;
        }
        return new Vector2(0, y - (entries.Count > 0 ? _spacing : 0) + padding.Bottom);
    }
}

/// <summary>Entries in rows: one that has no room any more begins the next.</summary>
public class FlowLazyLayoutGroup : LazyLayoutGroup
{
    public float SpacingX;
    public float SpacingY;

    protected override Vector2 Place(List<LazyLayoutElement> entries, Vector2 room)
    {
        float width = room.X - padding.Horizontal;
        float y = padding.Top;
        for (int first = 0; first < entries.Count;)
        {
            var (end, used, height) = (first, 0f, 0f);
            for (; end < entries.Count; end++)
            {
                var info = entries[end].layoutInfo;
                float next = used + (end > first ? SpacingX : 0) + Math.Min(info.GetPreferredSize(0), width);
                if (end > first && next > width + 0.01f)
                    break;
                (used, height) = (next, Math.Max(height, info.GetPreferredSize(1)));
            }
            float x = padding.Left + (width - used) * AlignShare(0);
            for (; first < end; first++)
            {
                var entry = entries[first];
                entry.targetPos = new Vector2(x, y);
                entry.targetSize = new Vector2(Math.Min(entry.layoutInfo.GetPreferredSize(0), width), entry.layoutInfo.GetPreferredSize(1));
                x += entry.targetSize.X + SpacingX;
            }
            y += height + SpacingY;
        }
        return new Vector2(0, y - (entries.Count > 0 ? SpacingY : 0) + padding.Bottom);
    }
}
