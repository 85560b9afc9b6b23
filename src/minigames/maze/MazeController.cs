/// <summary>The player walks through a maze that is new each time. Between any two places there is exactly one way.</summary>
public class MazeController : QuickGamesBase
{
    /// <summary>Seconds until the player walks on by itself while a key is held.</summary>
    private const float HoldTime = 0.22f;

    /// <summary>The offsets to the neighbours at the sides 1 to 4.</summary>
    private static readonly (int X, int Y)[] _ways = [(0, -1), (1, 0), (0, 1), (-1, 0)];

    /// <summary>The cell that is copied for each place. It stands in the board.</summary>
    [Authored] private MazeCellController _cell;
    [Authored] private Rect _player;

    /// <summary>Lies in the last cell.</summary>
    [Authored] private Rect _goal;
    [Authored] private TamselAudioInfo? _stepSound, _wallSound, _goalSound;

    public int numRows = 8, numColumns = 8;

    /// <summary>Seconds of one step.</summary>
    public float moveTime = 0.1f;

    private MazeCellController[][] _cells = [];
    private Vector2 _movePosA, _movePosB;
    private float _elapsedMoveTime, _heldTime;
    private bool _playerMoving;

    public int playerX { get; private set; }
    public int playerY { get; private set; }
    public int goalX => numColumns - 1;
    public int goalY => numRows - 1;
    public IReadOnlyList<IReadOnlyList<MazeCellController>> cellControllers => _cells;

    /// <summary>Cells that are joined already, while the maze is being made.</summary>
    public class MazeChunk
    {
        private readonly List<MazeCellController> _cells = [];

        public MazeChunk(MazeCellController cell)
        {
            _cells.Add(cell);
            cell.Chunk = this;
        }

        public void Connect(MazeChunk other)
        {
            _cells.AddRange(other._cells);
            foreach (var cell in other._cells)
                cell.Chunk = this;
        }
    }

    /// <summary>A wall between a cell and its neighbour at one side.</summary>
    private readonly record struct MazeEdge(int X, int Y, int Direction);

    private static int Opposite(int direction) => (direction + 1) % 4 + 1;

