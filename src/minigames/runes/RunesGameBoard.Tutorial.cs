// The tutorial: a few pieces to turn and to place, all without the server.
public partial class RunesGameBoard
{
    /// <summary>
    /// The steps run in the order of their numbers, from RotatePiece to EndTutorial, and then to
    /// None. A turn, a finished placement or a click moves on through GoToTutorialStep. The lists
    /// of objects and panels follow this order, so a step added in between needs its entries there
    /// too.
    /// </summary>
    public enum TutorialSteps
    {
        RotatePiece = 0, DragPiece = 1, ScorePiece = 2, ScorePowerup = 3, ScoreMetersReward = 4, CycloneTile = 5, PowerupTile = 6, EndTutorial = 7,
        None = -1,
    }

    private const int FloraThreshold = 4, OtherThreshold = 10, MeterAfterCombo = 15;
    private const float SecondsBetweenSteps = 1.5f;

    public SceneObject? tutorialContainer;

    /// <summary>What points to something on the board, for each step in the order of <see cref="TutorialSteps"/>.</summary>
    public List<SceneObject?> tutorialObjects = [];

    /// <summary>What explains each step.</summary>
    public List<SceneObject?> tutorialUISteps = [];

    /// <summary>
    /// True while a step of the tutorial holds the clock. ResumeTime touches the time scale only
    /// then, so it doesn't undo a stop that came from elsewhere.
    /// </summary>
    private bool _hasStoppedTime;

    /// <summary>
    /// While this is on, turns and placements are handled on the board and no command goes to the
    /// server.
    /// </summary>
    public bool TutorialOn { get; set; }

    /// <summary>The running step.</summary>
    public TutorialSteps TutorialStep { get; set; } = TutorialSteps.None;

    /// <summary>The step that is being prepared.</summary>
    public TutorialSteps NextTutorialStep { get; set; } = TutorialSteps.None;

    /// <summary>
    /// Cleans up the running step at once and sets up the next one now or after the delay. During
    /// the delay TutorialStep is still the old step and NextTutorialStep the new one; HasContinued
    /// and RotateForTutorial compare them to ignore further input.
    /// </summary>
    public void GoToTutorialStep(TutorialSteps inStep, float inDelay)
    {
        tutorialContainer.OrNull()?.SetActive(true);
        // Comes before the wait because it also starts the clock again. A wait that depends on a
        // stopped clock wouldn't end.
        HandleCleanupStep(TutorialStep);
        NextTutorialStep = inStep;
        if (inDelay > 0)
            this.DoAfterWait(inDelay, () => HandleSetupStep(inStep));
        else
            HandleSetupStep(inStep);
    }

    private void HandleSetupStep(TutorialSteps step)
    {
        // The player may have left, or begun another game.
        if (!this.Exists() || !TutorialOn || step != NextTutorialStep)
            return;
        TutorialStep = step;
        // Stays 0 for steps without a case below, such as DragPiece and EndTutorial. Their
        // explanation appears at once.
        float delay = 0;
        switch (step)
        {
            case TutorialSteps.RotatePiece:
                SpawnTutorialPieceForStep(step);
                delay = 0.75f;
                break;
            case TutorialSteps.ScorePiece or TutorialSteps.CycloneTile:
                SpawnTutorialPieceForStep(step);
                delay = 0.5f;
                break;
            // The game stands still while the player reads. The delay stays 0, so nothing has to
            // wait on the stopped clock. HandleCleanupStep lets the time run again.
            case TutorialSteps.ScorePowerup or TutorialSteps.ScoreMetersReward:
                (Clock.TimeScale, _hasStoppedTime) = (0, true);
                break;
            case TutorialSteps.PowerupTile:
                powerUpMeter = RuneRules.FullMeter;
                // Gives the meter time to fill before the bomb appears: from 15 to 100 at the
                // tutorial's speed of 1 takes about 0.85 s.
                delay = 1;
                this.DoAfterWait(delay, () =>
                {
                    // Checked again after the wait, or a bomb could appear in a tutorial that has
                    // ended or gone on.
                    if (this.Exists() && TutorialOn && TutorialStep == step)
                        SpawnTutorialPieceForStep(step);
                });
                break;
        }
        if (delay <= 0)
        {
            SetTutorialStepActive(step, true);
            return;
        }
        this.DoAfterWait(delay, () =>
        {
            // The player may be quicker than the delay. If the piece is turned within 0.75 s,
            // TutorialStep is still RotatePiece but NextTutorialStep is DragPiece. An explanation
            // shown now would come after its cleanup and stay on the screen.
            if (this.Exists() && TutorialOn && TutorialStep == step && NextTutorialStep == step)
                SetTutorialStepActive(step, true);
        });
    }

