using static ParlorManager;

/// <summary>The screens of the parlor. Their buttons lead the player through <see cref="ParlorManager"/>.</summary>
public partial class ParlorUIManager : BehaviourBase
{
    /// <summary>True while the rules of a game are shown. The table takes no clicks then.</summary>
    public static bool isTutorialWindowUp { get; private set; }

    private const float CountSeconds = 1;

    public SceneObject gameHud;
    public SceneObject selectGameScreen;
    public SceneObject[] selectGameButtons = [];
    public KxTextLabel[] selectGameButtonNames = [];
    public KxImage[] selectGameImages = [];

    /// <summary>The screen that describes the chosen game.</summary>
    public SceneObject selectGameMainScreen;
    public KxTextLabel selectGameName;
    public KxTextLabel selectGameDescription;

    /// <summary>One for each game. What is inside are its pages.</summary>
    public SceneObject[] tutorials = [];
    public SceneObject tutorialPanel;
    public KxTextLabel tutorialNextText;
    public KxTextLabel pot;
    public KxTextLabel totalFunds;
    public SceneObject wagerScreen;
    public InputField currentWager;
    public KxTextLabel wagerLimit;
    public Widget placeBetButton;
    public SceneObject doubleUpScreen;
    public KxTextLabel doubleUpDescription;
    public SceneObject playAgainScreen;
    public SceneObject newGameScreen;
    public SceneObject exitGameScreen;

    /// <summary>What happens to the player's likes on leaving: a bet is lost, and a win is paid.</summary>
    public SceneObject betIsLost, winIsPaid;
    public SceneObject exitParlorScreen;
    public SceneObject payoutScreen;
    public KxTextLabel payoutAmount;
    public SceneObject noFundsScreen;
    public SceneObject HideDuringTutorial;

    /// <summary>Explains the chosen game at any time. Disabled while there is nothing to explain.</summary>
    public Widget rulesButton;
    public SceneObject results;
    public KxTextLabel resultsTXT;

    /// <summary>Hides the room until its host is there.</summary>
    public Graphic fadeInSceeen;
    public float fadeInTime = 0.6f;

    private int _wager, _selectedGameIndex, _tutorialPage;
    private bool _firstTimeTutorial_startGame;
    private ParlorManager _parlorManager = null!;
    private Routine? _offer;

    /// <summary>The bet that is shown and placed.</summary>
    public int Wager
    {
        get => _wager;
        set
        {
            if (value == _wager)
                return;
            _wager = Math.Max(1, Math.Min(value, MaxWager));
            currentWager.SetSilently($"{_wager}");
            ShowLimit();
        }
    }

    /// <summary>Nothing can be placed before the server has opened the table.</summary>
    private void ShowLimit()
    {
        placeBetButton.Interactable = MaxWager > 0;
        wagerLimit.Text = MaxWager > 0 ? LocalizationChartData.Format(LocalizationDefDefines.PARLOR_BETLIMIT, MaxWager) : "";
    }

