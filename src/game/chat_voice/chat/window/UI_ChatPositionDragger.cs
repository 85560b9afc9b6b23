/// <summary>A handle that moves or resizes the body of a window. Keeps the body inside the window.</summary>
public class UI_ChatPositionDragger : BehaviourBase, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    public enum DragFunction { Position = 0, ResizeUp = 1, ResizeDown = 2, ResizeLeft = 3, ResizeRight = 4, ResizeDownRight = 5 }

    private const float ReturnSeconds = 0.25f;

    [Authored] private Rect _bodyToDrag;

    /// <summary>The area that the body can't leave.</summary>
    [Authored] private Rect _windowRect;
    [Authored] private DragFunction _dragFunction;
    [Authored] private Vector2 _minSize;
    [Authored] private WiredEvent _onClamp = new();

    /// <summary>Called in each frame in which the player resizes the body.</summary>
    [Authored] private WiredEvent _onSizeChange = new();

    /// <summary>
    /// The corner of the area in which the body must stay: 0 lower left, 1 upper left, 2 upper right, 3 lower right. With other values, the
    /// body can be anywhere in the area.
    /// </summary>
    [Runtime] public int anchorCornerIndex = -1;

    private readonly Vector3[] _bodyWorldCorners = new Vector3[4];
    private readonly Vector3[] _windowWorldCorners = new Vector3[4];
    private Vector3 _lastPointerPosition;

    public DragFunction CurrentDragFunction => _dragFunction;

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!_windowRect.PointAt(pointer.Position, pointer.PressCamera, out var at))
            return;
        var delta = new Vector3(at, 0) - _lastPointerPosition;
        _lastPointerPosition = new Vector3(at, 0);
        if (_dragFunction == DragFunction.Position)
        {
            // A body that must stay in a corner can't be moved.
            if (anchorCornerIndex < 0)
                DoPositionDrag(delta);
        }
        else
            DoSizeDrag(delta, _dragFunction);
    }

    public virtual void OnBeginDrag(PointerEvent pointer) { }

    public virtual void OnEndDrag(PointerEvent pointer) => ClampPosition(instant: false);

    public virtual void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (_windowRect.PointAt(pointer.Position, pointer.PressCamera, out var at))
            _lastPointerPosition = new Vector3(at, 0);
    }

    public void DoPositionDrag(Vector3 delta) => _bodyToDrag.LocalPosition += delta;

    /// <summary>Moves one edge of the body. The opposite edge stays where it is.</summary>
    public void DoSizeDrag(Vector3 delta, DragFunction direction)
    {
        switch (direction)
        {
            case DragFunction.ResizeUp:
                Grow(1, delta.Y, 1);
                break;
            case DragFunction.ResizeDown:
                Grow(1, -delta.Y, -1);
                break;
            case DragFunction.ResizeLeft:
                Grow(0, -delta.X, -1);
                break;
            case DragFunction.ResizeRight:
                Grow(0, delta.X, 1);
                break;
            case DragFunction.ResizeDownRight:
                Grow(0, delta.X, 1);
                Grow(1, -delta.Y, -1);
                break;
        }
        _onSizeChange.Invoke();
    }

    private void Grow(int axis, float wanted, float towards)
    {
        var (size, place) = (_bodyToDrag.Size, _bodyToDrag.LocalPosition);
        float least = _minSize[axis] - size[axis];
        float by = Math.Clamp(wanted, least, Math.Max(_windowRect.Size[axis] - size[axis], least));
        size[axis] += by;
        place[axis] += towards * by / 2;
        (_bodyToDrag.Size, _bodyToDrag.LocalPosition) = (size, place);
    }

    public void ClampPosition(bool instant)
    {
        _bodyToDrag.Size = Vector2.Clamp(_bodyToDrag.Size, _minSize, Vector2.Max(_windowRect.Size, _minSize));
        _bodyToDrag.GetCorners(_bodyWorldCorners);
        _windowRect.GetCorners(_windowWorldCorners);
        var offset = anchorCornerIndex is >= 0 and <= 3
            ? _windowWorldCorners[anchorCornerIndex] - _bodyWorldCorners[anchorCornerIndex]
            : new Vector3(OffsetToFit(0), OffsetToFit(1), 0);
        offset.Z = 0;
        if (offset != Vector3.Zero)
        {
            var target = _bodyToDrag.Position + offset;
            if (instant)
                _bodyToDrag.Position = target;
            else
                _bodyToDrag.TweenPosition(target, ReturnSeconds);
        }
        _onClamp.Invoke();
    }

    /// <summary>The distance to move the body back into the area. If it is too large, the left edge and the top stay visible.</summary>
    private float OffsetToFit(int axis)
    {
        float toLow = _windowWorldCorners[0][axis] - _bodyWorldCorners[0][axis], toHigh = _windowWorldCorners[2][axis] - _bodyWorldCorners[2][axis];
        return axis == 0
            ? toLow >= 0 ? toLow : Math.Min(toHigh, 0)
            : toHigh <= 0 ? toHigh : Math.Max(toLow, 0);
    }
}
