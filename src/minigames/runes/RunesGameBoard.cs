/// <summary>
/// The board of the rune table. The player turns pieces by a tap and drags them onto the board; connected runes of one kind score. The
/// server chooses the pieces and allows each placement. What follows from it is the same here and there, see <see cref="RuneRules"/>.
/// </summary>
public partial class RunesGameBoard : BehaviourBase
{
    /// <summary>Narrower screens have another place for the pieces.</summary>
    private const float NarrowAspect = 1.5f;

    public RunesGame game;
    public HexTile runeTilePrefab;
    public RuneGroup runeGroupPrefab;
    public HexGrid runeGrid;

    /// <summary>Sees the board. Its rays find where the pointer is.</summary>
    public Camera boardCamera;

    public List<RuneSpawnPoint> spawns = [];
    public RuneSpawnPoint tutorialSpawn;
    public RuneSpawnPoint powerUpSpawn;
    public Transform? rightSideSpawnContainer;
    public Transform? rightSideSpawnLocation4x3;

    private Vector3 _usualOffers;
    private bool _isNarrow;

    protected override void OnCreate()
    {
        base.OnCreate();
        runeGrid.CreateGrid(runeTilePrefab);
        _usualOffers = rightSideSpawnContainer.OrNull()?.Position ?? default;
        PlaceOffers();
    }

    /// <summary>Keeps the pieces on offer in the picture when the player changes the shape of the window.</summary>
    private void PlaceOffers()
    {
        bool isNarrow = boardCamera.Aspect < NarrowAspect;
        if (isNarrow == _isNarrow || !rightSideSpawnContainer.Exists() || !rightSideSpawnLocation4x3.Exists())
            return;
        _isNarrow = isNarrow;
        rightSideSpawnContainer.Position = isNarrow ? rightSideSpawnLocation4x3.Position : _usualOffers;
        if (AllSpawns.Any(static spawn => spawn.RunePiece.Exists()))
            ReturnRunePiecesToSpawnPoints(null);
    }

    protected override void OnDestroy()
    {
        // The tutorial stops the time at some steps.
        ResumeTime();
        base.OnDestroy();
    }

    protected override void OnUpdate()
    {
        PlaceOffers();
        if (TutorialOn)
            UpdateTutorial();
        else
            UpdateBoard();
    }

    public void SetGameData(RunesDataDefComponent inGameData)
    {
        _thresholds = [.. inGameData.levelRewards.Select(static level => level.levelThreshold)];
        _levels = new RuneLevels(_thresholds);
        HighScore = game.highScoreUserVar.Value;
        game.ui.SetHighScore(HighScore);
    }

    /// <summary>Clears everything for a new game.</summary>
    public void ResetBoard()
    {
        StopAllRoutines();
        _gameOver?.Kill();
        ClearScores();
        ClearBoard();
        ClearTutorialObjects();
        queuedCycloneTiles.Clear();
        game.ui.SetScore(0);
        DeactivatePowerUpFx(false);
        foreach (var element in RuneTypes.Elements)
            game.ui.SetRuneLevelProgress(element, 0, -1, ShownThreshold(element, 0), 0);
        _waitForTilesCount = 0;
        IsPlacing = false;
    }

    public void ClearScores()
    {
        (Score, IsNewBest, _hasOldBest) = (0, false, HighScore > 0);
        _levels = new RuneLevels(_thresholds);
    }

    public void ClearBoard()
    {
        (_holdingPiece, _dragging) = (null, false);
        foreach (var spawn in AllSpawns)
            spawn.Clear();
        foreach (var copy in _tempCycloneTiles)
            copy.OrNull()?.SceneObject.Destroy();
        _tempCycloneTiles.Clear();
        powerUpMeter = 0;
        UpdatePowerUpMeter(true);
        ClearDropFeedback();
        foreach (var tile in runeGrid.Tiles)
        {
            tile.StopEffects();
            tile.SetTileType(RuneType.None);
        }
        runeGrid.UpdateBridges();
    }

    private IEnumerable<RuneSpawnPoint> AllSpawns => [.. spawns, tutorialSpawn, powerUpSpawn];

    /// <summary>Starts an effect. Its template decides how it is turned and when it ends.</summary>
    public static void SpawnFx(SceneObject? template, Vector3 position)
    {
        if (template.Exists())
            template.Copy(position, template.Transform.Rotation, template.Parent, active: true);
    }
}
