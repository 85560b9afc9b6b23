/// <summary>
/// A handle that stands in for the finger on phones. The decal lies where the handle is, and the finger beside it doesn't cover it.
/// </summary>
public class UI_DecalDragger : BehaviourBase, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;

    /// <summary>The handle can't leave this rectangle, which must be its parent.</summary>
    [Authored] private Rect _boundingRect;

    private PointerEvent? _dragPointer;
    private bool _isDragging;
    private Vector2 _targetPosition;

    /// <summary>Where the handle is, seen from the finger.</summary>
    private Vector2 _offset;

    public bool IsShowing { get; private set; }

    private Camera? UICamera => SceneObject.GetInParents<Canvas>(inactive: true).OrNull()?.Outermost.Camera.OrNull();

    /// <summary>Shows the handle at a point of the window.</summary>
    public void Show(Vector2 screenPoint)
    {
        if (_boundingRect.PointAt(screenPoint, UICamera, out var place))
            Transform.LocalPosition = new Vector3(place, 0);
        else
            Dbg.LogError($"Not able to find local handle position from screen pos {screenPoint}");
        Show(true);
    }

    public void Show(bool show)
    {
        if (IsShowing == show)
            return;
        IsShowing = show;
        Tweens.Kill(_canvasGroup);
        _canvasGroup.BlocksPointer = show;
        if (show)
        {
            _canvasGroup.Alpha = 0;
            SceneObject.SetActive(true);
            _canvasGroup.TweenAlpha(1, FadeSeconds);
            return;
        }
        (_dragPointer, _isDragging) = (null, false);
        _canvasGroup.TweenAlpha(0, FadeSeconds).OnComplete(() => SceneObject.SetActive(false));
    }

    /// <summary>The handle's place in the window; null while nobody drags it.</summary>
    public Vector2? GetScreenPoint()
    {
        if (_dragPointer is null)
            return null;
        var place = Transform.Position;
        if (UICamera.OrNull() is { } camera)
            place = camera.WorldToScreen(place);
        return new Vector2(place.X, place.Y);
    }

    public Vector2 ClampPosition(Vector2 localPoint)
    {
        var half = _boundingRect.Size / 2;
        return Vector2.Clamp(localPoint, -half, half);
    }

    private Vector2 LocalPointOf(PointerEvent pointer) =>
        _boundingRect.PointAt(pointer.Position, pointer.PressCamera, out var point) ? point : Vector2.Zero;

    public void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (_dragPointer is not null)
            return;
        _dragPointer = pointer;
        _targetPosition = new Vector2(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        _offset = _targetPosition - LocalPointOf(pointer);
        pointer.UseDragThreshold = false;
    }

    public void OnBeginDrag(PointerEvent pointer) => _isDragging |= ReferenceEquals(pointer, _dragPointer);

    public void OnDrag(PointerEvent pointer)
    {
        if (ReferenceEquals(pointer, _dragPointer))
            _targetPosition = ClampPosition(LocalPointOf(pointer) + _offset);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (ReferenceEquals(pointer, _dragPointer))
            (_dragPointer, _isDragging, _offset) = (null, false, Vector2.Zero);
    }

    protected override void OnUpdate()
    {
        if (_isDragging)
            Transform.LocalPosition = new Vector3(_targetPosition, 0);
    }
}
