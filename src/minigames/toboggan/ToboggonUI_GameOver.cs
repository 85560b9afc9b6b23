/// <summary>Shows how a run has ended: the time, the best time and the prize, and then the choice to ride again.</summary>
public class ToboggonUI_GameOver : BehaviourBase
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup canvasGroup;
    [Authored] private SceneObject groupSuccess;
    [Authored] private SceneObject groupFailure;
    [Authored] private Label _time;
    [Authored] private Label _best;

    /// <summary>The prize. Hidden until the server has answered.</summary>
    [Authored] private SceneObject _prize;
    [Authored] private Label _prizeCount;
    [Authored] private SceneObject _noPrize;

    /// <summary>The buttons. They come when the ride has been told.</summary>
    [Authored] private SceneObject _answers;
    [Authored] private SceneObject _againButton;
    [Authored] private TamselAudioInfo? _wonSound;
    [Authored] private TamselAudioInfo? _lostSound;

    protected override void OnCreate() => this.Listen<MinigamePrizeGiven>(ShowPrize);

    public void Show(bool inSuccess)
    {
        groupSuccess.SetActive(inSuccess);
        groupFailure.SetActive(!inSuccess);
        foreach (var later in new[] { _prize, _noPrize, _answers })
            later.SetActive(false);
        canvasGroup.Alpha = 0;
        canvasGroup.SceneObject.SetActive(true);
        canvasGroup.TweenAlpha(1, FadeSeconds);
        (inSuccess ? _wonSound : _lostSound)?.Play(SceneObject);
    }

    /// <param name="seconds">The time of this run.</param>
    /// <param name="best">The best time of earlier runs in milliseconds. 0 if there is none.</param>
    public void ShowTime(float seconds, long best)
    {
        _time.Text = GameTime.Write(seconds);
        bool isRecord = groupSuccess.ActiveSelf && (best == 0 || seconds * 1000 < best);
        _best.SceneObject.SetActive(isRecord || best > 0);
        _best.Text = isRecord ? LocalizationChartData.GetString(LocalizationDefDefines.TOBOGGAN_RECORD)
            : LocalizationChartData.Format(LocalizationDefDefines.TOBOGGAN_BEST, GameTime.Write(best / 1000f));
    }

    public void ShowAnswers()
    {
        _answers.SetActive(true);
        // The answer to a message that has come meanwhile must not start another ride.
        if (CoreWindowManager.IsPopupInFront)
            _answers.GetInParents<UI_Panel>().OrNull()?.SelectAgain(_againButton);
        else
            Focus.Select(_againButton);
    }

    private void ShowPrize(MinigamePrizeGiven prize)
    {
        _prizeCount.Text = "+" + NumberText.Write(prize.ItemCount);
        _prize.SetActive(prize.ItemCount > 0);
        _noPrize.SetActive(prize.ItemCount == 0);
    }

    [Callable]
    public void BtnClicked_Again() => TobogganGameManager.instance.OrFail().RideAgain();

    [Callable]
    public void BtnClicked_Leave() => TobogganGameManager.instance.OrFail().AskToLeave();

    public void Hide()
    {
        Focus.Select(null);
        canvasGroup.SceneObject.SetActive(false);
    }
}
