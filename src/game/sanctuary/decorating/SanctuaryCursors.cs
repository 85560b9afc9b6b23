/*
 * Keeps one hidden object per cursor under a common parent and has at most one of them active.
 * Activating an object is what changes the cursor: its SanctuaryCursor registers with the
 * CursorManager when enabled and withdraws from the hovered objects when disabled. Show picks the
 * object for a mode and remembers it, so that the next call knows which one to hide.
 */
using ECursorMode = SanctuaryController.ECursorMode;
using MouseCursorType = CursorManager.MouseCursorType;

/// <summary>The mouse cursors that tell what a press does while the owner decorates.</summary>
internal sealed class SanctuaryCursors(SceneObject parent)
{
    private readonly SceneObject _cursorSanctuaryCameraMove = Create(MouseCursorType.SanctuaryCameraMove, parent);
    private readonly SceneObject _cursorSanctuaryCameraRotate = Create(MouseCursorType.SanctuaryCameraRotate, parent);
    private readonly SceneObject _cursorSanctuaryObjectMove = Create(MouseCursorType.SanctuaryObjectMove, parent);
    private readonly SceneObject _cursorSanctuaryObjectRotate = Create(MouseCursorType.SanctuaryObjectRotate, parent);
    /// <summary>
    /// Null while the mode has no cursor of its own.
    /// </summary>
    private SceneObject? _shown;

    private static SceneObject Create(MouseCursorType type, SceneObject parent)
    {
        var made = SanctuaryCursor.Create(type);
        made.SetParent(parent);
        return made;
    }

    public void Show(ECursorMode mode)
    {
        var wanted = mode switch
        {
            ECursorMode.CAMERAMOVE => _cursorSanctuaryCameraMove,
            ECursorMode.CAMERAROTATE => _cursorSanctuaryCameraRotate,
            ECursorMode.OBJECTMOVE => _cursorSanctuaryObjectMove,
            ECursorMode.OBJECTROTATE => _cursorSanctuaryObjectRotate,
            _ => null,
        };
        // A repeated mode ends here, null included. Otherwise the same object would be switched
        // off and on again, and register anew.
        if (ReferenceEquals(wanted, _shown))
            return;
        // Hide the old one first: of several active cursors, the oldest shows.
        _shown.OrNull()?.SetActive(false);
        _shown = wanted;
        _shown.OrNull()?.SetActive(true);
    }
}