    private int MaxWager => Math.Min(_parlorManager.TotalFunds, _parlorManager.maxWager);

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(OnBackButton);
        isTutorialWindowUp = false;
        base.OnDestroy();
    }

    public void Init()
    {
        _parlorManager = ParlorManager.instance!;
        SceneObject[] later = [gameHud, wagerScreen, doubleUpScreen, exitGameScreen, exitParlorScreen, newGameScreen, playAgainScreen, noFundsScreen,
            payoutScreen, selectGameMainScreen, tutorialPanel, results, .. tutorials];
        foreach (var screen in later)
            screen.SetActive(false);
        HideDuringTutorial.SetActive(true);
        for (int i = 0; i < selectGameButtons.Length; i++)
        {
            bool isOffered = i < _parlorManager.parlorGames.Length && _parlorManager.parlorGames[i].serverReady;
            selectGameButtons[i].SetActive(isOffered);
            if (!isOffered)
                continue;
            selectGameButtonNames[i].Text = _parlorManager.parlorGames[i].GameName;
            selectGameImages[i].Sprite = _parlorManager.parlorGames[i].gameSelectImage;
        }
        ShowSelectGame(true);
        BackButtonHandler.Push(OnBackButton);
    }

    public void Cover()
    {
        fadeInSceeen.SceneObject.SetActive(true);
        fadeInSceeen.Color = fadeInSceeen.Color with { A = 1 };
    }

    /// <summary>Shows the room.</summary>
    public IEnumerator DoFadeIn()
    {
        for (float left = fadeInTime; left > 0; left -= Clock.DeltaTime)
        {
            fadeInSceeen.Color = fadeInSceeen.Color with { A = left / fadeInTime };
            yield return null;
        }
        fadeInSceeen.SceneObject.SetActive(false);
    }

    public void ShowPot(int inWager, int inPot) => pot.Text = $"{NumberText.Write(inWager)} / {NumberText.Write(inPot)}";

    public void ShowFunds(int inFunds) => totalFunds.Text = NumberText.Write(inFunds);

    public void ShowSelectGame(bool inShow)
    {
        selectGameScreen.SetActive(inShow);
        if (!inShow)
            return;
        _parlorManager.ParlorState = EParlorState.SelectGame;
        _parlorManager.RefreshFunds();
    }

    public void ShowWagerScreen(bool inShow)
    {
        if (inShow && ShowsNoFunds())
            return;
        if (inShow)
        {
            _parlorManager.PlaceWager();
            int wanted = Math.Min(_wager, _parlorManager.TotalFunds);
            _wager = 0;
            Wager = wanted;
            ShowLimit();
        }
        Ask(wagerScreen, inShow);
    }

    /// <summary>
    /// Shows or hides a question. Its buttons lie where the player has just pressed others, or ended a pause. A second press must not bet likes, nor
    /// lead out of the parlor.
    /// </summary>
    internal static void Ask(SceneObject screen, bool inShow)
    {
        if (inShow && !screen.ActiveSelf)
            KxButton.IgnoreHastyPresses();
        screen.SetActive(inShow);
    }

    private bool ShowsNoFunds()
    {
        if (_parlorManager.TotalFunds > 0)
            return false;
        noFundsScreen.SetActive(true);
        return true;
    }

    public void ShowDoubleUp(bool inShow, bool inOverDoubleUpLimit)
    {
        StopRoutine(_offer);
        if (!inShow)
            doubleUpScreen.SetActive(false);
        else if (inOverDoubleUpLimit)
            _parlorManager.DoubleUpRequest(false);
        else
        {
            doubleUpDescription.Text = LocalizationChartData.Format(LocalizationDefDefines.PARLOR_DOUBLEUP, 2 * _parlorManager.Pot);
            _offer = StartRoutine(ShowOffer());
        }
    }

    private IEnumerator ShowOffer()
    {
        yield return Wait.Seconds(1);
        if (IsCovered)
            yield break;
        Ask(doubleUpScreen, true);
    }

    /// <param name="inShow">Whether to show the screen.</param>
    /// <param name="inPayout">What the player gets.</param>
    /// <param name="inRefresh">False to show the screen again, after something else has covered it.</param>
    public void ShowPayout(bool inShow, int inPayout, bool inRefresh)
    {
        if (inShow)
            _parlorManager.ParlorState = EParlorState.Payout;
        payoutScreen.SetActive(inShow && !IsCovered);
        if (!inShow || !inRefresh)
            return;
        _parlorManager.TotalFunds += inPayout;
        StartRoutine(Payout(inPayout));
    }

    /// <summary>Shows the payout screen, and counts up to the likes that the player gets.</summary>
    public IEnumerator Payout(int inPayout)
    {
        int shown = -1;
        for (float left = CountSeconds; left > 0; left -= Clock.DeltaTime)
        {
            Show((int)(inPayout * (1 - left / CountSeconds)));
            yield return null;
        }
        Show(inPayout);

        void Show(int amount)
        {
            if (amount == shown)
                return;
            shown = amount;
            payoutAmount.Text = NumberText.Write(amount);
            ParlorAudio.PlayLikesCounter();
        }
    }

    public void ShowPlayAgain(bool inShow)
    {
        if (!inShow || !IsCovered && !ShowsNoFunds())
            Ask(playAgainScreen, inShow);
    }

    public void ShowResults(bool inShow)
    {
        string text = _parlorManager.WinState switch
        {
            EWinState.Player => LocalizationDefDefines.PARLOR_WON,
            EWinState.Opponent => LocalizationDefDefines.PARLOR_LOST,
            EWinState.Tie => LocalizationDefDefines.PARLOR_TIE,
            _ => "",
        };
        results.SetActive(inShow && text.Length > 0);
        if (text.Length > 0)
            resultsTXT.Text = LocalizationChartData.GetString(text);
        // If the player is just being asked whether to leave, the question says what that costs now.
        ShowExitGame(exitGameScreen.ActiveSelf);
    }

    public void ShowTutorial(bool inShow)
    {
        tutorialPanel.SetActive(inShow);
        tutorials[_selectedGameIndex].SetActive(inShow);
        isTutorialWindowUp = inShow;
    }

    public void ShowGameHud(bool inShow) => gameHud.SetActive(inShow);

    public void ShowExitGame(bool inShow)
    {
        bool hasWon = _parlorManager.WinState == EWinState.Player || _parlorManager.ParlorState is EParlorState.DoubleUp or EParlorState.Payout;
        betIsLost.SetActive(!hasWon);
        winIsPaid.SetActive(hasWon);
        exitGameScreen.SetActive(inShow);
    }

    public void ShowNewGame(bool inShow) => Ask(newGameScreen, inShow);
    public void ShowExitParlor(bool inShow) => exitParlorScreen.SetActive(inShow);
}
