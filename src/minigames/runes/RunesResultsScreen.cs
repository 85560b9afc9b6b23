/// <summary>Shows the score and the prizes of a game, at its end or in the middle.</summary>
public class RunesResultsScreen : BehaviourBase
{
    [Authored]
    public class RuneResultsGroup
    {
        public ScrollView scroll;
        public RunesRewardItemUI rewardItem;
        public SceneObject noRewards;
        [Runtime] public List<RunesRewardItemUI> itemList = [];
    }

    public KxTextLabel gameResultsLabel;
    public KxTextLabel gameProgressLabel;

    /// <summary>Shown if the player has never had more points.</summary>
    public SceneObject newBest;
    public KxTextLabel scoreText;
    public KxTextLabel likesText;
    public RuneResultsGroup allResults;
    public SceneObject navigationBackground;
    public SceneObject navigationButtonsContainer;

    /// <summary>The button that goes on with a running game.</summary>
    public SceneObject progressButtonsContainer;

    public void SetupForGameResults() => SetUp(isOver: true);
    public void SetupForGameProgress() => SetUp(isOver: false);

    private void SetUp(bool isOver)
    {
        gameResultsLabel.SceneObject.SetActive(isOver);
        navigationBackground.SetActive(isOver);
        navigationButtonsContainer.SetActive(isOver);
        gameProgressLabel.SceneObject.SetActive(!isOver);
        progressButtonsContainer.SetActive(!isOver);
        newBest.SetActive(false);
    }

    public void SetScoreText(int inScore) => scoreText.Text = NumberText.Write(inScore);
    public void SetLikesText(int inLikes) => likesText.Text = NumberText.Write(inLikes);

    /// <summary>Lists the prizes. Likes have a label of their own.</summary>
    public void SetRewards(List<RunesReward> inRewards)
    {
        ClearResults();
        allResults.noRewards.SetActive(inRewards.Count == 0);
        foreach (var reward in inRewards.Where(static reward => !reward.IsLikes))
        {
            var item = allResults.rewardItem.SceneObject.Copy(allResults.scroll.Content!.SceneObject, active: true).Get<RunesRewardItemUI>()!;
            allResults.itemList.Add(item);
            item.SetRewardCount(reward.Count);
            item.SetIcon(reward.RewardId);
            if (BaseDef.GetDef(reward.RewardId, false)?.GetComponent<LocalizedNameDefComponent>() is { } name)
                item.SetRewardName(name.LocalizedName);
        }
        allResults.rewardItem.SceneObject.SetActive(false);
    }

    /// <summary>Players without a prize read how they get one, or that there are no more on this day.</summary>
    public void ShowWhetherBarsBringPrizes(bool bring) => allResults.noRewards.GetInChildren<KxTextLabel>(inactive: true)!.Text =
        LocalizationChartData.GetString(bring ? LocalizationDefDefines.RUNES_NOPRIZES : LocalizationDefDefines.RUNES_NOMOREPRIZES);

    public void ClearResults()
    {
        foreach (var item in allResults.itemList)
            item.OrNull()?.SceneObject.Destroy();
        allResults.itemList.Clear();
    }
}
