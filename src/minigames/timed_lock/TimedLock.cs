/// <summary>A door with several locks. Their keyholes turn, and a key fits only while its keyhole stands upright.</summary>
public class TimedLock : QuickGamesBase
{
    private const int StarFind = 1;

    /// <summary>The locks in the order in which they are opened.</summary>
    public List<TimedLock_Lock> locks = [];

    /// <summary>The picture of the prize, which one of the locks hides.</summary>
    public Sprite rewardImage = null!;
    public Sprite unlockImage = null!;

    /// <summary>How fast the keyholes turn, in degrees per second.</summary>
    public float keyholeRotateSpeedMin = 50, keyholeRotateSpeedMax = 50;

    /// <summary>How far a keyhole may be from upright, in degrees.</summary>
    public float winThreshold = 5;

    /// <summary>How far beside its keyhole a key waits.</summary>
    public float keyStartOffsetX = 100;

    /// <summary>How often a lock flashes after an attempt, how long each time, in seconds, and in which colours.</summary>
    public int flashes = 3;
    public float flashTime = 0.1f;
    public Color openColor = Color.Green, missColor = Color.Red;
    public float timeForIntro = 1.5f;

    /// <summary>The door opens if at least this many locks do.</summary>
    public int locksToOpen = 3;

    [Authored] private TamselAudioInfo? _openSound, _missSound;

    private int _currentLockIndex, _opened;

    public override bool HasReachedGoal => _opened >= locksToOpen;

    protected override IEnumerator ShowIntro()
    {
        foreach (var one in locks)
        {
            one.Game = this;
            one.StartRotate(Rng.Range(keyholeRotateSpeedMin, keyholeRotateSpeedMax) * (Rng.Value < 0.5f ? -1 : 1));
        }
        locks[Rng.Range(0, locks.Count)].HidePrize(rewardImage);
        ShowProgress();
        yield return _quickGamesHUD!.ShowStart();
        yield return Wait.Seconds(timeForIntro);
        locks[0].ShowKey(keyStartOffsetX);
        yield return base.ShowIntro();
    }

    private void ShowProgress() =>
        _quickGamesHUD!.SetPoints(
            LocalizationChartData.GetString(LocalizationDefDefines.DOOR_LOCKS), _opened, locksToOpen, locksToOpen + 1, locks.Count);

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        if (!WasTapped)
            return;
        var current = locks[_currentLockIndex++];
        bool isOpen = current.IsUpright(winThreshold);
        if (isOpen)
            _opened++;
        (isOpen ? _openSound : _missSound)?.Play(SceneObject);
        current.TryLock(isOpen);
        ShowProgress();
        if (_currentLockIndex < locks.Count)
        {
            locks[_currentLockIndex].ShowKey(keyStartOffsetX);
            return;
        }
        QuickGamesResults = HasReachedGoal ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        for (int i = 0; i < locks.Count; i++)
        {
            if (i >= _currentLockIndex)
                locks[i].StayShut();
            else if (locks[i].RewardType == TimedLock_Lock.ERewardType.EMBER)
                GameReward.embers++;
            else if (locks[i].IsOpen)
                Finds = StarFind;
        }
        QuickGameRewardTier = _opened == locks.Count ? EQuickGameRewardTier.GOLD
            : _opened > locksToOpen ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
