// The result of a run.
public partial class BuildersFollyUIManager
{
    private const float SecondsBeforeLeaving = 1;

    public SceneObject rewardScreen;
    public SceneObject rewardScreenTitle_PickReward;
    public SceneObject rewardScreenTitle_NoStars;
    public BuildersFollyUI_Stars rewardStars;

    /// <summary>The prizes for the first, the second and the third star.</summary>
    public BuildersFollyUI_Prize[] prizes = [];

    /// <summary>Can't be pressed before the level is passed.</summary>
    public Widget nextLevelButton;
    public SceneObject replayButton;

    /// <summary>What the player can do next. Hidden if the player has already chosen to leave.</summary>
    public SceneObject rewardScreenFinishedOptions;

    /// <summary>Where the player wants to go as soon as the server has counted the points.</summary>
    private Action? _afterwards;

    /// <summary>The level whose result is shown.</summary>
    private int _finishedLevel;

    /// <summary>Ends the level. What the last run has delivered counts before the player leaves.</summary>
    private void Leave(Action where)
    {
        exitGame.SetActive(false);
        if (game.levelPoints < BuildersFollyGame.PointsToPass || !game.HasResults)
        {
            where();
            return;
        }
        _afterwards = where;
        game.SendGameCommandRequestEndLevel();
    }

    /// <param name="points">-1 if the server hasn't answered.</param>
    private void OnLevelEnded(int points)
    {
        var leave = _afterwards;
        if (points >= 0 && (leave is null || points > 0))
        {
            ShowRewardScreen(Math.Min(points, game.levelPoints));
            return;
        }
        _afterwards = null;
        // Players who leave in the middle of a run know that it brings nothing.
        if (leave is not null)
            leave();
        else
            game.StopRun();
    }

    private void ShowRewardScreen(int points)
    {
        game.FastForward = false;
        _finishedLevel = game.SelectedIndex;
        gameHUD.SetActive(false);
        // The player may have opened the menu while the server counted. The result offers to leave, too.
        exitGame.SetActive(false);
        bool hasPassed = points >= BuildersFollyGame.PointsToPass;
        rewardScreenTitle_PickReward.SetActive(hasPassed);
        rewardScreenTitle_NoStars.SetActive(!hasPassed);
        rewardStars.Show(points);
        // What an earlier run has brought is no secret any more.
        int best = Math.Max(points, game.currentLevelData!.highScore);
        for (int i = 0; i < prizes.Length; i++)
            prizes[i].Show(game.rewards[i], isWon: best >= (i + 1) * BuildersFollyRules.PointsPerStar);
        nextLevelButton.Interactable = hasPassed && game.UnlockNextLevel();
        rewardScreen.SetActive(true);
        rewardStars.Pulse(this);
        if (game.HasJustUnlockedExpertMode)
            Tell(LocalizationChartData.GetString(LocalizationDefDefines.YARD_EXPERTOPEN));
        BuildersFollyAudio.PlayStingerChooseReward();
        rewardScreenFinishedOptions.SetActive(_afterwards is null);
        // Enter must lead on, too.
        if (!nextLevelButton.Interactable && _afterwards is null)
            Focus.Select(replayButton);
        if (_afterwards is { } leave)
            this.DoAfterWait(SecondsBeforeLeaving, leave);
        _afterwards = null;
    }

    /// <summary>Tells the player to try again. The next level, which didn't start, isn't passed over then.</summary>
    private void OnNotAnswered()
    {
        if (rewardScreen.ActiveSelf)
        {
            game.SelectedIndex = _finishedLevel;
            game.SetCurrentLevel();
        }
        Tell(LocalizationChartData.GetString(LocalizationDefDefines.YARD_NOANSWER));
    }

    [Callable]
    public void BtnClicked_RewardScreenNextLevel()
    {
        if (!game.IsWaitingForResponse && game.NextLevel())
            game.SendGameCommandStartLevel();
    }

    [Callable]
    public void BtnClicked_RewardScreenLevelSelect()
    {
        BuildersFollyAudio.PlayButtonReset();
        ShowLevelSelect(true);
    }

    /// <summary>Back to the plan, which still lies on the board.</summary>
    [Callable]
    public void BtnClicked_RewardScreenReplay()
    {
        BuildersFollyAudio.PlayRestartStinger();
        rewardScreen.SetActive(false);
        gameHUD.SetActive(true);
        game.StopRun();
    }
}
