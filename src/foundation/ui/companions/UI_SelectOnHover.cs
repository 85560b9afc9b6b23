/// <summary>
/// Selects its control when the pointer moves over it, so that keys and the pointer never mark two controls at once. A control that appears under
/// a resting pointer waits for a movement: players who use the keys may have left the mouse there.
/// </summary>
public class UI_SelectOnHover : BehaviourBase, IPointerEnter, IPointerExit
{
    private bool _isUnderPointer;

    public void OnPointerEnter(PointerEvent pointer) => _isUnderPointer = true;
    public void OnPointerExit(PointerEvent pointer) => _isUnderPointer = false;

    protected override void OnDisable() => _isUnderPointer = false;

    protected override void OnUpdate()
    {
        if (_isUnderPointer && Mouse.Delta != Vector2.Zero)
            TamselInputManager.instance.OrNull()?.SetSelectedObject(SceneObject);
    }
}
