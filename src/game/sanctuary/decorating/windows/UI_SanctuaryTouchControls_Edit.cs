/// <summary>
/// Decorating on a touch screen. One finger turns the camera, or moves or turns the selected object. Two fingers move the camera and zoom.
/// </summary>
public class UI_SanctuaryTouchControls_Edit
    : BehaviourBase, IPointerDown, IPointerUp, IPointerClick, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
{
    /// <summary>What a finger does to the selected object.</summary>
    public enum ObjectDragMode { Position = 0, Rotation = 5 }

    [Authored] private float _zoomSensitivity = 80;

    /// <summary>How far the camera moves when the fingers move by one point on the screen.</summary>
    [Authored] private float _panSensitivity = 2;

    /// <summary>How many degrees an object turns when the finger moves by one point on the screen.</summary>
    [Authored] private float _objectRotateSensitivity = 0.5f;

    private readonly List<PointerEvent> _pointers = [];

    /// <summary>
    /// True from the touch of a second finger until all are lifted. The finger that is left must not move, turn or select anything.
    /// </summary>
    private bool _wasMultiTouching;

    /// <summary>The distance on the screen from the finger to the selected object.</summary>
    private Vector2 _dragOffset;
    private ObjectDragMode _objectDragMode;

    private static SanctuaryController? Controller => SanctuaryController.instance;
    private static SanctuaryObjectBase? Selected => Controller.OrNull()?.currentSanctuaryObject;

    public bool IsMultiTouching => _pointers.Count > 1;

    protected override void OnDisable() => _pointers.Clear();

    public void OnPointerDown(PointerEvent pointer)
    {
        _pointers.AddIfAbsent(pointer);
        _wasMultiTouching = IsMultiTouching;
        if (IsMultiTouching && !Selected.Exists())
            _dragOffset = Vector2.Zero;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        _pointers.Remove(pointer);
        // The camera goes on turning with the finger that is left.
        if (_pointers.Count == 1)
            CoreMessageManager.SendMessage(new SanctuaryInitialRotationMessage(new(_pointers[0].Position, 0)));
    }

    /// <summary>Selects what was tapped. Elements that lie over this panel come first.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsDragging || _wasMultiTouching || Controller.OrNull() is not { } controller)
            return;
        var above = TamselInputManager.instance.OrNull()?.GetCurrentClickCandidates(pointer.Position)
            .Find(other => !ReferenceEquals(other, SceneObject));
        if (above.Exists())
            Pointers.Send<IPointerClick>(above, pointer, static (to, e) => to.OnPointerClick(e));
        else
            controller.currentSanctuaryObject = controller.GetSanctuaryObjectAtScreenPosition(new(pointer.Position, 0), out _, inCheckCurrent: false);
    }

    public void OnInitializePotentialDrag(PointerEvent pointer)
    {
        if (IsMultiTouching || Controller.OrNull() is not { } controller)
            return;
        if (Selected.OrNull() is not { } selected)
        {
            CoreMessageManager.SendMessage(new SanctuaryInitialRotationMessage(new(pointer.Position, 0)));
            return;
        }
        var pressed = controller.GetSanctuaryObjectAtScreenPosition(new(pointer.PressPosition, 0), out _, inCheckCurrent: false);
        _objectDragMode = ReferenceEquals(pressed, selected) ? ObjectDragMode.Position : ObjectDragMode.Rotation;
        if (_objectDragMode == ObjectDragMode.Position)
            SetDragOffset(selected, pointer.PressPosition);
    }

    private void SetDragOffset(SanctuaryObjectBase selected, Vector2 inPosition)
    {
        var place = Controller.OrNull()?.cachedCamera.OrNull()?.WorldToScreen(selected.Transform.Position) ?? new(inPosition, 0);
        _dragOffset = new Vector2(place.X, place.Y) - inPosition;
    }

    public void OnBeginDrag(PointerEvent pointer) { }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsMultiTouching || _wasMultiTouching && Selected.Exists())
            return;
        if (Selected.OrNull() is not { } selected)
            CoreMessageManager.SendMessage(new SanctuaryRotationMessage(new(pointer.Position, 0), new(-pointer.Delta, 0)));
        else if (_objectDragMode == ObjectDragMode.Position)
        {
            CoreMessageManager.SendMessage(new SanctuaryObjectDraggingMessage(selected.SceneObject));
            Controller!.MoveObjectToScreenPosition(selected, pointer.Position + _dragOffset);
        }
        else
        {
            CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(selected, -pointer.Delta.X * _objectRotateSensitivity, null,
                selected.onSurface, inMove: false, inRotate: true, inActiveObject: true, inUpdateToLastGood: false));
        }
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (!IsMultiTouching && _objectDragMode == ObjectDragMode.Position && Selected.OrNull() is { } selected)
            CoreMessageManager.SendMessage(new SanctuaryObjectDragEndMessage(selected.SceneObject));
    }

    protected override void OnUpdate()
    {
        if (!IsMultiTouching)
            return;
        MultitouchUtil.GetTwoFingerDragValues(out var delta, out var position, _pointers[0], _pointers[1]);
        if (delta.LengthSquared() > 0)
            CoreMessageManager.SendMessage(new SanctuaryPositionMessage(new(position, 0), new(delta * -_panSensitivity, 0)));
        MultitouchUtil.GetPinchValues(out float pinch, out _, _pointers[0], _pointers[1]);
        if (pinch != 0)
            Controller.OrNull()?.sanctuaryCamera.OrNull()?.ZoomCamera(-_zoomSensitivity * pinch);
    }
}
