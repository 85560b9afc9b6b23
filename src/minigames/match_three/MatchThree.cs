/// <summary>
/// Three keys are hidden on a small board. Each opens when its three pieces lie in a line. The player swaps neighbours as often as
/// necessary.
/// </summary>
public partial class MatchThree : QuickGamesBase
{
    // The most swaps for each tier.
    private const int GoldSwaps = 9, SilverSwaps = 16;

    /// <summary>The piece that is copied for each place. It stands in the board.</summary>
    [Authored] private MatchThreeCellController _cell;
    [Authored] private MatchThreeCursorController _cursorController;

    /// <summary>The places above the board to which the keys fly, in their order.</summary>
    [Authored] private List<SceneObject> _keySlots = [];

    /// <summary>Ends the game with the keys that are open. Hidden until there is one.</summary>
    [Authored] private SceneObject _takeButton;
    [Authored] private TamselAudioInfo? _swapSound, _lineSound, _keySound;

    public int numRows = 5, numColumns = 5;

    private readonly List<(int X, int Y)> _keyRoots = [];
    private int _checkNumber, _swaps;

    /// <summary>The pieces by their rows, from the top, and their columns.</summary>
    public MatchThreeCellController[][] cellControllers { get; private set; } = [];

    /// <summary>The piece of each key that shows it. The first key is the hardest one.</summary>
    public List<MatchThreeCellController> keyControllers { get; } = [];
    public int keysCollected { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        Initialize();
        ShowKeys();
    }

    private void Initialize()
    {
        int ordinary = _cell.standardSprites.Count;
        int[][] plan = KeyPlan.Draw(numRows, numColumns, ordinary, _cell.specialSprites.Count, _keyRoots);
        var board = (Rect)_cell.SceneObject.Parent!.Transform;
        var (space, size) = (board.Area.Size, ((Rect)_cell.Transform).Area.Size);
        var first = new Vector2(space.X - numColumns * size.X, numRows * size.Y - space.Y) / 2;
        cellControllers = new MatchThreeCellController[numRows][];
        for (int row = 0; row < numRows; row++)
        {
            cellControllers[row] = new MatchThreeCellController[numColumns];
            for (int column = 0; column < numColumns; column++)
            {
                var cell = _cell.SceneObject.Copy(board.SceneObject, active: true).Get<MatchThreeCellController>()!;
                ((Rect)cell.Transform).AnchoredPosition = first + new Vector2(column, -row) * size;
                cell.SetUp(plan[row][column] is > 0 and var kind ? kind : Rng.Range(0, ordinary), column, row, this);
                cellControllers[row][column] = cell;
            }
        }
        _cell.SceneObject.Destroy();
        _cursorController.Initialize(0, 0, numColumns - 1, numRows - 1, first, size);
        foreach (var (x, y) in _keyRoots)
            AddKey(cellControllers[y][x]);
        CheckMatches();
    }

    /// <summary>Lets a piece show the key of its kind.</summary>
    public void AddKey(MatchThreeCellController cell)
    {
        cell.MakeKey();
        keyControllers.Add(cell);
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowKeys() =>
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.KEYS_OPEN), $"{keysCollected} / {_keySlots.Count}");

    /// <summary>Marks all pieces that lie in a line of three, and opens keys.</summary>
    public void CheckMatches()
    {
        _checkNumber++;
        foreach (var cell in cellControllers.SelectMany(static row => row))
            cell.MatchPreCheck();
        for (int y = 0; y < numRows; y++)
        {
            for (int x = 0; x < numColumns; x++)
            {
                bool isMatched = CheckLine(x, y, 0, 1) | CheckLine(x, y, 1, 0);
                cellControllers[y][x].SetMatch(isMatched, _checkNumber);
            }
        }
        bool isNew = false;
        foreach (var cell in cellControllers.SelectMany(static row => row))
            isNew |= cell.GlimmerIfChanged();
        if (isNew && QuickGamesState == EQuickGamesState.PLAYING)
            _lineSound?.Play(SceneObject);
        CheckKeyState();
    }

    /// <summary>Checks whether a piece is the middle of a line, and marks both ends.</summary>
    private bool CheckLine(int x, int y, int stepX, int stepY)
    {
        var (before, after) = (CellAt(x - stepX, y - stepY), CellAt(x + stepX, y + stepY));
        if (!before.Exists() || !after.Exists())
            return false;
        int kind = cellControllers[y][x].Type;
        if (before.Type != kind || after.Type != kind)
            return false;
        before.SetMatch(true, _checkNumber);
        after.SetMatch(true, _checkNumber);
        return true;
    }

    private MatchThreeCellController? CellAt(int x, int y) =>
        x >= 0 && x < numColumns && y >= 0 && y < numRows ? cellControllers[y][x] : null;

    /// <summary>Keys open in a fixed order, the easiest one first. So one swap can open several.</summary>
    private void CheckKeyState()
    {
        bool isNext = true;
        for (int i = keyControllers.Count - 1; i >= 0; i--)
        {
            var key = keyControllers[i];
            // A piece that is dragged on may leave the line while the key still flies to its slot.
            bool isOpen = isNext && (key.IsMatched || key.IsUnlocked || key.KeyState == MatchThreeCellController.EKeyState.COLLECTING);
            key.UpdateKeyState(isNext, isOpen);
            isNext = isOpen;
        }
    }

    /// <summary>Sends an open key to the next slot.</summary>
    public void KeyOpened(MatchThreeCellController cellController)
    {
        _keySound?.Play(SceneObject);
        cellController.CollectKey(_keySlots[Math.Min(keysCollected, _keySlots.Count - 1)]);
        keysCollected++;
        ShowKeys();
        _takeButton.SetActive(true);
        // Players keep what they have found, also if they close the game.
        QuickGamesResults = EQuickGamesResults.WIN;
        if (keysCollected == keyControllers.Count && QuickGamesState == EQuickGamesState.PLAYING)
            QuickGameResults();
    }

    /// <summary>Ends the game with the keys that are open.</summary>
    [Callable]
    public void BtnClicked_Take()
    {
        if (QuickGamesState == EQuickGamesState.PLAYING)
            QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        _takeButton.SetActive(false);
        _cursorController.SceneObject.SetActive(false);
        // A bit for each open key.
        Finds = (1 << keysCollected) - 1;
        GameReward.ClearRewards();
        QuickGameRewardTier = keysCollected < keyControllers.Count ? EQuickGameRewardTier.BRONZE
            : _swaps <= GoldSwaps ? EQuickGameRewardTier.GOLD : _swaps <= SilverSwaps ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
