/// <summary>
/// For elements inside two nested scroll areas, one horizontal and one vertical. The direction in which a drag begins decides
/// which area scrolls. The mouse wheel always scrolls the vertical one.
/// </summary>
[NotYetUsed("For scroll areas inside each other. No window has such areas.")]
public class KxDragDelegator : BehaviourBase, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    [Authored] private SceneObject? _horizontalDragTargetObject;
    [Authored] private SceneObject? _verticalDragTargetObject;

    private SceneObject? _currentDragTarget;

    protected override void OnEnable()
    {
        if (!_horizontalDragTargetObject.Exists() || !_verticalDragTargetObject.Exists())
            Enabled = false;
    }

    public void OnInitializePotentialDrag(PointerEvent pointer)
    {
        Send<IPotentialDrag>(_horizontalDragTargetObject, pointer, static (to, e) => to.OnInitializePotentialDrag(e));
        Send<IPotentialDrag>(_verticalDragTargetObject, pointer, static (to, e) => to.OnInitializePotentialDrag(e));
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        // Release the pressed element without a click, because this is a drag.
        Send<IPointerUp>(pointer.Pressed, pointer, static (to, e) => to.OnPointerUp(e));
        pointer.CanClick = false;
        pointer.Pressed = pointer.RawPressed = null;
        bool isHorizontal = MathF.Abs(pointer.Delta.X) > MathF.Abs(pointer.Delta.Y);
        _currentDragTarget = isHorizontal ? _horizontalDragTargetObject : _verticalDragTargetObject;
        Send<IBeginDrag>(_currentDragTarget, pointer, static (to, e) => to.OnBeginDrag(e));
    }

    public void OnDrag(PointerEvent pointer) => Send<IDrag>(_currentDragTarget, pointer, static (to, e) => to.OnDrag(e));

    public void OnEndDrag(PointerEvent pointer)
    {
        Send<IEndDrag>(_currentDragTarget, pointer, static (to, e) => to.OnEndDrag(e));
        _currentDragTarget = null;
    }

    public void OnScroll(PointerEvent pointer) => Send<IScroll>(_verticalDragTargetObject, pointer, static (to, e) => to.OnScroll(e));

    private static void Send<T>(SceneObject? target, PointerEvent pointer, Action<T, PointerEvent> call) where T : class, IComponent
    {
        if (target.Exists())
            Pointers.Send(target, pointer, call);
    }
}
