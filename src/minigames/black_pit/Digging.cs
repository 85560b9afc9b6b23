/// <summary>Finds lie below patches of sand, and so does a geyser, which blows away everything. Players dig as long as they dare.</summary>
public class Digging : QuickGamesBase
{
    // The bits of the finds, in the order of the prizes in the game's definition.
    private const int UncommonFind = 1, RareFind = 2;

    private const int EmbersForSilver = 3, EmbersForGold = 6;

    /// <summary>The cell that is copied for each place. It stands in the board.</summary>
    [Authored] private DiggingCellController _cell;

    /// <summary>Ends the game with what the player has found. Hidden until there is something.</summary>
    [Authored] private SceneObject _takeButton;

    public Sprite defaultContentsPartial = null!, defaultContents = null!;
    public Sprite tripleEmberContentsPartial = null!, tripleEmberContents = null!;
    public Sprite uncommonContentsPartial = null!, uncommonContents = null!, uncommonContentsOpen = null!;
    public Sprite rareContentsPartial = null!, rareContents = null!, rareContentsOpen = null!;
    public Sprite bombContentsPartial = null!, bombContents = null!;
    public Sprite emptyContentsPartial = null!, emptyContents = null!;

    public int numRows = 4, numColumns = 4;
    public int numRares = 1, numUncommons = 1, numBombs = 1, numTripleEmbers = 2, numEmbers = 3;

    /// <summary>How likely a cell is covered more deeply. There are at most <see cref="maxDifficults"/> such cells.</summary>
    public float difficultyChance = 0.25f;
    public int maxDifficults = 3;

    [Authored] private TamselAudioInfo? _digSound, _findSound, _geyserSound;

    private readonly List<DiggingCellController> _cells = [];
    private int _left;

    public int collectedEmbers { get; private set; }
    public int collectedUncommons { get; private set; }
    public int collectedRares { get; private set; }

    protected override void MStart()
    {
        base.MStart();
        Initialize();
        ShowHaul();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        Focus.Select(_cells[0].ButtonObject);
        yield return base.ShowIntro();
    }

    private void Initialize()
    {
        var board = (Rect)_cell.SceneObject.Parent!.Transform;
        var (space, size) = (board.Area.Size, ((Rect)_cell.Transform).Area.Size);
        var corner = new Vector2(space.X - numColumns * size.X, numRows * size.Y - space.Y) / 2;
        int difficults = 0;
        for (int i = 0; i < numRows * numColumns; i++)
        {
            var cell = _cell.SceneObject.Copy(board.SceneObject, active: true).Get<DiggingCellController>()!;
            cell.SceneObject.Name = $"Cell{i}";
            ((Rect)cell.Transform).AnchoredPosition = corner + new Vector2(i % numColumns, -(i / numColumns)) * size;
            cell.SetGameController(this);
            if (Rng.Value < difficultyChance && difficults < maxDifficults)
            {
                cell.MakeDifficult();
                difficults++;
            }
            _cells.Add(cell);
        }
        _cell.SceneObject.Destroy();
        HideFinds();
    }

    /// <summary>Gives random cells their contents. What has no room is left out.</summary>
    private void HideFinds()
    {
        List<DiggingCellController> cells = [.. _cells];
        cells.Shuffle();
        int next = 0;
        Fill(numRares, cell =>
        {
            cell.SetContents(rareContentsPartial, rareContents, isRare: true, isUncommon: false, 0);
            cell.MakeOpenable(rareContentsOpen);
        });
        Fill(numUncommons, cell =>
        {
            cell.SetContents(uncommonContentsPartial, uncommonContents, isRare: false, isUncommon: true, 0);
            cell.MakeOpenable(uncommonContentsOpen);
        });
        Fill(numBombs, cell =>
        {
            cell.SetContents(bombContentsPartial, bombContents, isRare: false, isUncommon: false, 0);
            cell.IsBomb = true;
        });
        Fill(numTripleEmbers, cell =>
        {
            cell.SetContents(tripleEmberContentsPartial, tripleEmberContents, isRare: false, isUncommon: false, 3);
            cell.MakeOpenable(null);
        });
        Fill(numEmbers, cell =>
        {
            cell.SetContents(defaultContentsPartial, defaultContents, isRare: false, isUncommon: false, 1);
            cell.MakeOpenable(null);
        });
        _left = cells.Count(static cell => cell.IsOpenable);
        Fill(cells.Count, cell => cell.SetContents(emptyContentsPartial, emptyContents, isRare: false, isUncommon: false, 0));

        void Fill(int count, Action<DiggingCellController> setUp)
        {
            for (; count > 0 && next < cells.Count; count--)
                setUp(cells[next++]);
        }
    }

    private void ShowHaul() =>
        _quickGamesHUD!.SetScore(LocalizationChartData.GetString(LocalizationDefDefines.GAMES_EMBERS), $"{collectedEmbers}");

    /// <summary>The player has dug once more.</summary>
    internal void Dug() => _digSound?.Play(SceneObject);

    /// <summary>Counts the contents of a cell. After a loss nothing counts any more.</summary>
    public void Collect(DiggingCellController cell)
    {
        if (QuickGamesResults == EQuickGamesResults.LOSE)
            return;
        if (cell.IsBomb)
        {
            collectedEmbers = collectedUncommons = collectedRares = 0;
            _geyserSound?.Play(SceneObject);
            QuickGamesResults = EQuickGamesResults.LOSE;
            ShowHaul();
            QuickGameResults();
            return;
        }
        QuickGamesResults = EQuickGamesResults.WIN;
        collectedEmbers += cell.EmberValue;
        if (cell.IsRare)
            collectedRares++;
        else if (cell.IsUncommon)
            collectedUncommons++;
        ShowHaul();
        if (!cell.IsOpenable)
            return;
        _findSound?.Play(SceneObject);
        _takeButton.SetActive(true);
        if (--_left == 0)
            QuickGameResults();
    }

    /// <summary>Ends the game. The player keeps everything.</summary>
    [Callable]
    public void BtnClicked_Take()
    {
        if (QuickGamesState == EQuickGamesState.PLAYING)
            QuickGameResults();
    }

    /// <summary>Players who leave before the end keep the embers, but not the finds.</summary>
    public override void Close()
    {
        if (QuickGamesState != EQuickGamesState.RESULTS)
            QuickGamesResults = EQuickGamesResults.LOSE;
        base.Close();
    }

    protected override IEnumerator ShowResults()
    {
        // What the player has taken just before the end still counts.
        while (QuickGamesResults == EQuickGamesResults.WIN && _cells.Exists(static cell => cell.IsBeingTaken))
            yield return null;
        _takeButton.SetActive(false);
        if (QuickGamesResults == EQuickGamesResults.WIN)
            Finds = (collectedUncommons > 0 ? UncommonFind : 0) | (collectedRares > 0 ? RareFind : 0);
        GameReward.embers = collectedEmbers;
        GameReward.ClearRewards();
        QuickGameRewardTier = collectedEmbers >= EmbersForGold ? EQuickGameRewardTier.GOLD
            : collectedEmbers >= EmbersForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
