/// <summary>Shows how a game has ended, or how far the player is in the running one.</summary>
public class Match3UI_ResultsScreen : BehaviourBase
{
    /// <summary>The template of the prizes, which stands in their list.</summary>
    public Match3UI_RewardItem rewardItem;

    /// <summary>A long game brings more kinds of prizes than fit side by side.</summary>
    public ScrollView rewardsView;
    public KxTextLabel scoreText;
    public KxTextLabel likesText;
    public KxTextLabel levelText;
    public Picture levelProgressFillbar;

    /// <summary>Headings and buttons for the end of a game, and for a look at the running one.</summary>
    public SceneObject gameResultsText;
    public SceneObject gameProgressText;
    public SceneObject gameResultsButtons;
    public SceneObject gameProgressButtons;
    public SceneObject purchaseRetryButton;

    /// <summary>Says what another try brings.</summary>
    public KxTextLabel retryText;
    [ChartDef("Localization")] public string anotherTry = "";

    private readonly List<Match3UI_RewardItem> _rewards = [];

    /// <summary>How many retries the player had when the shop opened; null if it has not.</summary>
    private int? _retriesBefore;

    private static Match3Game Game => Match3Game.instance!;

    private static ChartDefList? RetryPacks => Game.MinigameData?.retryPurchaseDefs;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<InventoryItemAddedEvent>(OnRetryPurchased);
    }

    public void Show(int inLevel, float inLevelProgress, int inScore, IReadOnlyDictionary<Match3Reward, int> inRewards, bool isGameProgress)
    {
        levelText.Text = $"{inLevel}";
        levelProgressFillbar.FillAmount = inLevelProgress;
        scoreText.Text = NumberText.Write(inScore);
        ClearRewards();
        int likes = 0;
        foreach (var (reward, count) in inRewards)
        {
            if (reward.IsLikes)
            {
                likes += count;
                continue;
            }
            var item = rewardItem.SceneObject.Copy(rewardItem.SceneObject.Parent, active: true).Get<Match3UI_RewardItem>()!;
            item.Setup(BaseDef.GetDef(reward.RewardId), count);
            _rewards.Add(item);
        }
        likesText.Text = NumberText.Write(likes);
        gameResultsText.SetActive(!isGameProgress);
        gameResultsButtons.SetActive(!isGameProgress);
        gameProgressText.SetActive(isGameProgress);
        gameProgressButtons.SetActive(isGameProgress);
        purchaseRetryButton.SetActive(Game.GetRetriesUsed() < (RetryPacks?.Defs.Count ?? 0));
        // Players who still have moves, but no birds to swap, go on with a shuffled board instead.
        bool needsMoves = Game.levelTracker.Tracking.Any(
            static tracked => tracked.objective.objectiveType == Match3LevelObjectiveType.Moves && tracked.IsComplete);
        retryText.Text = needsMoves ? LocalizationChartData.Format(LocalizationDefDefines.MATCH3_RETRYMOVES, $"{Match3Rules.MovesForRetry}")
            : LocalizationChartData.GetString(anotherTry);
        // The game can end while the player looks at its progress.
        if (SceneObject.ActiveSelf)
            return;
        Match3UI.SetScreenVisible(SceneObject, true);
        rewardsView.HorizontalPosition = 0;
        CoreMessageManager.SendMessage(WindowOpenedMessage.Create("", null));
    }

    public void Hide()
    {
        if (!SceneObject.ActiveSelf)
            return;
        SceneObject.SetActive(false);
        ClearRewards();
        _retriesBefore = null;
        CoreMessageManager.SendMessage(WindowClosedMessage.Create("", null));
    }

    private void ClearRewards()
    {
        foreach (var reward in _rewards)
            reward.SceneObject.Destroy();
        _rewards.Clear();
    }

    /// <summary>Closes a look at the running game. When the game is over, the player has to choose.</summary>
    public void OnBackButton()
    {
        if (gameProgressButtons.ActiveSelf)
            Hide();
    }

    [Callable]
    public void BtnClicked_Quit()
    {
        Hide();
        Game.ExitGame();
    }

    [Callable]
    public void BtnClicked_PlayAgain()
    {
        Hide();
        Game.ui.BtnClicked_StartGame();
    }

    [Callable]
    public void BtnClicked_PuzzleGallery() => Game.ui.BtnClicked_Puzzles();

    [Callable]
    public void BtnClicked_Continue() => Hide();

    [Callable]
    public void BtnClicked_PurchaseRetry()
    {
        int used = Game.GetRetriesUsed();
        if (RetryPacks is not { } packs || used >= packs.Defs.Count)
        {
            UI_Window_OkPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.MATCH3_RETRIESEXCEEDED),
                LocalizationChartData.GetString(LocalizationDefDefines.MATCH3_NOMORERETRIES));
            return;
        }
        _retriesBefore = used;
        // Not queued: the message that the player has too few star fragments would have to wait until this window is closed.
        UI_Window_AstralShopItemDetails.OpenWindow(packs.Defs[used], ShopDefDefines.MISCPURCHASES, false);
    }

    /// <summary>The player may get other things meanwhile. Only another try closes the results.</summary>
    private void OnRetryPurchased(InventoryItemAddedEvent added)
    {
        if (_retriesBefore is { } before && Game.GetRetriesUsed() > before)
            Hide();
    }
}
