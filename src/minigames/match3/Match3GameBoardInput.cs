/// <summary>
/// Turns the mouse or a finger into moves: a tile that is dragged towards a neighbour changes places with it, and a tapped booster goes off.
/// </summary>
public class Match3GameBoardInput : BehaviourBase
{
    public Match3GameBoard gameBoard;
    public Match3GridCamera gameBoardCamera;

    /// <summary>How far a tile must be dragged to move, in cells.</summary>
    public float dragThreshold = 0.33f;

    /// <summary>A longer press, in seconds, is not a tap.</summary>
    public float tapThreshold = 0.25f;

    private Match3Cell? _startTouchCell;
    private Vector2 _startTouchPos;
    private float _touchTimer;

    private Vector2 Pointer => BoardPoint(Mouse.Position);

    /// <summary>The point of the board under a point of the window.</summary>
    private Vector2 BoardPoint(Vector2 point)
    {
        var place = gameBoardCamera.Camera.ScreenToWorld(new Vector3(point, 1));
        return new Vector2(place.X, place.Y);
    }

    private Match3Cell? CellAt(Vector2 point)
    {
        var (x, y) = gameBoard.grid.WorldPosToGridPos(new Vector3(point, 0));
        return gameBoard.grid.GetCell(x, y);
    }

    protected override void OnUpdate()
    {
        if (Match3Game.GetMouseButtonDown(0) && BoardPoint(Mouse.PressPlace(MouseButton.Left)) is var point && CellAt(point).OrNull() is { } pressed
            && pressed.Tile.Exists())
        {
            (_startTouchCell, _startTouchPos, _touchTimer) = (pressed, point, 0);
            Match3Audio.PlaySwapStarted();
            if (IsReady)
                pressed.Tile!.Take();
        }
        // A quick drag can begin and end within one frame, so it also counts when the button is up again.
        if (_startTouchCell.Exists() && (Match3Game.GetMouseButton(0) || Match3Game.GetMouseButtonUp(0)))
            Hold(_startTouchCell);
        if (_startTouchCell.Exists() && !Match3Game.GetMouseButton(0))
            Release(_startTouchCell);
    }

    private bool IsReady => gameBoard.BoardState == GameBoardState.Ready;

    private void Hold(Match3Cell cell)
    {
        if (!Match3Game.GetMouseButtonDown(0))
            _touchTimer += Clock.DeltaTime;
        var way = Pointer - _startTouchPos;
        if (way.Length() < dragThreshold)
        {
            if (IsReady)
                cell.Tile.OrNull()?.Pull(way);
            return;
        }
        var direction = MathF.Abs(way.X) >= MathF.Abs(way.Y) ? new Vector2(way.X < 0 ? -1 : 1, 0) : new Vector2(0, way.Y < 0 ? -1 : 1);
        Drop(cell);
        gameBoard.MoveCellTile(cell, direction);
    }

    private void Release(Match3Cell cell)
    {
        bool isTap = Match3Game.GetMouseButtonUp(0) && _touchTimer <= tapThreshold && CellAt(Pointer) == cell;
        Drop(cell);
        if (isTap)
            gameBoard.ActivateCellInPlace(cell);
    }

    private void Drop(Match3Cell cell)
    {
        _startTouchCell = null;
        if (IsReady)
            cell.Tile.OrNull()?.LetGo();
    }
}