    protected override void MStart()
    {
        base.MStart();
        SetUpMaze();
        _player.AnchoredPosition = PlaceOf(0, 0);
        _goal.AnchoredPosition = PlaceOf(goalX, goalY);
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    /// <summary>The middle of a cell, from the middle of the board.</summary>
    private Vector2 PlaceOf(int x, int y) =>
        new Vector2(x - (numColumns - 1) / 2f, (numRows - 1) / 2f - y) * ((Rect)_cell.Transform).Size;

    private void SetUpMaze()
    {
        _cells = new MazeCellController[numRows][];
        for (int y = 0; y < numRows; y++)
        {
            _cells[y] = new MazeCellController[numColumns];
            for (int x = 0; x < numColumns; x++)
            {
                var cell = _cell.SceneObject.Copy(_cell.SceneObject.Parent, active: true);
                ((Rect)cell.Transform).AnchoredPosition = PlaceOf(x, y);
                _cells[y][x] = cell.Get<MazeCellController>()!;
            }
        }
        _cell.SceneObject.SetActive(false);
        GenerateMaze();
        _cells[0][0].MakeStart();
        _cells[goalY][goalX].MakeDestination();
    }

    /// <summary>Opens walls at random, but only between cells that aren't joined yet.</summary>
    private void GenerateMaze()
    {
        List<MazeEdge> edges = [];
        for (int x = 0; x < numColumns; x++)
        {
            for (int y = 0; y < numRows; y++)
            {
                if (x > 0)
                    edges.Add(new(x, y, 4));
                if (y > 0)
                    edges.Add(new(x, y, 1));
                _ = new MazeChunk(_cells[y][x]);
            }
        }
        edges.Shuffle();
        foreach (var edge in edges)
        {
            var (dx, dy) = _ways[edge.Direction - 1];
            var (cell, neighbour) = (_cells[edge.Y][edge.X], _cells[edge.Y + dy][edge.X + dx]);
            if (cell.Chunk == neighbour.Chunk)
                continue;
            cell.Chunk!.Connect(neighbour.Chunk!);
            cell.SetConnection(edge.Direction, true);
            neighbour.SetConnection(Opposite(edge.Direction), true);
        }
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (_playerMoving)
            AnimatePlayerMovement();
        if (QuickGamesState == EQuickGamesState.PLAYING && !_playerMoving)
            ReadKeys();
    }

    private void ReadKeys()
    {
        // The order decides if the player presses two keys at once.
        (GameKey Key, int Direction)[] keys = [(GameKeys.Left, 4), (GameKeys.Right, 2), (GameKeys.Up, 1), (GameKeys.Down, 3)];
        foreach (var (key, direction) in keys)
        {
            if (!key.WasPressed)
                continue;
            _heldTime = 0;
            UpdatePlayerPos(direction, isNew: true);
            return;
        }
        int held = Array.Find(keys, static way => way.Key.IsHeld).Direction;
        bool isFirstClick = GameKeys.WasMousePressed;
        // On slow frames, the button can be pressed and let go before the game looks at it.
        if (held == 0 && (isFirstClick || Mouse.IsHeld(MouseButton.Left)))
            held = WayToPointer();
        _heldTime = held == 0 || isFirstClick ? 0 : _heldTime + Clock.DeltaTime;
        if (held != 0 && (isFirstClick || _heldTime >= HoldTime))
            UpdatePlayerPos(held, isFirstClick);
    }

    /// <summary>The open side that leads nearest to the pointer. 0 if the pointer is over the player.</summary>
    private int WayToPointer()
    {
        var way = PointerOn((Rect)_player.SceneObject.Parent!.Transform) - _player.AnchoredPosition;
        var size = ((Rect)_cell.Transform).Size;
        if (MathF.Abs(way.X) < size.X / 2 && MathF.Abs(way.Y) < size.Y / 2)
            return 0;
        int sideways = way.X > 0 ? 2 : 4, upright = way.Y > 0 ? 1 : 3;
        var (first, second) = MathF.Abs(way.X) > MathF.Abs(way.Y) ? (sideways, upright) : (upright, sideways);
        bool isBeside = MathF.Min(MathF.Abs(way.X) / size.X, MathF.Abs(way.Y) / size.Y) < 0.5f;
        return isBeside || _cells[playerY][playerX].CanExit(first) ? first : second;
    }

    /// <summary>One step to a side, if it is open.</summary>
    /// <param name="isNew">False if the player only goes on. Then a wall makes no sound.</param>
    private void UpdatePlayerPos(int direction, bool isNew)
    {
        var (dx, dy) = _ways[direction - 1];
        if (dx != 0)
            _player.LocalScale = _player.LocalScale with { X = dx };
        var cell = _cells[playerY][playerX];
        if (!cell.CanExit(direction) || !_cells[playerY + dy][playerX + dx].CanEnter(Opposite(direction)))
        {
            if (isNew)
                _wallSound?.Play(SceneObject);
            return;
        }
        cell.ShowFootprints(new Vector2(dx, -dy));
        _stepSound?.Play(SceneObject);
        (playerX, playerY) = (playerX + dx, playerY + dy);
        (_movePosA, _movePosB) = (_player.AnchoredPosition, PlaceOf(playerX, playerY));
        (_elapsedMoveTime, _playerMoving) = (0, true);
    }

    private void AnimatePlayerMovement()
    {
        _elapsedMoveTime += Clock.DeltaTime;
        _player.AnchoredPosition = Vector2.Lerp(_movePosA, _movePosB, Math.Min(_elapsedMoveTime / moveTime, 1));
        if (_elapsedMoveTime < moveTime)
            return;
        _playerMoving = false;
        if (QuickGamesState != EQuickGamesState.PLAYING || (playerX, playerY) != (goalX, goalY))
            return;
        _goalSound?.Play(SceneObject);
        _goal.PunchScale(new Vector3(0.3f), 0.5f);
        QuickGamesResults = EQuickGamesResults.WIN;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
