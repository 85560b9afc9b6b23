namespace World_Challenge.Casual_Game.Terra_Farming;

/// <summary>
/// A game of placing pieces on a hexagonal board, until none of the three that wait fits any more. <see cref="TerraFarmingRules"/> counts, this
/// class deals the pieces and shows what happens.
/// </summary>
public partial class TerraFarming : CasualGame
{
    private const int Slots = 3;

    /// <summary>The shapes of the pieces with one, two and three blocks, as numbers of their type. The last one is left out.</summary>
    private static readonly (int First, int End)[] _sizes = [(2, 3), (3, 6), (6, 17)];

    /// <summary>The game's panel. It fades in when the game appears.</summary>
    public AlphaGroup uiCanvasGroup;
    public Sprite collectorImage;

    // One entry for each element.
    public List<Sprite> elementImages = [];
    public List<Color> elementColors = [];

    /// <summary>How long a piece slides, in seconds.</summary>
    public float blockGroupInSpeed = 0.5f;

    /// <summary>Where the pieces come from, and where they wait.</summary>
    public List<Transform> blockGroupStarts = [], blockGroupEnds = [];

    /// <summary>How full a meter gets before it brings its first collector, its second and so on.</summary>
    public List<int> scoreThreshholds = [];

    /// <summary>The total scores that bring a prize in bronze, silver and gold.</summary>
    public List<int> prizeScores = [];
    public float colorToggleSpeed = 0.25f;

    private readonly TerrafarmingBlockGroup?[] _draggableBlockGroups = new TerrafarmingBlockGroup?[Slots];
    private TerraFarmingRules _rules = null!;

    public TerrafarmingGrid grid { get; private set; } = null!;

    /// <summary>The pieces that wait.</summary>
    public IReadOnlyList<TerrafarmingBlockGroup?> Waiting => _draggableBlockGroups;

    public TerraFarmingRules Rules => _rules;

    public override int PrizeTier => prizeScores.Count(score => _rules.TotalScore >= score);

    protected override void MStart()
    {
        base.MStart();
        grid = table.tableCenter.Get<TerrafarmingGrid>()!;
        _rules = new TerraFarmingRules(scoreThreshholds);
        grid.Show(_rules);
        ResetUI();
        Tweens.Run(0, 1, blockGroupInSpeed, alpha => uiCanvasGroup.Alpha = alpha, uiCanvasGroup).Eased(Ease.Linear);
    }

    public override void Intro()
    {
        base.Intro();
        StartRoutine(Begin());
    }

    /// <summary>Waits until the game has set itself up, and then begins.</summary>
    private IEnumerator Begin()
    {
        while (!managedStarted)
            yield return null;
        gamesResults = EGamesResults.NONE;
        for (int slot = Slots - 1; slot >= 0; slot--)
            SpawnBlockGroup(slot, true, -1);
        gamesState = EGamesState.PLAYING;
    }

    private void SpawnBlockGroup(int inSpawnIndex, bool inInitial, int inCollectorColor)
    {
        var (first, end) = _sizes[inCollectorColor >= 0 ? 0 : Rng.Range(0, _sizes.Length)];
        var group = new SceneObject("Piece", blockGroupStarts[inSpawnIndex].SceneObject).Add<TerrafarmingBlockGroup>(it =>
        {
            (it.game, it.spawnIndex) = (this, inSpawnIndex);
            it.blockGroupType = (TerrafarmingBlockGroup.EBlockGroupType)Rng.Range(first, end);
        });
        group.CreateBlockGroup();
        group.Colorize(inCollectorColor);
        _draggableBlockGroups[inSpawnIndex] = group;
        StartRoutine(MoveBlockGroupToSelectionPoint(group, !inInitial));
    }

    /// <summary>Deals a collector, if the player has earned one, or else a common piece.</summary>
    private void SpawnNext(int inSpawnIndex)
    {
        int element = _rules.TakeCollector();
        if (element >= 0)
            ShowEarned(element, false);
        SpawnBlockGroup(inSpawnIndex, false, element);
    }

    private IEnumerator MoveBlockGroupToSelectionPoint(TerrafarmingBlockGroup group, bool inDoGameOverCheck)
    {
        group.canClick = false;
        group.SceneObject.SetParent(blockGroupEnds[group.spawnIndex].SceneObject);
        yield return group.Transform.TweenLocalPosition(Vector3.Zero, blockGroupInSpeed).Eased(Ease.Linear);
        if (!group.Exists() || gamesState != EGamesState.PLAYING)
            yield break;
        group.canClick = true;
        if (!inDoGameOverCheck || !IsGameOverCheck())
            yield break;
        overSound.OrNull()?.Play();
        GameResults();
    }

    /// <summary>True if no piece that waits fits anywhere.</summary>
    public bool IsGameOverCheck() =>
        _sliding == 0 && Array.TrueForAll(_draggableBlockGroups, group => !group.Exists() || !_rules.Fits(group.blockGroupType));

    /// <summary>The player doesn't want to go on. What they have scored counts.</summary>
    [Callable]
    public void GiveUp()
    {
        if (gamesState != EGamesState.PLAYING)
            return;
        gamesState = EGamesState.RESULTS;
        StartRoutine(Leave());
    }

    private IEnumerator Leave()
    {
        // The last piece may still be on its way to its cells. It counts, and leaves the board with the others.
        while (_sliding > 0)
            yield return null;
        CleanUp();
        GameOver();
    }

    protected override IEnumerator ShowResults()
    {
        yield return Wait.Seconds(timeForResults);
        CleanUp();
        GameOver();
    }

    /// <summary>The plants leave the board, and the pieces that are left slide back to where they came from.</summary>
    private void CleanUp()
    {
        _selectedBlockGroup.OrNull()?.CanDrop(false);
        _selectedBlockGroup = null;
        foreach (var group in _draggableBlockGroups)
        {
            if (!group.Exists())
                continue;
            Tweens.Kill(group.Transform);
            group.canClick = false;
            // The game may be gone before the piece has arrived.
            group.SceneObject.SetParent(grid.SceneObject);
            group.Transform.TweenScale(0, blockGroupInSpeed).Eased(Ease.InQuad);
            group.Transform.TweenPosition(blockGroupStarts[group.spawnIndex].Position, blockGroupInSpeed).Eased(Ease.Linear)
                .OnComplete(() => group.SceneObject.Destroy());
        }
        grid.Clear();
    }

    public override void ResultsDone()
    {
        base.ResultsDone();
        _rules = new TerraFarmingRules(scoreThreshholds);
        grid.Show(_rules);
        ResetUI();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The board stays at the table.
        if (grid.OrNull()?.SceneObject.Active == true)
            grid.Clear();
    }
}
