/// <summary>Coins fall from the sky. The player drags an umbrella to catch them, and must not spill them again. One coin is rare.</summary>
public class CoinCatch : QuickGamesBase
{
    /// <summary>Coins begin above this height.</summary>
    private const float MinY = 300;

    private const float RareChance = 0.8f;

    /// <summary>The game is over this many seconds after the last coin has come to rest.</summary>
    private const float SecondsAtRest = 0.8f;

    /// <summary>Coins that have been low for this many seconds won't fall any more. Perhaps one lies on the rim.</summary>
    private const float MaxSecondsLow = 4;

    /// <summary>However the coins lie, the game is over after this time.</summary>
    private const float MaxSeconds = 60;

    [Authored] private SceneObject _board, _coinPrefab;
    [Authored] private CoinCatcher _catcher;

    /// <summary>Coins that come here are lost.</summary>
    [Authored] private Rect _deathVolume;
    [Authored] private Sprite _rareSprite;
    [Authored] private TamselAudioInfo? _lostSound, _rareSound;

    /// <summary>The sounds of caught coins, one after another.</summary>
    [Authored] private List<TamselAudioInfo> _catchSounds = [];

    public int numCoins = 30, numRareCoins = 1;

    /// <summary>How far from the middle coins fall.</summary>
    public float maxX = 300;

    /// <summary>The number of the last coin that can't be rare.</summary>
    public int rareSpawnWait = 20;
    public int rareValue = 5;
    public int coinsToWin = 18, coinsForSilver = 22, coinsForGold = 26;

    /// <summary>The name of the score.</summary>
    public LocalizedText caughtText;

    private readonly List<CatchTargetController> _catchTargets = [];
    private float _secondsAtRest, _secondsLow, _seconds;
    private int _soundIndex;

    /// <summary>The coins that are not lost.</summary>
    public IReadOnlyList<CatchTargetController> CatchTargets => _catchTargets;
    public CoinCatcher Catcher => _catcher;

    public override bool HasReachedGoal => _catchTargets.Count(static coin => coin.IsCaught) >= coinsToWin;

    protected override void MStart()
    {
        base.MStart();
        Initialize();
        ShowScore();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowScore()
    {
        int caught = _catchTargets.Count(static coin => coin.IsCaught);
        _quickGamesHUD!.SetPoints(caughtText.ToString(), caught, coinsToWin, coinsForSilver, coinsForGold);
        _quickGamesHUD.SetRest(LocalizationDefDefines.GAMES_TOCOME, _catchTargets.Count - caught);
    }

    /// <summary>Places the coins one above the other, high above the picture.</summary>
    public void Initialize()
    {
        float height = ((Rect)_coinPrefab.Transform).Size.Y;
        int rare = 0;
        for (int i = 0; i < numCoins; i++)
        {
            var coin = _coinPrefab.Copy(_board, active: true).Get<CatchTargetController>()!;
            coin.SetUp(this, Rng.Value * maxX * (Rng.Value > 0.5f ? -1 : 1), MinY + i * height);
            _catchTargets.Add(coin);
            if (i <= rareSpawnWait || rare >= numRareCoins || (Rng.Value > RareChance && i < numCoins - 1))
                continue;
            coin.MakeRare(_rareSprite, rareValue);
            rare++;
        }
        _coinPrefab.SetActive(false);
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _catcher.CatcherUpdate(PointerOn((Rect)_board.Transform));
        MoveOn();
        foreach (var coin in _catchTargets)
        {
            if (!coin.IsCaught && _catcher.Holds(coin.Place))
                Catch(coin);
        }
        if (!IsOver())
            return;
        QuickGamesResults = HasReachedGoal ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override void MoveOn()
    {
        CoinPhysics.Step(_catchTargets, _catcher);
        for (int i = _catchTargets.Count - 1; i >= 0; i--)
        {
            var coin = _catchTargets[i];
            coin.Show();
            if (coin.Place.Y < _deathVolume.LocalPosition.Y + _deathVolume.Area.Top)
                KillTarget(coin);
        }
    }

    private void Catch(CatchTargetController coin)
    {
        coin.IsCaught = true;
        (coin.IsRare ? _rareSound : _catchSounds[_soundIndex++ % _catchSounds.Count])?.Play(SceneObject);
        ShowScore();
    }

    public void KillTarget(CatchTargetController coin)
    {
        if (!_catchTargets.Remove(coin))
            return;
        coin.Kill();
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        _lostSound?.Play(SceneObject);
        ShowScore();
    }

    /// <summary>The game is over when all coins are lost or lie still in the umbrella.</summary>
    private bool IsOver()
    {
        bool allAreCaught = _catchTargets.TrueForAll(coin => _catcher.Holds(coin.Place));
        _secondsAtRest = allAreCaught ? _secondsAtRest + GameSteps.Seconds : 0;
        _secondsLow = _catchTargets.TrueForAll(static coin => coin.Place.Y < MinY) ? _secondsLow + GameSteps.Seconds : 0;
        _seconds += GameSteps.Seconds;
        return _secondsAtRest > SecondsAtRest || _secondsLow > MaxSecondsLow || _seconds > MaxSeconds;
    }

    protected override IEnumerator ShowResults()
    {
        // Coins that still fall when the player stops don't count.
        var caught = _catchTargets.FindAll(static coin => coin.IsCaught);
        Keep(caught.Count(static coin => !coin.IsRare), caught.Exists(static coin => coin.IsRare));
        QuickGameRewardTier = caught.Count >= coinsForGold ? EQuickGameRewardTier.GOLD
            : caught.Count >= coinsForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
