/*
 * Shows the reward of one tier and sells that tier together with the unfinished ones before it.
 * OpenWindow and QueueWindow hand the tier to Setup, which fills in what stays the same and then
 * calls Refresh for what changes with progress and purchases. Refresh builds _toBuy, from which
 * the price, the missing points and the list are taken. A purchase goes from BtnClicked_Purchase
 * through the question in AskToBuy to Purchase, which sends the request while _isBuying keeps out
 * a second one.
 */
using Kx.Waiters;

/// <summary>The reward of one tier. Players who have the season's pass can buy what is missing up to it.</summary>
public class UI_Window_SeasonPassTier : SeasonPassWindow
{
    /// <summary>A filled tier is still the current one while its message is sent.</summary>
    private const int RefreshFrames = 3;

    [Authored] private KxTextLabel _tierNumberText;
    [Authored] private UI_ItemImage _rewardImage;
    [Authored] private SceneObject _countGroup;
    [Authored] private KxTextLabel _countText;
    [Authored] private KxTextLabel _rewardNameText;
    [Authored] private KxTextLabel _rewardDescriptionText;
    [Authored] private UI_RarityBadge _rarityBadge;
    [Authored] private SceneObject _bundleInfoGroup;
    [Authored] private SceneObject _freeGroup;
    [Authored] private SceneObject _completeGroup;
    [Authored] private SceneObject _completeUnearnedGroup;

    /// <summary>Offers the season's pass. Nobody needs it for a reward that they have.</summary>
    [Authored] private SceneObject _passGroup;
    [Authored] private SceneObject _purchasePanel;
    [Authored] private KxTextLabel _purchaseHeaderText;
    [Authored] private KxTextLabel _purchaseDescriptionText;
    [Authored] private KxTextLabel _costText;
    [Authored, ChartDef("Color")] private string _notEnoughColorDefId = "";
    [Authored] private UI_LazyItemList_SeasonPassTier _tierList;

    private ISeasonPassTier? _tier;
    /// <summary>
    /// The unfinished tiers up to and including the shown one. Refresh replaces the list only while
    /// the shown tier is open, so it keeps its last content after that.
    /// </summary>
    private List<ISeasonPassTier> _toBuy = [];
    private Waiter? _listWaiter;
    /// <summary>
    /// True from the sending of a request until its end, whether that is an answer or an exception.
    /// </summary>
    private bool _isBuying;

    /// <summary>
    /// Added up again at each read, so it follows _toBuy. An empty list costs 0.
    /// </summary>
    private int UnlockCost => _toBuy.Sum(static tier => tier.UnlockCost);
    /// <summary>
    /// What the player still lacks in these tiers. One with 40 of 100 points and one with 0 of 100
    /// give 60 + 100 = 160.
    /// </summary>
    private int MissingPoints => _toBuy.Sum(static tier => tier.LocalRequiredAuraPoints - tier.Progress);

    protected override bool HoldsInput => false;
    public override bool ClosesForTrade => true;

    public static void OpenWindow(ISeasonPassTier inTier) => CoreWindowManager.OpenWindow<UI_Window_SeasonPassTier>(window => window.Setup(inTier));

