// What follows when a piece has landed on the board.
public partial class RunesGameBoard
{
    /// <summary>
    /// The first icon of an element leaves after FirstScoreDelay, each further one of that element
    /// ScoreDelay later.
    /// </summary>
    private const float FirstScoreDelay = 0.2f, ScoreDelay = 0.1f;

    public SceneObject? fxPrefabScoreMultiplier2;
    public SceneObject? fxPrefabScoreMultiplier4;

    private List<int> _thresholds = [];
    private RuneLevels _levels = new([]);

    /// <summary>Effects that still run: icons on their way to the elements, and cyclones that collect runes.</summary>
    private int _waitForTilesCount;

    /// <summary>
    /// Decides whether passing HighScore counts as a new best, see AddTotalScore.
    /// </summary>
    private bool _hasOldBest;

    public int Score { get; private set; }

    /// <summary>The best score so far. The server stores it.</summary>
    public long HighScore { get; private set; }

    /// <summary>The running game is better than all before it. A first game can't be.</summary>
    public bool IsNewBest { get; private set; }

    public int GetLevelThreshold(int inLevelIndex) => _levels.ThresholdOf(inLevelIndex);

    /// <summary>
    /// Returns a finished list, not a lazy query, because OnCycloneRunePlaced empties the tiles
    /// while it walks through them.
    /// </summary>
    public List<HexTile> FindConnectedTiles(HexTile inTile, bool inIncludeSelf) =>
        [.. runeGrid.FindConnected(inTile.pos, inIncludeSelf).Select(coord => runeGrid.GetTile(coord)!)];

    /// <param name="inCoords">The cells that the piece has taken.</param>
    /// <param name="inPiece">The piece.</param>
    /// <param name="inReply">The server's answer; null in the tutorial.</param>
    public void OnRunePiecePlaced(List<HexCoord> inCoords, RuneGroup inPiece, RunesPlaceTileMessage? inReply)
    {
        // Cells without a tile drop out here.
        var placed = inCoords.Select(coord => runeGrid.GetTile(coord)).OfType<HexTile>().ToList();
        var combo = new RuneCombo();
        foreach (var tile in placed)
        {
            // Only plain runes join the combo. Cyclones and power-ups act on the board at once, in
            // the order of the cells.
            if (tile.IsCyclone)
                OnCycloneRunePlaced(tile);
            else if (tile.IsPowerUp)
            {
                if (tile.runeType == RuneType.PowerUp_Bomb)
                    OnPowerUpBombPlaced(tile);
                // Using a power-up empties the meter. The forced update shows that at once and
                // ends a filling loop that still sounds.
                powerUpMeter = 0;
                UpdatePowerUpMeter(true);
            }
            else
            {
                combo.Add(runeGrid, tile.pos);
                PlayPlaced(placed.Count);
            }
        }
        runeGrid.UpdateBridges();
        var scored = combo.Scored.Select(coord => runeGrid.GetTile(coord)!).ToList();
        ShowScored(scored, combo.Multiplier);
        if (combo.Multiplier > 1)
            ShowCombo(combo.Multiplier, placed);
        // This step moves on without waiting for the icons, which is why GoOnAfterPlacement has no
        // case for it.
        if (TutorialOn && TutorialStep == TutorialSteps.ScorePiece)
            GoToTutorialStep(TutorialSteps.ScorePowerup, 0.5f);
        bool wasBomb = inPiece.IsBombPowerUp;
        // Started last, because the routine goes on as soon as _waitForTilesCount is 0. The
        // cyclones and icons of this placement must be counted by now.
        StartRoutine(FinishPlacement(scored, wasBomb));
    }

    private static void PlayPlaced(int count)
    {
        if (count == 1)
            RunesAudio.PlayRuneGroupSinglePlaced();
        else if (count == 2)
            RunesAudio.PlayRuneGroupDoublePlaced();
        else
            RunesAudio.PlayRuneGroupTriplePlaced();
    }