    private void HandleCleanupStep(TutorialSteps step)
    {
        SetTutorialStepActive(step, false);
        ResumeTime();
        // Stands in for the combo's gain, which ShowCombo skips in the tutorial. UpdateBoard still
        // runs for the 0.5 s before ScorePowerup begins, enough for the 0.15 s that an empty meter
        // needs to rise to 15.
        if (step == TutorialSteps.ScorePiece)
            powerUpMeter = MeterAfterCombo;
        if (step != TutorialSteps.ScoreMetersReward)
            return;
        // Hands out the reward that the step has explained. In the tutorial this tells the game
        // about the level but queues no cyclone; the cyclone comes from CreateTutorialPiece.
        AddLevelReached(RuneType.Flora);
        game.ui.SetRuneLevelProgress(RuneType.Flora, 0, -1, OtherThreshold, 1);
    }

    /// <summary>Ends the tutorial where it is, because the player leaves. The time must go on, or nothing else would.</summary>
    public void LeaveTutorial()
    {
        // Also stops steps that still wait for their delay, because they check TutorialOn before
        // they do anything.
        TutorialOn = false;
        ResumeTime();
    }

    private void ResumeTime()
    {
        if (_hasStoppedTime)
            Clock.TimeScale = 1;
        _hasStoppedTime = false;
    }

    private void SetTutorialStepActive(TutorialSteps step, bool active)
    {
        // Lists that are too short and empty entries are allowed: the step then simply has nothing
        // to show there.
        int index = EnumListAttribute.EnumValueToIndex(step);
        tutorialObjects.ElementAtOrDefault(index).OrNull()?.SetActive(active);
        if (tutorialUISteps.ElementAtOrDefault(index).OrNull() is not { } panel)
            return;
        if (active)
            RunesAudio.PlayUIForcedTutorialPopup();
        panel.SetActive(active);
    }

    private void SpawnTutorialPieceForStep(TutorialSteps step)
    {
        // The bomb lies in its own spawn, the other pieces in tutorialSpawn. If a step creates no
        // piece, what lies there stays.
        if (step == TutorialSteps.PowerupTile)
            OnPowerUpMeterFull();
        else if (CreateTutorialPiece(step).OrNull() is { } piece)
        {
            tutorialSpawn.Clear();
            tutorialSpawn.SpawnInRunePiece(piece);
        }
    }

    /// <summary>
    /// DragPiece has no piece of its own, because the player drags the one that was turned in
    /// RotatePiece.
    /// </summary>
    private RuneGroup? CreateTutorialPiece(TutorialSteps step) => step switch
    {
        TutorialSteps.RotatePiece => CreateRunePiece(RuneGroupType.Double_SlantDown, [RuneType.Flame, RuneType.Flora]),
        TutorialSteps.ScorePiece => CreateRunePiece(RuneGroupType.Double_SlantDown, [RuneType.Flora, RuneType.Flame]),
        TutorialSteps.CycloneTile => CreateRunePiece(RuneGroupType.Single, [RuneType.Cyclone_Flora]),
        _ => null,
    };

