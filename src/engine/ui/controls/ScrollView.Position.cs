using System.Numerics;

namespace Tamsel.Engine;

public partial class ScrollView
{
    /// <summary>In units per second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>
    /// The visible part as shares of the scrolling range: (0, 0) at the lower left end, (1, 1) at the upper right. Beyond an end,
    /// values are below 0 or above 1.
    /// </summary>
    public Vector2 Position
    {
        get => new(ShareOf(0), ShareOf(1));
        set
        {
            Velocity = default;
            _wheel = default;
            MoveTo(0, value.X);
            MoveTo(1, value.Y);
            ReportMove();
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

    /// <summary>
    /// Moves the content along after something before its visible part has grown or shrunk. What the user sees, drags or scrolls stays in place.
    /// </summary>
    public void Compensate(Vector2 by)
    {
        if (Content is not { } content)
            return;
        Layout.RebuildNow(content);
        content.AnchoredPosition += by;
        _contentStart += by;
        _lastPlace += by;
    }

    /// <summary>Scrolls just far enough to show the whole element.</summary>
    public void Reveal(Rect element, float margin = 16)
    {
        if (Content is not { } content || !element.SceneObject.IsBelowOrSame(content.SceneObject))
            return;
        Layout.RebuildNow(content);
        var area = Viewport.AreaOf(element).Grow(margin);
        var view = Viewport.Area;
        var by = Vector2.Zero;
        for (int axis = 0; axis < 2; axis++)
        {
            if (!CanMove(axis))
                continue;
            if (area.Max[axis] > view.Max[axis])
                by[axis] = view.Max[axis] - area.Max[axis];
            else if (area.Min[axis] < view.Min[axis])
                by[axis] = view.Min[axis] - area.Min[axis];
        }
        _wheel = by;
    }

    private bool CanMove(int axis) => axis == 0 ? _horizontal : _vertical;

    /// <summary>
    /// The area that the content covers in the viewport. A content smaller than the viewport counts as filling it, so that it
    /// stays at the side of its pivot.
    /// </summary>
    private Area ContentArea()
    {
        var area = Viewport.AreaOf(_content!);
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
        if (Content is null || !CanMove(axis))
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

    /// <summary>How far the content must move back so that no gap is left at its ends.</summary>
    private Vector2 Excess(Vector2 moved = default)
    {
        var area = ContentArea().Move(moved);
        var view = Viewport.Area;
        var back = Vector2.Zero;
        for (int axis = 0; axis < 2; axis++)
        {
            if (!CanMove(axis))
                continue;
            if (area.Max[axis] < view.Max[axis] - 0.001f)
                back[axis] = view.Max[axis] - area.Max[axis];
            else if (area.Min[axis] > view.Min[axis] + 0.001f)
                back[axis] = view.Min[axis] - area.Min[axis];
        }
        return back;
    }
}
