/*
 * Shows how far the player has come through the season: its name, the days left, a progress bar
 * and the player's icon at the point reached. OnOpen assigns the icon, records the visit and calls
 * Refresh. From then on, the messages that MAwake listens for lead back to Refresh, which reads
 * the values anew from the current Season. The icon is held from OnOpen until OnClose gives it
 * back.
 */
using Kx.Waiters;

/// <summary>All tiers of the season in a row, and how far the player has come.</summary>
public class UI_Window_SeasonPass : SeasonPassWindow
{
    private const float OpenDelay = 0.75f;

    private static readonly List<string> _portraitParts = ["Head", "Ears"];

    [Authored] private KxTextLabel _nameText;
    [Authored] private TexturePicture _playerIcon;
    [Authored] private Rect _playerPlace;
    [Authored] private SceneObject _seasonCompletedGroup;
    [Authored] private KxImage _progressImage;
    [Authored] private KxTextLabel _currentTierText;
    [Authored] private KxTextLabel _daysRemainingText;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_SeasonPass>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_SeasonPass>(CoreWindowManager.QueuePriority.Lowest);

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_SeasonPass>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<SeasonPassTierCompletedMessage>(OnTierCompleted);
        this.Listen<SeasonPassPurchasedMessage>(OnPurchased);
        this.Listen<SeasonPassProgressMessage>(_ => Refresh());
    }

    public override void OnOpen()
    {
        base.OnOpen();
        if (UserManager.Me?.ActiveAvatarLookItem?.info is { } look)
        {
            IconManager.instance.OrFail().AssignIconToRawImage(null, BaseDef.GetDef(ActorNPCDefDefines.ACTOR_ICON_HUD), look, _playerIcon,
                Icon3DTextureSize.Large, Icon3DAnimationType.Updating, inForce3D: true, inFocusNames: _portraitParts);
        }
        SeasonPassManager.instance.OrFail().SeasonPassWindowVisitRecord.RecordVisit();
        Refresh();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // OrNull instead of OrFail lets the window finish closing even when the manager no longer
        // exists.
        IconManager.instance.OrNull()?.ReleaseIconFromRawImage(_playerIcon);
    }

    /// <summary>Waits a moment before the window opens, so that the list of tiers is complete by then.</summary>
    protected override void DoDelayedOpenAnimation() => WaitController.DoAfterWait(OpenDelay, () =>
    {
        // The window can be destroyed during the wait of 0.75 seconds, and then there is nothing
        // left to animate.
        if (this.Exists())
            PlayOpenAnimation();
    });

    /// <summary>The tier is still the current one while this message is sent.</summary>
    private void OnTierCompleted(SeasonPassTierCompletedMessage message) => WaitController.DoAfterFrames(1, Refresh);

    private void OnPurchased(SeasonPassPurchasedMessage message) => Refresh();

    private void Refresh()
    {
        // Refresh can also run a frame late, from OnTierCompleted, when the window may be gone.
        // Without a season, the labels keep what they showed last.
        if (!this.Exists() || Season is not { } season)
            return;
        float progress = season.NormalizedProgress;
        bool isDone = season.CurrentTier is null;
        _nameText.Text = season.LocalizedName;
        _seasonCompletedGroup.SetActive(isDone);
        // The bar and the icon share one value: at 0.25, a quarter of the bar is filled and the
        // icon is anchored a quarter of the way along. Both anchors are the same point, so the
        // icon moves without being stretched.
        _progressImage.FillAmount = progress;
        (_playerPlace.AnchorMin, _playerPlace.AnchorMax) = (new Vector2(progress, 0.5f), new Vector2(progress, 0.5f));
        _currentTierText.SceneObject.SetActive(!isDone);
        // With 30 tiers and the fourth one current, the text gets 4 and 30. With no current tier
        // it gets 30 and 30, but the label is hidden by then.
        _currentTierText.Text = LocalizationChartData.Format(
            LocalizationDefDefines.SEASON_TIEROF, season.CurrentTier?.TierNumber ?? season.Tiers.Count, season.Tiers.Count);
        _daysRemainingText.Text = DaysLeft(season);
    }

    [Callable]
    public void BtnClicked_Challenges()
    {
        // If the challenges are already open, closing this window is enough to return to them.
        if (CoreWindowManager.GetWindow<UI_Window_SeasonPassChallenges>().OrNull() is { IsOpenOrOpening: true })
            Close();
        else
            UI_Window_SeasonPassChallenges.OpenWindow();
    }

    [Callable] public void BtnClicked_FAQ() => UI_Window_SeasonPassFAQ.OpenWindow();
}
