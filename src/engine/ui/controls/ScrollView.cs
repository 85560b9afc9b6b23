using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What happens at the ends of a scroll view.</summary>
public enum ScrollEnds
{
    /// <summary>The content can be pulled a little further, and comes back.</summary>
    Elastic,
    Hard,
    None,
}

/// <summary>Shows a part of a larger content, moved by dragging, wheel, bars or keys.</summary>
public partial class ScrollView : Behaviour, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    [Authored] private Rect? _content;
    [Authored] private Rect? _viewport;
    [Authored] private bool _horizontal;
    [Authored] private bool _vertical = true;
    [Authored] private ScrollEnds _ends;
    [Authored] private float _returnSeconds = 0.1f;
    [Authored] private bool _inertia = true;
    [Authored] private float _speedKept = 0.135f;
    [Authored] private float _sensitivity = 90;
    [Authored] private Scrollbar? _horizontalBar;
    [Authored] private Scrollbar? _verticalBar;

    /// <summary>After each movement, with <see cref="Position"/>.</summary>
    public WiredEvent<Vector2> onScroll = new();

    // --- Parts --------------------------------------------------------------------------------------------------

    /// <summary>What is moved. Its y grows as one scrolls down.</summary>
    public Rect? Content
    {
        get => _content.OrNull();
        set
        {
            SetCarrier(false);
            _content = value;
            SetCarrier(IsOn);
        }
    }

    /// <summary>The window onto the content; the view's own rectangle unless another one is set.</summary>
    public Rect Viewport
    {
        get => _viewport.OrNull() ?? Rect;
        set => _viewport = value;
    }

    public bool Horizontal { get => _horizontal; set => _horizontal = value; }
    public bool Vertical { get => _vertical; set => _vertical = value; }
    public ScrollEnds Ends { get => _ends; set => _ends = value; }

    /// <summary>How quickly it comes back from beyond an end.</summary>
    public float ReturnSeconds { get => _returnSeconds; set => _returnSeconds = value; }

    /// <summary>Goes on after a drag.</summary>
    public bool Inertia { get => _inertia; set => _inertia = value; }

    /// <summary>The share of its speed that is left after a second.</summary>
    public float SpeedKept { get => _speedKept; set => _speedKept = value; }

    /// <summary>Units that a notch of the wheel moves.</summary>
    public float Sensitivity { get => _sensitivity; set => _sensitivity = value; }

    public Scrollbar? HorizontalBar
    {
        get => _horizontalBar.OrNull();
        set
        {
            Listen(false);
            _horizontalBar = value;
            Listen(IsOn);
        }
    }

    public Scrollbar? VerticalBar
    {
        get => _verticalBar.OrNull();
        set
        {
            Listen(false);
            _verticalBar = value;
            Listen(IsOn);
        }
    }

    // --- Position -----------------------------------------------------------------------------------------------

    /// <summary>Units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>As shares of the way: (0, 0) at the lower left end, (1, 1) at the upper right. Beyond an end it goes on counting.</summary>
    public Vector2 Position
    {
        get => new(ShareOf(0), ShareOf(1));
        set
        {
            Velocity = default;
            _wheel = default;
            MoveTo(0, value.X);
            MoveTo(1, value.Y);
            Tell();
        }
    }

    public float HorizontalPosition
    {
        get => ShareOf(0);
        set => Position = Position with { X = value };
    }

    public float VerticalPosition
    {
        get => ShareOf(1);
        set => Position = Position with { Y = value };
    }

    [Callable]
    public void ScrollToTop() => VerticalPosition = 1;

    [Callable]
    public void ScrollToBottom() => VerticalPosition = 0;

    /// <summary>Moves as little as it takes to see an element of the content whole.</summary>
    public void Reveal(Rect element, float margin = 16)
    {
        if (Content is not { } content || !element.SceneObject.IsBelowOrSame(content.SceneObject))
            return;
        Layout.RebuildNow(content);
        var area = AreaIn(Viewport, element).Grow(margin);
        var view = Viewport.Area;
        var by = Vector2.Zero;
        for (int axis = 0; axis < 2; axis++)
        {
            if (!Moves(axis))
                continue;
            if (area.Max[axis] > view.Max[axis])
                by[axis] = view.Max[axis] - area.Max[axis];
            else if (area.Min[axis] < view.Min[axis])
                by[axis] = view.Min[axis] - area.Min[axis];
        }
        _wheel = by;
    }

    private bool Moves(int axis) => axis == 0 ? _horizontal : _vertical;

    private static Area AreaIn(Rect viewport, Rect element)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetCorners(corners);
        var toView = viewport.WorldToLocal;
        var area = Area.Empty;
        foreach (var corner in corners)
        {
            var point = Vector3.Transform(corner, toView);
            area = area.Join(new Area(new Vector2(point.X, point.Y), new Vector2(point.X, point.Y)));
        }
        return area;
    }

    /// <summary>Where the content lies in the viewport. One that is smaller counts as filling it, so that it rests at its pivot's side.</summary>
    private Area ContentArea()
    {
        var area = AreaIn(Viewport, _content!);
        var missing = Vector2.Max(Viewport.Size - area.Size, Vector2.Zero);
        var pivot = _content!.Pivot;
        return new Area(area.Min - missing * pivot, area.Max + missing * (Vector2.One - pivot));
    }

    private float ShareOf(int axis)
    {
        if (Content is null)
            return 0;
        var area = ContentArea();
        float hidden = area.Size[axis] - Viewport.Size[axis];
        return hidden < 0.01f ? axis : (Viewport.Area.Min[axis] - area.Min[axis]) / hidden;
    }

    private void MoveTo(int axis, float share)
    {
        if (Content is null || !Moves(axis))
            return;
        Layout.RebuildNow(_content!);
        var area = ContentArea();
        float hidden = area.Size[axis] - Viewport.Size[axis];
        if (hidden < 0.01f)
            return;
        var by = Vector2.Zero;
        by[axis] = Viewport.Area.Min[axis] - hidden * share - area.Min[axis];
        _content!.AnchoredPosition += by;
    }

    /// <summary>How far the content would have to move to leave no gap at an end.</summary>
    private Vector2 Excess(Vector2 moved = default)
    {
        var area = ContentArea().Move(moved);
        var view = Viewport.Area;
        var back = Vector2.Zero;
        for (int axis = 0; axis < 2; axis++)
        {
            if (!Moves(axis))
                continue;
            if (area.Max[axis] < view.Max[axis] - 0.001f)
                back[axis] = view.Max[axis] - area.Max[axis];
            else if (area.Min[axis] > view.Min[axis] + 0.001f)
                back[axis] = view.Min[axis] - area.Min[axis];
        }
        return back;
    }
}
