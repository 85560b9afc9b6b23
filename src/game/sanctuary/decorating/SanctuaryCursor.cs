using MouseCursorType = CursorManager.MouseCursorType;

/// <summary>Changes the mouse cursor while its object is active.</summary>
[ManagedBehaviourManager("SanctuaryManager")]
public class SanctuaryCursor : ManagedBehaviour
{
    private MouseCursorType _cursorType;

    /// <returns>A hidden object. The cursor changes when it is shown.</returns>
    public static SceneObject Create(MouseCursorType inCursorType)
    {
        var made = new SceneObject($"Cursor-{inCursorType}");
        made.SetActive(false);
        made.Add<SanctuaryCursor>().SetCursorType(inCursorType);
        return made;
    }

    public void SetCursorType(MouseCursorType inCursorType) => _cursorType = inCursorType;

    protected override void OnEnable()
    {
        // Not earlier: an object that was never shown gets no OnDestroy, and would stay registered for good.
        CursorManager.instance.OrNull()?.RegisterCursorIcon(SceneObject, _cursorType);
        CursorManager.instance.OrNull()?.AddHoveredObject(SceneObject);
    }

    protected override void OnDisable() => CursorManager.instance.OrNull()?.RemoveHoveredObject(SceneObject);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        CursorManager.instance.OrNull()?.UnregisterCursorIcon(SceneObject);
    }
}