    /// <summary>The cells where a step asks for the piece. Null for steps without a drop.</summary>
    private static List<HexCoord>? GetDropCoordsForTutorialStep(TutorialSteps step) => step switch
    {
        TutorialSteps.DragPiece => [new(0, -1), new(-1, 0)],
        TutorialSteps.ScorePiece => [new(0, 0), new(1, -1)],
        TutorialSteps.CycloneTile => [new(-1, 1)],
        TutorialSteps.PowerupTile => [new(0, 0)],
        _ => null,
    };

    /// <summary>
    /// Hides the objects of all steps, whichever is running, and frees the clock in case a reading
    /// step had stopped it.
    /// </summary>
    public void ClearTutorialObjects()
    {
        ResumeTime();
        foreach (var shown in tutorialObjects.Concat(tutorialUISteps))
            shown.OrNull()?.SetActive(false);
        tutorialContainer.OrNull()?.SetActive(false);
    }

    private void UpdateTutorial()
    {
        // RotatePiece needs nothing here, since OnRuneGroupPressed handles it. Dragging and the
        // meter advance only in the steps that call UpdateBoard.
        switch (TutorialStep)
        {
            case TutorialSteps.DragPiece or TutorialSteps.ScorePiece or TutorialSteps.CycloneTile or TutorialSteps.PowerupTile:
                UpdateBoard();
                break;
            case TutorialSteps.ScorePowerup when HasContinued():
                GoToTutorialStep(TutorialSteps.ScoreMetersReward, SecondsBetweenSteps);
                break;
            case TutorialSteps.ScoreMetersReward when HasContinued():
                GoToTutorialStep(TutorialSteps.CycloneTile, SecondsBetweenSteps);
                break;
            case TutorialSteps.EndTutorial when HasContinued():
                // Has to come before PlayGame: HandleSetupStep accepts the change to None only
                // while TutorialOn is still set.
                GoToTutorialStep(TutorialSteps.None, 0);
                game.HasShownTutorial = true;
                game.PlayGame(false);
                break;
        }
    }

    /// <summary>The player has read the running step, and clicks to go on.</summary>
    private bool HasContinued()
    {
        // The first check drops clicks while the next step is pending. Without it, a second click
        // within the 1.5 s would clean up the same step again and hand out its reward twice.
        if (NextTutorialStep != TutorialStep || game.ui.AnyPopupOpen || !RunesGame.WasTextRead || IsOnButton())
            return false;
        RunesAudio.PlayUIForcedTutorialContinue();
        return true;
    }

    /// <summary>True if the player clicks a button of the game, such as the one for the rules. That doesn't end the running step.</summary>
    private bool IsOnButton() => RunesGame.GetMouseButtonDown(0) && TamselInputManager.instance.OrNull() is { } input
        && input.GetCurrentClickCandidates().Exists(found => found.IsBelowOrSame(game.ui.SceneObject));

    private void RotateForTutorial(RuneGroup piece)
    {
        // Further presses in the half second before DragPiece do nothing, so the piece is turned
        // just once.
        if (NextTutorialStep != TutorialSteps.RotatePiece)
            return;
        piece.RotateTiles();
        GoToTutorialStep(TutorialSteps.DragPiece, 0.5f);
    }

    /// <summary>All that a piece has scored has been shown.</summary>
    private void GoOnAfterPlacement()
    {
        if (TutorialStep == TutorialSteps.DragPiece)
            GoToTutorialStep(TutorialSteps.ScorePiece, 0);
        else if (TutorialStep == TutorialSteps.CycloneTile)
            GoToTutorialStep(TutorialSteps.PowerupTile, 0);
        else if (TutorialStep == TutorialSteps.PowerupTile)
            GoToTutorialStep(TutorialSteps.EndTutorial, 1);
    }

    /// <summary>
    /// Changes only the number on the panel. In the tutorial a Flora rune shows 4 and the others 10
    /// at any level, while _levels goes on counting by its own thresholds.
    /// </summary>
    private int ShownThreshold(RuneType element, int level) =>
        !TutorialOn ? GetLevelThreshold(level) : element == RuneType.Flora ? FloraThreshold : OtherThreshold;
}
