// Players drag pieces with the mouse, or move a frame around two pieces with the keys.
public partial class MatchThree
{
    /// <summary>
    /// A piece moves on when the pointer is further than this from where it holds the piece, in points of the window. It is more than half
    /// a piece, or the piece would jump back at once.
    /// </summary>
    private const float DragDistance = 58;

    private const float SwapSeconds = 0.1f;

    /// <summary>Whether the frame for the keys can be seen. The first key only shows it.</summary>
    public bool useKeyboardControls;

    private bool _isSwapping;
    private MatchThreeCellController? _selection;

    /// <summary>The mouse or the finger that holds the piece.</summary>
    private PointerEvent? _pointer;
    private Vector2 _selectionPosition;

    protected override void MUpdate()
    {
        base.MUpdate();
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        if (_pointer is not null && !_isSwapping)
            CheckMouseMove(_pointer.Position);
        HandleKeyInput();
    }

    /// <summary>The player has taken a piece.</summary>
    public void CellClicked(MatchThreeCellController cellController, PointerEvent pointer) =>
        (_selection, _pointer, _selectionPosition) = (cellController, pointer, pointer.Position);

    public void CellReleased(PointerEvent pointer)
    {
        // With two thumbs, players take the next piece before they let go of the last one.
        if (!ReferenceEquals(_pointer, pointer))
            return;
        // On slow frames, a quick drag ends before the game has looked at it.
        if (QuickGamesState == EQuickGamesState.PLAYING && !_isSwapping)
            CheckMouseMove(pointer.Position);
        (_selection, _pointer) = (null, null);
    }

    private void CheckMouseMove(Vector2 pointer)
    {
        if (!_selection.Exists())
            return;
        var way = pointer - _selectionPosition;
        var (x, y) = way.Y < -DragDistance ? (0, 1) : way.Y > DragDistance ? (0, -1)
            : way.X < -DragDistance ? (-1, 0) : way.X > DragDistance ? (1, 0) : (0, 0);
        var to = (X: _selection.X + x, Y: _selection.Y + y);
        if ((x, y) == (0, 0) || !CellAt(to.X, to.Y).Exists())
            return;
        StartRoutine(SwapCells((_selection.X, _selection.Y), to));
        // The player goes on holding the same piece, which will be one place further.
        var size = ((Rect)_selection.Transform).Area.Size;
        _selectionPosition = x == 0 ? new(pointer.X, _selectionPosition.Y - y * size.Y) : new(_selectionPosition.X + x * size.X, pointer.Y);
    }

    private void HandleKeyInput()
    {
        bool swaps = new GameKey(Key.E, PadButton.West).WasPressed || GameKeys.Act.WasPressed;
        bool turns = new GameKey(Key.R, PadButton.North).WasPressed;
        var (x, y) = GameKeys.Left.WasPressed ? (-1, 0) : GameKeys.Right.WasPressed ? (1, 0)
            : GameKeys.Up.WasPressed ? (0, -1) : GameKeys.Down.WasPressed ? (0, 1) : (0, 0);
        if (!swaps && !turns && (x, y) == (0, 0))
            return;
        if (!useKeyboardControls)
        {
            useKeyboardControls = true;
            _cursorController.SceneObject.SetActive(true);
        }
        else if (swaps)
        {
            int[] pair = _cursorController.GetSelectedIndices();
            StartRoutine(SwapCells((pair[0], pair[1]), (pair[2], pair[3])));
        }
        else if (turns)
            _cursorController.FlipCursor();
        else
            _cursorController.TryMove(x, y);
    }

    /// <summary>Swaps two pieces. Every swap stands, whether it makes a line or not.</summary>
    private IEnumerator SwapCells((int X, int Y) from, (int X, int Y) to)
    {
        // With the keys, players can ask for the next swap before the last one has ended.
        while (_isSwapping)
            yield return null;
        if (QuickGamesState != EQuickGamesState.PLAYING)
            yield break;
        _isSwapping = true;
        _swaps++;
        _swapSound?.Play(SceneObject);
        var (a, b) = (cellControllers[from.Y][from.X], cellControllers[to.Y][to.X]);
        var (placeA, placeB) = (((Rect)a.Transform).AnchoredPosition, ((Rect)b.Transform).AnchoredPosition);
        ((Rect)a.Transform).TweenAnchoredPosition(placeB, SwapSeconds).Eased(Ease.Linear);
        ((Rect)b.Transform).TweenAnchoredPosition(placeA, SwapSeconds).Eased(Ease.Linear);
        yield return Wait.Seconds(SwapSeconds);
        (cellControllers[from.Y][from.X], cellControllers[to.Y][to.X]) = (b, a);
        (a.X, a.Y, b.X, b.Y) = (to.X, to.Y, from.X, from.Y);
        _isSwapping = false;
        CheckMatches();
    }
}
