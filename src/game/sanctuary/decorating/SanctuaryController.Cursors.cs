/*
 * Keeps a cursor object for each of four actions, moving or turning the camera or an object, and
 * shows at most one of them. AddCursors creates them, and SetCursor then picks one by mode. Until
 * AddCursors has run, the fields are null and SetCursor changes nothing.
 */
using MouseCursorType = CursorManager.MouseCursorType;

// The mouse cursor tells what a press does while the owner decorates.
public partial class SanctuaryController
{
    private SceneObject? _cursorSanctuaryCameraMove, _cursorSanctuaryCameraRotate, _cursorSanctuaryObjectMove, _cursorSanctuaryObjectRotate;

    public void AddCursors()
    {
        _cursorSanctuaryCameraMove = Create(MouseCursorType.SanctuaryCameraMove);
        _cursorSanctuaryCameraRotate = Create(MouseCursorType.SanctuaryCameraRotate);
        _cursorSanctuaryObjectMove = Create(MouseCursorType.SanctuaryObjectMove);
        _cursorSanctuaryObjectRotate = Create(MouseCursorType.SanctuaryObjectRotate);

        SceneObject Create(MouseCursorType type)
        {
            var made = SanctuaryCursor.Create(type);
            made.SetParent(SceneObject);
            return made;
        }
    }

    /// <summary>
    /// A mode without a cursor here, such as NONE, leaves shown null, so all four get hidden.
    /// </summary>
    public void SetCursor(ECursorMode inMode)
    {
        // Hide the others first: of several active cursors, the oldest shows.
        var shown = inMode switch
        {
            ECursorMode.CAMERAMOVE => _cursorSanctuaryCameraMove,
            ECursorMode.CAMERAROTATE => _cursorSanctuaryCameraRotate,
            ECursorMode.OBJECTMOVE => _cursorSanctuaryObjectMove,
            ECursorMode.OBJECTROTATE => _cursorSanctuaryObjectRotate,
            _ => null,
        };
        Hide(_cursorSanctuaryCameraMove);
        Hide(_cursorSanctuaryCameraRotate);
        Hide(_cursorSanctuaryObjectMove);
        Hide(_cursorSanctuaryObjectRotate);
        shown.OrNull()?.SetActive(true);

        void Hide(SceneObject? cursor)
        {
            // The wanted cursor is left alone, so setting the same mode again, as in every frame
            // of a drag, doesn't switch it off and on.
            if (!ReferenceEquals(cursor, shown))
                cursor.OrNull()?.SetActive(false);
        }
    }
}