    private void ShowScored(List<HexTile> scored, int combo)
    {
        // Counts the icons of each element to stagger them: two Flora runes start at 0.2 and 0.3
        // s, a Flame rune beside them at 0.2 s.
        var counts = RuneTypes.Elements.ToDictionary(static element => element, static _ => 0);
        foreach (var tile in scored)
        {
            // A tile without a panel isn't counted either, or the wait for its icon would never
            // end.
            if (game.ui.GetGroupUIFromRuneType(tile.runeType) is not { } panel)
                continue;
            tile.DoTileScoredEffect(combo, panel.scoreAnimateTo, FirstScoreDelay + ScoreDelay * counts[tile.runeType]++, OnTileScored);
            // OnTileScored lowers the count by one and adds the tile's score once per call, so the
            // effect has to call it combo times. That is how the multiplier works: a score of 3
            // with a combo of 2 brings 3 + 3 points.
            _waitForTilesCount += combo;
        }
    }

    private void ShowCombo(int combo, List<HexTile> placed)
    {
        // The tutorial sets its meter itself in HandleCleanupStep.
        if (!TutorialOn)
            powerUpMeter = RuneRules.FillMeter(powerUpMeter, combo);
        // A combo above 1 needs placed runes, so the count isn't zero here.
        var middle = placed.Aggregate(Vector3.Zero, static (sum, tile) => sum + tile.Transform.Position) / placed.Count;
        SpawnFx(combo == 4 ? fxPrefabScoreMultiplier4 : fxPrefabScoreMultiplier2, middle);
        RunesAudio.PlayPointsComboMultiplier();
    }

    private IEnumerator FinishPlacement(List<HexTile> scored, bool wasBomb)
    {
        while (_waitForTilesCount > 0)
            yield return null;
        IsPlacing = false;
        game.ui.ResetScoreProgressIncrementText();
        foreach (var tile in scored)
            tile.DoRuneIconRestoreEffect();
        // After an ordinary piece the game-over gate is passed later, in ReplaceDroppedPiece, when
        // the new piece lies ready.
        if (TutorialOn)
            GoOnAfterPlacement();
        else if (wasBomb)
            // No new piece comes for a bomb, so a game that is over ends now.
            game.PassGameOverGate();
        else
            game.PassSpawnGate();
    }

    /// <summary>An icon has reached the panel of its element.</summary>
    public void OnTileScored(HexTile inTile)
    {
        int points = inTile.Score;
        // Add comes before LevelOf and AddLevelReached, since both work with the level that these
        // points may have raised.
        bool isFull = _levels.Add(inTile.runeType, points);
        int level = _levels.LevelOf(inTile.runeType);
        if (isFull)
            AddLevelReached(inTile.runeType);
        game.ui.SetRuneLevelProgress(inTile.runeType, _levels.ProgressOf(inTile.runeType), points, ShownThreshold(inTile.runeType, level), level);
        AddTotalScore(points);
        _waitForTilesCount--;
    }

    public void AddLevelReached(RuneType inElement)
    {
        game.OnRuneLevelUp(inElement, _levels.LevelOf(inElement));
        if (TutorialOn)
            return;
        queuedCycloneTiles.Enqueue(inElement.ToCyclone());
        // A cyclone is shown as waiting only if another is queued already. CreateRunePiece hides
        // it again when its piece arrives.
        if (queuedCycloneTiles.Count > 1)
            game.ui.SetQueuedCycloneVisible(inElement.ToCyclone(), true);
    }

    public void AddTotalScore(int inPoints)
    {
        // Adds as long and stops at the largest int: 2147483600 + 100 gives 2147483647 instead of
        // a negative score.
        Score = (int)Math.Min(int.MaxValue, (long)Score + inPoints);
        game.ui.SetScore(Score);
        // An equal score is no new best, and points from the tutorial don't count.
        if (TutorialOn || HighScore >= Score)
            return;
        IsNewBest = _hasOldBest;
        HighScore = Score;
        game.ui.SetHighScore(HighScore);
    }
}
