/// <summary>
/// Two throwers toss things in high arcs. The player drags a basket to where they come down. One of the things is rare, but looks like the
/// others.
/// </summary>
public class CatchThrownItems : QuickGamesBase
{
    private const int MissesForGold = 2, MissesForSilver = 6;

    [Authored] private CatchThrownItemsThrower _thrower1_arm, _thrower2_arm;

    /// <summary>The parent of all places where things come down. Each is used once before one is used again.</summary>
    [Authored] private SceneObject _landLocations;
    [Authored] private CatchThrownItemsItem _thrownItem;
    [Authored] private SceneObject _shadow;
    [Authored] private CatchThrownItemsDragTarget _dragTarget;
    [Authored] private TamselAudioInfo? _throwSound, _catchSound, _rareSound, _missSound;

    /// <summary>How far an arm swings back, in degrees.</summary>
    public float throwArmRotateRange = 90;

    /// <summary>The times of a throw, in seconds.</summary>
    public float throwTimeBack = 0.5f, throwTimeSpawnItem = 0.1f, throwTimeThrow = 0.2f, throwTimeFollowThrough = 0.25f;

    /// <summary>The pause between two throws of one thrower.</summary>
    public float throwWaitTimeMin = 0.5f, throwWaitTimeMax = 1.5f;
    public int itemArchSegments = 12;
    public float itemInAirTime = 1;

    /// <summary>A thing can be caught from this many seconds before it lands.</summary>
    public float itemCatchTime = 0.2f;

    /// <summary>The height of the arc for the shortest and for the longest throw.</summary>
    public float itemArchHeightMin = 100, itemArchHeightMax = 250;
    public float itemArchDistMin = 50, itemArchDistMax = 500;

    /// <summary>How many things come before the rare one: from the first number up to one less than the second.</summary>
    public int numItemsBeforeRareMin = 5, numItemsBeforeRareMax = 10;

    /// <summary>The number of things that the throwers have.</summary>
    public int itemsToThrow = 22;
    public int itemsToWin = 12;

    /// <summary>The name of the score.</summary>
    public LocalizedText caughtText;

    /// <summary>Things that are in a hand, in the air or on their way into the basket.</summary>
    public readonly List<CatchThrownItemsItem> allItems = [];

    private readonly List<Transform> _freeLocations = [];
    private int _numItemsThrown, _throwRare;

    public int itemsCaught { get; private set; }
    public bool rareCaught { get; private set; }
    public override bool HasReachedGoal => itemsCaught >= itemsToWin;
    public CatchThrownItemsDragTarget DragTarget => _dragTarget;
    internal bool HasMore => _numItemsThrown < itemsToThrow;

    protected override void MStart()
    {
        base.MStart();
        _throwRare = Rng.Range(numItemsBeforeRareMin, numItemsBeforeRareMax);
        _thrownItem.SceneObject.SetActive(false);
        _shadow.SetActive(false);
        _thrower1_arm.Init(this);
        _thrower2_arm.Init(this);
        ShowScore();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowScore()
    {
        _quickGamesHUD!.SetPoints(caughtText.ToString(), itemsCaught, itemsToWin, itemsToThrow - MissesForSilver, itemsToThrow - MissesForGold);
        _quickGamesHUD.SetRest(LocalizationDefDefines.GAMES_TOCOME, itemsToThrow - _numItemsThrown);
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _thrower1_arm.ThrowerUpdate();
        _thrower2_arm.ThrowerUpdate();
        _dragTarget.DragTargetUpdate(PointerOn((Rect)_dragTarget.SceneObject.Parent!.Transform));
        MoveOn();
        if (HasMore || allItems.Count > 0)
            return;
        QuickGamesResults = HasReachedGoal ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override void MoveOn()
    {
        for (int i = allItems.Count - 1; i >= 0; i--)
            allItems[i].ItemUpdate();
    }

    /// <summary>Puts a new thing into a hand.</summary>
    public CatchThrownItemsItem SpawnIten(Transform inTrans)
    {
        var item = _thrownItem.SceneObject.Copy(inTrans.SceneObject).Get<CatchThrownItemsItem>()!;
        item.Init(this, isRare: _numItemsThrown++ == _throwRare);
        allItems.Add(item);
        ShowScore();
        return item;
    }

    internal SceneObject MakeShadow() => _shadow.Copy(_shadow.Parent, active: true);

    internal Vector3 TakeLandLocation()
    {
        if (_freeLocations.Count == 0)
            _freeLocations.AddRange(_landLocations.Children.Select(static place => place.Transform));
        int next = Rng.Range(0, _freeLocations.Count);
        var place = _freeLocations[next].LocalPosition;
        _freeLocations.RemoveAt(next);
        return place;
    }

    internal void ItemThrown() => _throwSound?.Play(SceneObject);

    internal void ItemMissed()
    {
        if (QuickGamesState == EQuickGamesState.PLAYING)
            _missSound?.Play(SceneObject);
    }

    /// <summary>Whether the basket catches something there. After the end, things only fall.</summary>
    internal bool Catches(Vector3 place) => QuickGamesState == EQuickGamesState.PLAYING && _dragTarget.Catches(place);

    internal void ItemCaught(bool isRare)
    {
        itemsCaught++;
        rareCaught |= isRare;
        (isRare ? _rareSound : _catchSound)?.Play(SceneObject);
        ShowScore();
    }

    protected override IEnumerator ShowResults()
    {
        Keep(itemsCaught, rareCaught);
        int missed = itemsToThrow - itemsCaught;
        QuickGameRewardTier = missed <= MissesForGold ? EQuickGameRewardTier.GOLD
            : missed <= MissesForSilver ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
