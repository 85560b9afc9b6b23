/// <summary>What the player can do for the season, and the reward that comes next. It stands on a stage beside the list.</summary>
public class UI_Window_SeasonPassChallenges : SeasonPassWindow
{
    private const int CompletedTab = 1;

    [Authored] private KxTextLabel _nameText;
    [Authored] private KxTextLabel _rewardText;
    [Authored] private SceneObject _countGroup;
    [Authored] private KxTextLabel _countText;

    /// <summary>Marks a reward that the player gets only with the season's pass.</summary>
    [Authored] private SceneObject _lockGroup;
    [Authored] private KxTextLabel _tierProgressText;
    [Authored] private KxImage _tierProgressImage;
    [Authored] private SceneObject _tierProgressGroup;
    [Authored] private SceneObject _passCompletedGroup;
    [Authored] private SceneObject _passExpiredGroup;
    [Authored] private TamselButton _seasonPassButton;
    [Authored] private UI_TabGroup _tabGroup;
    [Authored] private UI_LazyItemList_SeasonPassChallenges _challengeList;
    [Authored] private KxTextLabel _categoryText;

    /// <summary>Stands in the place of the challenges if there are none.</summary>
    [Authored] private KxTextLabel _nothingText;
    [Authored] private UI_StageSubjectPositioner _stagePositioner;

    private ItemStage? _stage;

    public static void OpenWindow() => OpenOnceLoaded().FireAndForget();

    /// <summary>
    /// Loads the season first if it didn't come after the login. Otherwise the window would say that there is none. On a new day the season is
    /// loaded again, because there may be new challenges.
    /// </summary>
    private static async Task OpenOnceLoaded()
    {
        if (SeasonPassManager.instance.OrNull() is not { NeedsLoading: true } seasons || UI_LoadingBlocker.instance.OrNull() is not { } blocker
            || await blocker.BlockInputFor(seasons.LoadSeasonPass))
            CoreWindowManager.OpenWindow<UI_Window_SeasonPassChallenges>();
        else
            UI_Window_OkErrorPopup.QueueWindow(inMessage: LocalizationChartData.GetString(LocalizationDefDefines.UI_CANNOTBEOPENED));
    }

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_SeasonPassChallenges>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SeasonPassChallenges>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<SeasonPassProgressMessage>(_ =>
        {
            Refresh();
            ShowReward();
        });
        this.Listen<SeasonPassPurchasedMessage>(_ => Refresh());
    }

    public override void OnOpen()
    {
        // The window waits for its stage as soon as it begins to open.
        _stage = ItemStage.Load(this, _stagePositioner, ShowReward);
        base.OnOpen();
        Refresh();
        _tabGroup.Setup(0, OnTabSelected);
        SeasonPassManager.instance.OrFail().SeasonPassWindowVisitRecord.RecordVisit();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _stage?.Leave();
        _stage = null;
    }

    private void Refresh()
    {
        var season = Season;
        var tier = season?.CurrentTier;
        _nameText.Text = season?.LocalizedName ?? LocalizationChartData.GetString(LocalizationDefDefines.SEASON_COMINGSOON);
        _seasonPassButton.Interactable = season is not null;
        _tierProgressGroup.SetActive(tier is not null);
        _passCompletedGroup.SetActive(season is not null && tier is null);
        _passExpiredGroup.SetActive(season is null);
        if (tier is null)
            return;
        bool hasCount = tier.Reward?.count > 1;
        _rewardText.Text = NameOf(BaseDef.GetDef(tier.Reward?.itemDefID)) + (hasCount ? ":" : "");
        _countGroup.SetActive(hasCount);
        _countText.Text = "x" + NumberText.Write(tier.Reward?.count ?? 0);
        _lockGroup.SetActive(!tier.IsFree && season is { HasPremium: false });
        _tierProgressText.Text = $"{NumberText.Write(tier.Progress)}/{NumberText.Write(tier.LocalRequiredAuraPoints)}";
        _tierProgressImage.FillAmount = tier.NormalizedProgress;
    }

    private void OnTabSelected(int index)
    {
        _challengeList.CategoryIndex = index;
        _categoryText.Text = LocalizationChartData.GetString(
            index == CompletedTab ? LocalizationDefDefines.SEASON_COMPLETED : LocalizationDefDefines.SEASON_INPROGRESS);
        _nothingText.Text = LocalizationChartData.GetString(
            Season is null ? LocalizationDefDefines.SEASON_NONENOW
            : index == CompletedTab ? LocalizationDefDefines.SEASON_NONECOMPLETED : LocalizationDefDefines.SEASON_NONEOPEN);
    }

    private void ShowReward() => _stage?.Stage.OrNull()?.SetItemWithDef(BaseDef.GetDef(Season?.CurrentTier?.Reward?.itemDefID)).FireAndForget();

    protected override void DoDelayedOpenAnimation() => StartRoutine(OpenOnceStageIsThere());

    private IEnumerator OpenOnceStageIsThere()
    {
        yield return _stage?.WaitUntilReady();
        PlayOpenAnimation();
    }

    [Callable] public void BtnClicked_SeasonPass() => UI_Window_SeasonPass.OpenWindow();
}
