/// <summary>Moves a cursor with the mouse, within the play area in the middle of the screen.</summary>
public class QuickGamesMoveCursor : ManagedBehaviour
{
    public Transform cursorObject = null!;

    /// <summary>Half the size of the play area.</summary>
    public float cursorMoveDistnceMaxX = 470, cursorMoveDistnceMaxY = 325;

    private Canvas _canvas = null!;
    private Vector2 _lastMousePosition, _localZreset;

    public Vector2 CursorPosition { get; private set; }

    /// <summary>The cursor's way in the last step.</summary>
    public Vector2 moveDir { get; private set; }

    protected override void MStart()
    {
        _canvas = Get<QuickGamesBase>()!.HUDElements!.Get<Canvas>()!;
        _lastMousePosition = CursorPosition = Mouse.Position;
        base.MStart();
    }

    /// <summary>One step. Games call it while they are played.</summary>
    public void MoveCursor()
    {
        // The middle moves when the player resizes the window.
        Vector2 reach = new(cursorMoveDistnceMaxX, cursorMoveDistnceMaxY), middle = _canvas.DisplaySize / 2;
        var mouse = Vector2.Clamp(Mouse.Position, middle - reach, middle + reach);
        CursorPosition += mouse - _lastMousePosition;
        _lastMousePosition = mouse;
        cursorObject.Position = new Vector3(CursorPosition, 0);
        var local = new Vector2(cursorObject.LocalPosition.X, cursorObject.LocalPosition.Y);
        moveDir = local - _localZreset;
        _localZreset = local;
        cursorObject.LocalPosition = new Vector3(local, 0);
    }

    public void ShowCursor(bool show) => cursorObject.SceneObject.SetActive(show);
}
