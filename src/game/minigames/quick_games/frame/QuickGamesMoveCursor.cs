/// <summary>Moves a cursor with the mouse, within the play area in the middle of the screen.</summary>
public class QuickGamesMoveCursor : ManagedBehaviour
{
    public Transform cursorObject = null!;

    /// <summary>Half the size of the play area.</summary>
    public float cursorMoveDistnceMaxX = 470, cursorMoveDistnceMaxY = 325;

    private QuickGamesBase _game = null!;
    private Vector2 _lastMousePosition, _originaCursorPosition, _localZreset;

    public Vector2 CursorPosition { get; private set; }

    /// <summary>The cursor's way in the last step.</summary>
    public Vector2 moveDir { get; private set; }

    protected override void MStart()
    {
        _game = Get<QuickGamesBase>()!;
        _originaCursorPosition = _game.HUDElements!.Get<Canvas>()!.DisplaySize / 2;
        _lastMousePosition = CursorPosition = Mouse.Position;
        base.MStart();
    }

    /// <summary>One step. Games call it while they are played.</summary>
    public void MoveCursor()
    {
        var reach = new Vector2(cursorMoveDistnceMaxX, cursorMoveDistnceMaxY);
        var mouse = Vector2.Clamp(Mouse.Position, _originaCursorPosition - reach, _originaCursorPosition + reach);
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
