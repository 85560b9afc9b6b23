/// <summary>
/// Fish leap out of the pond one after another. The player taps them in the air, and they fly into a glass. One of the fish is rare.
/// The game ends when the sun has set.
/// </summary>
public partial class CatchTheFish : QuickGamesBase
{
    /// <summary>Where a fish leaps out, where it dives in, and where it goes when it is caught.</summary>
    [Authored]
    public record LocatorInfo
    {
        public Transform spawnLaunch = null!, spawnLand = null!, catchLand = null!;
    }

    private const int NumberOfFish = 50;

    /// <summary>The templates of the two kinds of fish. Copies are placed beside them.</summary>
    [Authored] private SceneObject _rareFish, _fish;

    /// <summary>The parent of all caught fish.</summary>
    [Authored] private SceneObject _glass;

    /// <summary>The sun sinks from its place to this one while time runs out.</summary>
    [Authored] private Transform _sun, _sunset;
    [Authored] private TamselAudioInfo? _leapSound, _catchSound, _rareSound;

    /// <summary>The pause between two fish, in seconds.</summary>
    public float minTimeBetweenFish = 0.5f, maxTimeBetweenFish = 1;

    /// <summary>How many fish come before the rare one: from the first number up to one less than the second.</summary>
    public int minFishBeforeRare = 3, maxFishBeforeRare = 3;

    /// <summary>Fish can't be caught in the first and last moments of their flight, in seconds.</summary>
    public float launchLandTime = 0.25f;
    public float fishInAirTime = 2, caughtTime = 0.5f;
    public float leapHeight = 200;

    /// <summary>How far from the middle of a fish a tap still counts.</summary>
    public float tapRange = 70;
    public int fishToWin = 15, fishForSilver = 20, fishForGold = 26;
    public List<LocatorInfo> locatorInfos = [];

    /// <summary>The name of the score.</summary>
    public LocalizedText caughtText;

    private readonly List<Fish> _allFish = [];
    private Vector3 _noon;
    private float _nextFishTime;
    private int _fishIndex;

    public IReadOnlyList<Fish> AllFish => _allFish;

    /// <summary>How many fish the player has caught, the rare one included.</summary>
    public int fishCaught { get; private set; }
    public bool rareFishHit { get; private set; }
    public override bool HasReachedGoal => fishCaught >= fishToWin;

    protected override void UAwake()
    {
        base.UAwake();
        _noon = _sun.LocalPosition;
        var pattern = Enumerable.Range(0, locatorInfos.Count).ToList();
        pattern.Shuffle();
        int rare = minFishBeforeRare < maxFishBeforeRare ? Rng.Range(minFishBeforeRare, maxFishBeforeRare) : minFishBeforeRare;
        for (int i = 0; i < NumberOfFish; i++)
        {
            var template = i == rare ? _rareFish : _fish;
            var fish = template.Copy(template.Parent).Add<Fish>();
            fish.Init(this, locatorInfos[pattern[i % pattern.Count]], isRare: i == rare);
            _allFish.Add(fish);
        }
        _rareFish.SetActive(false);
        _fish.SetActive(false);
    }

    protected override void MStart()
    {
        base.MStart();
        ShowScore();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowScore() => _quickGamesHUD!.SetPoints(caughtText.ToString(), fishCaught, fishToWin, fishForSilver, fishForGold);

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        MoveOn();
        if (WasTapped)
            Tap(PointerOn((Rect)_fish.Parent!.Transform));
        _currentTimeToComplete -= GameSteps.Seconds;
        _sun.LocalPosition = Vector3.Lerp(_sunset.LocalPosition, _noon, Maths.Clamp01(_currentTimeToComplete / timeToComplete));
        // The last fish has dived in before the end.
        if (_currentTimeToComplete > fishInAirTime)
            LaunchNext();
        if (_currentTimeToComplete > 0)
            return;
        QuickGamesResults = HasReachedGoal ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override void MoveOn()
    {
        foreach (var fish in _allFish)
        {
            if (fish.SceneObject.Active)
                fish.MoveFish(GameSteps.Seconds);
        }
    }

    private void LaunchNext()
    {
        _nextFishTime -= GameSteps.Seconds;
        if (_nextFishTime > 0)
            return;
        _nextFishTime = Rng.Range(minTimeBetweenFish, maxTimeBetweenFish);
        _allFish[_fishIndex].LaunchFish();
        _fishIndex = (_fishIndex + 1) % _allFish.Count;
        _leapSound?.Play(SceneObject);
    }

    /// <summary>Catches all fish under the pointer.</summary>
    private void Tap(Vector2 pointer)
    {
        foreach (var fish in _allFish.FindAll(fish => fish.CanCatch && fish.Touches(pointer)))
        {
            fishCaught++;
            rareFishHit |= fish.IsRare;
            fish.Caught(_glass);
            (fish.IsRare ? _rareSound : _catchSound)?.Play(SceneObject);
        }
        ShowScore();
    }

    protected override IEnumerator ShowResults()
    {
        // Fish that were caught at the last moment still reach the glass.
        if (!IsClosed)
            yield return Wait.Seconds(caughtTime);
        Keep(fishCaught - (rareFishHit ? 1 : 0), rareFishHit);
        QuickGameRewardTier = fishCaught >= fishForGold ? EQuickGameRewardTier.GOLD
            : fishCaught >= fishForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