    public static void QueueWindow(ISeasonPassTier inTier) =>
        CoreWindowManager.QueueWindow<UI_Window_SeasonPassTier>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inTier));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SeasonPassTier>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<SeasonPassTierCompletedMessage>(OnTierCompleted);
        this.Listen<SeasonPassPurchasedMessage>(OnPurchased);
        this.Listen<SeasonPassProgressMessage>(_ => Refresh());
        // Players without enough star fragments for the pass go on to the shop. This window would cover it.
        this.Listen<WindowOpenedMessage>(_ => Close(), nameof(UI_Window_AstralShop_v2));
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // Otherwise the list could still be set up a frame after the window has closed.
        _listWaiter?.Cancel();
    }

    private void OnTierCompleted(SeasonPassTierCompletedMessage message) => WaitController.DoAfterFrames(RefreshFrames, Refresh);

    private void OnPurchased(SeasonPassPurchasedMessage message) => Refresh();

    /// <summary>
    /// Refresh does nothing until _tier is set here, so messages that come earlier have no effect.
    /// </summary>
    public void Setup(ISeasonPassTier inTier)
    {
        _tier = inTier;
        _tierNumberText.Text = LocalizationChartData.Format(LocalizationDefDefines.SEASON_TIER, inTier.TierNumber);
        if (inTier.Reward is { } reward && BaseDef.GetDef(reward.itemDefID) is { } thing)
        {
            _rewardImage.Setup(thing, Icon3DTextureSize.Large, Icon3DAnimationType.TouchSpinner);
            _countGroup.SetActive(reward.count > 1);
            _countText.Text = "x" + NumberText.Write(reward.count);
            _rewardNameText.Text = NameOf(thing);
            _rewardDescriptionText.Text = thing.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
            _rarityBadge.Setup(thing);
            // A pack with a single item is shown like a plain reward.
            _bundleInfoGroup.SetActive(thing.GetComponent<BundlePackDefComponent>() is { CraftableItems.Count: > 1 });
        }
        _freeGroup.SetActive(inTier.IsFree);
        Refresh();
    }

    private void Refresh()
    {
        if (!this.Exists() || _tier is not { } tier || Season is not { } season)
            return;
        // A free tier needs only its points, any other also needs the pass. So a completed paid
        // tier without the pass shows the "unearned" group and the offer of the pass, but no
        // purchase panel.
        bool isEarned = tier.IsFree || season.HasPremium;
        _completeGroup.SetActive(tier.IsCompleted && isEarned);
        _completeUnearnedGroup.SetActive(tier.IsCompleted && !isEarned);
        _passGroup.SetActive(!tier.IsCompleted || !isEarned);
        _purchasePanel.SetActive(!tier.IsCompleted);
        // This also guards _toBuy[0] below: an open tier of the season is in the list itself, so
        // the list isn't empty.
        if (tier.IsCompleted)
            return;
        // If tiers 1 to 3 are done and tier 6 is shown, this holds 4, 5 and 6, and the range reads
        // "4-6". If only 6 is open, it reads "6". The range takes the first entry as the lowest,
        // so it relies on season.Tiers being in ascending order.
        _toBuy = [.. season.Tiers.Where(other => !other.IsCompleted && other.TierNumber <= tier.TierNumber)];
        bool isOne = _toBuy.Count == 1;
        string range = isOne ? $"{tier.TierNumber}" : $"{_toBuy[0].TierNumber}-{tier.TierNumber}";
        _purchaseHeaderText.Text =
            LocalizationChartData.Format(isOne ? LocalizationDefDefines.SEASON_BUYTIER : LocalizationDefDefines.SEASON_BUYTIERS, range);
        _purchaseDescriptionText.Text =
            LocalizationChartData.Format(isOne ? LocalizationDefDefines.SEASON_BUYTIERABOUT : LocalizationDefDefines.SEASON_BUYTIERSABOUT, range);
        _costText.Text = NumberText.Write(UnlockCost);
        // Having exactly the price is enough. If there is no user, the comparison is false and the
        // price gets the other color, or red if that color has no definition.
        _costText.Color = UserManager.Me?.StarFragments >= UnlockCost ? Color.White
            : ColorChartData.GetDefWithDefID(_notEnoughColorDefId)?.primaryColor ?? Color.Red;
        _tierList.Layout.childAlignment = isOne ? Alignment.Center : Alignment.Left;
        // The list needs its size, and the panel gets that in this frame.
        _listWaiter?.Cancel();
        // _toBuy is read when the wait ends, not when it starts, so the list gets the latest
        // tiers.
        _listWaiter = WaitController.DoAfterFrames(1, () => _tierList.OrNull()?.Setup(_toBuy));
    }

    [Callable] public void BtnClicked_BuyPass() => OpenShopDetails();

    [Callable]
    public void BtnClicked_Info()
    {
        // Does nothing for a reward that isn't a pack.
        if (BaseDef.GetDef(_tier?.Reward?.itemDefID) is { } thing && thing.GetComponent<BundlePackDefComponent>() is { } pack)
            UI_Window_SimpleItemList.OpenWindow(NameOf(thing), pack.GenerateItemList());
    }

    [Callable]
    public void BtnClicked_Purchase()
    {
        if (_isBuying || Season is not { } season)
            return;
        // A price of 500 and 320 fragments leave 180 missing; with 700 fragments it is 0, not
        // -200. No user counts as 0 fragments.
        int missing = Math.Max(0, UnlockCost - (UserManager.Me?.StarFragments ?? 0));
        // The pass comes before the price, so players without it see its offer even if they also
        // lack fragments.
        if (!season.HasPremium)
            UI_Window_SeasonPassUpsell.OpenWindow();
        else if (missing > 0)
        {
            UI_Window_OkPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.SEASON_CANTBUY),
                LocalizationChartData.Format(LocalizationDefDefines.SEASON_MISSINGFRAGMENTS, missing));
        }
        else
            AskToBuy().FireAndForget();
    }

    /// <summary>A trade can close this window meanwhile. The question closes with it, because its "yes" would buy nothing.</summary>
    private async Task AskToBuy()
    {
        bool buys = await UI_Window_YesNoPopup.Ask(LocalizationChartData.GetString(LocalizationDefDefines.SEASON_CONFIRM),
            LocalizationChartData.GetString(LocalizationDefDefines.SEASON_CONFIRMTITLE), prefersNo: true, isQueued: true,
            inYesBtnText: LocalizationChartData.GetString(LocalizationDefDefines.SEASON_YES),
            inNoBtnText: LocalizationChartData.GetString(LocalizationDefDefines.SEASON_NO), isSettled: () => !this.Exists());
        if (buys && this.Exists())
            await Purchase();
    }

    private async Task Purchase()
    {
        // Checked again because time has passed since the click: the tier may have been filled
        // while the question was open. Nothing is awaited between this check and setting
        // _isBuying.
        if (_isBuying || _tier is not { IsCompleted: false } tier)
            return;
        _isBuying = true;
        // Set by the callback given to the blocker. Once it is set, a missing answer opens no
        // popup here.
        bool isTold = false;
        try
        {
            // The cost and the points are worked out when the request is sent, so they include
            // what Refresh changed during the question.
            Task<SeasonPassPurchaseTierResponse?> Buy() =>
                SeasonPassXtHandler.PurchaseTierRequest(tier.TierNumber, UnlockCost, MissingPoints, tier.DefId, Season?.DefId ?? "");
            // Without a blocker the request is sent directly. Then isTold stays false, and a
            // missing answer is reported below.
            var response = UI_LoadingBlocker.instance.OrNull() is { } blocker ? await blocker.BlockInputFor(Buy, () => isTold = true) : await Buy();
            // If the answer was lost with the connection, the season was loaded again since, and knows whether the tier is filled.
            if (response is { Success: true } || tier.IsCompleted)
                Refresh();
            else if (response is not null || !isTold)
            {
                // No answer at all and an answer without success get different texts.
                UI_Window_OkErrorPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.SEASON_CANTBUY),
                    LocalizationChartData.GetString(
                        response is null ? LocalizationDefDefines.UI_NOANSWER : LocalizationDefDefines.SEASON_BUYFAILED));
            }
        }
        finally
        {
            // In a finally block, because after an exception the flag would otherwise stay set and
            // block further purchases in this window.
            _isBuying = false;
        }
    }
}
