/// <summary>Changes the mouse cursor while it is over this object. The cursor can also keep its look while dragging.</summary>
public class UI_ChangeCursorOnHover : ManagedBehaviour, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    [Authored] private CursorManager.MouseCursorType _cursorType;
    [Authored] private bool _maintainCursorWhileDragging = true;

    /// <summary>
    /// Together they decide when the manager may forget this object: the pointer has left it, and
    /// no drag holds the cursor.
    /// </summary>
    private bool _isHovered, _isDragging;

    protected override void MStart()
    {
        base.MStart();
        CursorManager.instance.OrNull()?.RegisterCursorIcon(SceneObject, _cursorType);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        // A drag that is cut short by disabling must not hold the cursor after the object is
        // enabled again.
        _isHovered = _isDragging = false;
        CursorManager.instance.OrNull()?.RemoveHoveredObject(SceneObject);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        CursorManager.instance.OrNull()?.UnregisterCursorIcon(SceneObject);
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        _isHovered = true;
        CursorManager.instance.OrNull()?.AddHoveredObject(SceneObject);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        _isHovered = false;
        // If a drag leaves the object, it stays registered as hovered and OnPointerUp removes it
        // later. Without _maintainCursorWhileDragging, it is removed right here.
        if (!_isDragging || !_maintainCursorWhileDragging)
            CursorManager.instance.OrNull()?.RemoveHoveredObject(SceneObject);
    }

    public void OnPointerDown(PointerEvent pointer) => _isDragging = true;

    public void OnPointerUp(PointerEvent pointer)
    {
        _isDragging = false;
        // Makes up for the removal that OnPointerExit skipped during the drag. If the pointer is
        // still over the object, the cursor stays until it leaves.
        if (!_isHovered && _maintainCursorWhileDragging)
            CursorManager.instance.OrNull()?.RemoveHoveredObject(SceneObject);
    }
}
