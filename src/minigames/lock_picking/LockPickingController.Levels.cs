// Goes on to the next lock or chest, and ends the game after the last one.
public partial class LockPickingController
{
    private const float FirstRingFades = 0.4f, NextRingFades = 0.2f, BoardCloses = 0.5f;

    /// <summary>The tweens that take the board away from the result.</summary>
    private const string CloseTweens = "CloseQGE";

    /// <summary>The locks above the board for one kind of chest.</summary>
    [Authored]
    public class LockPickingLevel
    {
        /// <summary>Plays when the last lock is open.</summary>
        public SceneObject? centerUnlockFx;
        public SceneObject lockGroup = null!;
        public TamselAudioInfo music = new();
        public List<Picture> locks = [];
        public List<SceneObject> unlockFx = [];

        public void ShowUnlockFx(int index) => unlockFx.ElementAtOrDefault(index).OrNull()?.SetActive(true);
    }

    private IEnumerator CompleteLevel()
    {
        _levelTransitioning = true;
        int opened = _currentRound;
        bool isLast = initializeFromSettings ? opened + 1 >= settings.GetLevelCount() : Type + 1 >= levels.Count;
        int next = initializeFromSettings ? Type : Type + 1;
        QuickGameRewardTier = isLast && initializeFromSettings ? EQuickGameRewardTier.PRIZE
            : next is >= 1 and <= 3 ? (EQuickGameRewardTier)next : QuickGameRewardTier;
        if (!initializeFromSettings || isLast)
            QuickGamesResults = EQuickGamesResults.WIN;
        // Whoever closes the game now has won it.
        _allLocksOpen = isLast;
        yield return AnimateLocksFading();
        if (isLast || !initializeFromSettings)
        {
            _treasureSfx?.Play(SceneObject);
            _levelHolders[Type].RevealReward();
        }
        int nextRings = initializeFromSettings ? opened + 1 : opened;
        yield return _pick!.Reset(isLast ? QGEChestSettings.kMaxRingsPerLevel : settings.GetLevelRingCount(nextRings));
        if (isLast)
        {
            yield return CompleteGame();
            yield break;
        }
        if (initializeFromSettings)
            _currentRound++;
        InitializeLevel(next);
        if (!initializeFromSettings)
            yield return AnimateBoardPan();
        _levelTransitioning = false;
    }

    /// <summary>Lets the rings of an open lock disappear, one after another.</summary>
    private IEnumerator AnimateLocksFading()
    {
        yield return Wait.Seconds(0.25f);
        var level = levels[Type];
        if (_currentRound >= settings.GetLevelCount() - 1 && level.centerUnlockFx.OrNull() is { } effect)
        {
            effect.SetActive(false);
            effect.SetActive(true);
        }
        level.ShowUnlockFx(_currentRound);
        _fadeRingsSfx?.Play(SceneObject);
        for (int i = 0; i < _ringControllers.Count; i++)
        {
            _ringControllers[i].FadeTime = FirstRingFades + NextRingFades * i;
            _ringControllers[i].StartRoutine(_ringControllers[i].FadeOut());
        }
        yield return Wait.Seconds(_ringControllers[^1].FadeTime + 0.33f);
        // At the fairground, one lock stands for all of its chest.
        int last = initializeFromSettings ? _currentRound : level.locks.Count - 1;
        for (int i = _currentRound; i <= last && i < level.locks.Count && _downloadedAssets.Exists(); i++)
            level.locks[i].Sprite = _downloadedAssets.unlockedSprite;
    }

    /// <summary>Moves the board on to the next chest.</summary>
    private IEnumerator AnimateBoardPan()
    {
        float from = _locks.AnchoredPosition.X, to = from - _board.Width;
        for (float passed = 0; passed <= BoardPanTime;)
        {
            passed += Clock.DeltaTime;
            _locks.AnchoredPosition = _locks.AnchoredPosition with { X = Maths.Lerp(from, to, passed / BoardPanTime) };
            yield return null;
        }
        _levelHolders[Type - 1].SceneObject.Destroy();
    }

    private IEnumerator CompleteGame()
    {
        _levelTransitioning = true;
        if (QuickGamesResults != EQuickGamesResults.WIN)
            QuickGamesResults = EQuickGamesResults.LOSE;
        foreach (var ring in _ringControllers)
            ring.Freeze();
        if (QuickGamesResults == EQuickGamesResults.LOSE)
        {
            yield return Wait.Seconds(1);
            if (TakesOwnPicks)
                yield return SayThatPicksAreBroken();
        }
        _allLocksOpen = true;
        QuickGameResults();
    }

    private static IEnumerator SayThatPicksAreBroken()
    {
        bool isRead = false;
        UI_Window_OkPopup.OpenWindow(Text(LocalizationDefDefines.LOCK_OHNO), Text(LocalizationDefDefines.LOCK_ALLBROKEN),
            inOkCallback: () => isRead = true);
        yield return Wait.Until(() => isRead);
    }

    private static string Text(string id) => LocalizationChartData.GetString(id);

    protected override IEnumerator ShowResults()
    {
        _allLocksOpen = true;
        _pick.OrNull()?.SceneObject.SetActive(false);
        CoreUIUtils.PlayTweenGroup(CloseTweens, root: SceneObject);
        GiveCameraBack();
        _closeGameSfx?.Play(SceneObject);
        yield return ShowEnd();
        // Whoever has closed the game gets no result that would give the board the time.
        if (IsClosed)
            yield return Wait.Seconds(BoardCloses);
        yield return base.ShowResults();
    }

    /// <summary>Asks first, because the picks that have broken are lost.</summary>
    public override void Close()
    {
        if (QuickGamesState != EQuickGamesState.PLAYING || _allLocksOpen)
        {
            base.Close();
            return;
        }
        if (!_isAsking)
            AskToClose().FireAndForget();
    }

    private async Task AskToClose()
    {
        _isAsking = true;
        bool isSure = await UI_Window_YesNoPopup.Ask(
            Text(LocalizationDefDefines.LOCK_SURE), Text(LocalizationDefDefines.LOCK_QUIT), prefersNo: true);
        _isAsking = false;
        if (!isSure || !this.Exists() || _allLocksOpen)
            return;
        // Chests that were opened on the way no longer count.
        QuickGamesResults = EQuickGamesResults.LOSE;
        base.Close();
    }
}
