/// <summary>
/// A runner loses things out of a torn bag. The player steers after it: the world passes below while the main button is held. Whoever
/// keeps the pointer on the runner comes closer to it, and wins when it is reached. Nobody can lose.
/// </summary>
public class GatherDroppedItems : QuickGamesBase
{
    private const int RareFind = 1, WinFind = 2;
    [Authored] private GatherDroppedItemsMaker _itemMaker;
    [Authored] private Transform _itemGatherer;

    /// <summary>The parent of all dropped things.</summary>
    [Authored] private SceneObject _itemHolder;
    [Authored] private GatherDroppedItemsItem _item;

    /// <summary>The ground repeats itself after this many units.</summary>
    [Authored] private Transform _ground;
    public float groundSize = 500;
    [Authored] private TamselAudioInfo? _emberSound, _rareSound, _caughtSound;

    /// <summary>How long the gatherer takes to turn to the pointer, and to set off or stop, in seconds.</summary>
    public float itemGathererMatchRotateTime = 1, itemSpeedScalerTime = 1;

    /// <summary>How long things lie there. Embers and the rare thing stay twice as long.</summary>
    public float itemLifeSpanMin = 2, itemLifeSpanMax = 2;
    public float itemFadeOutTime = 1;

    /// <summary>How fast the world passes, for each unit between the gatherer and the pointer.</summary>
    public float itemDamp = 0.75f;

    /// <summary>How far the gatherer reaches.</summary>
    public float gatherRange = 50;

    /// <summary>The pointer follows the runner if it is no further away.</summary>
    public float followRange = 50;

    /// <summary>How many seconds it takes to catch up with the runner.</summary>
    public float followTime = 5;

    /// <summary>The name of the score.</summary>
    public LocalizedText embersText;

    public readonly List<GatherDroppedItemsItem> allItems = [];

    private Vector2 _startMoveDir;
    private float _currentFollowTime, _itemSpeedScalerTime = -1, _itemGathererMatchRotateTime, _startGatherRotation;
    private bool _isPressed;

    /// <summary>From the gatherer to where it goes.</summary>
    public Vector2 moveDir { get; private set; }
    public int embersCaught { get; private set; }
    public bool rareCaught { get; private set; }
    public GatherDroppedItemsMaker ItemMaker => _itemMaker;

    /// <summary>0 while the runner is out of reach, 1 when the player has come up to it.</summary>
    public float followRatio => _currentFollowTime / followTime;

    public float currentFollowTime
    {
        get => _currentFollowTime;
        set => _currentFollowTime = Math.Clamp(value, 0, followTime);
    }

    protected override void MStart()
    {
        base.MStart();
        _item.SceneObject.SetActive(false);
        _itemMaker.Init(this);
        ShowEmbers();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return base.ShowIntro();
    }

    private void ShowEmbers()
    {
        _quickGamesHUD!.SetScore(embersText.ToString(), $"{embersCaught}");
        _quickGamesHUD.SetRest(LocalizationDefDefines.GAMES_TOCOME, _itemMaker.EmbersLeft);
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        _itemMaker.ItemMakerUpdate(GameSteps.Seconds);
        Steer(PointerOn((Rect)_itemHolder.Parent!.Transform));
        ScrollGround();
        for (int i = allItems.Count - 1; i >= 0; i--)
        {
            if (allItems[i].CanBeGathered && IsNear(allItems[i].Transform))
                Gather(i);
            allItems[i].ItemUpdate(GameSteps.Seconds, -moveDir * itemDamp);
        }
        if (QuickGamesResults == EQuickGamesResults.WIN)
            QuickGameResults();
    }

    private void Steer(Vector2 pointer)
    {
        bool isHeld = Mouse.IsHeld(MouseButton.Left);
        if (isHeld != _isPressed)
        {
            (_isPressed, _startMoveDir, _itemSpeedScalerTime) = (isHeld, moveDir, itemSpeedScalerTime);
            (_itemGathererMatchRotateTime, _startGatherRotation) = (0, _itemGatherer.LocalAngles.Z);
        }
        var runner = new Vector2(_itemMaker.Transform.LocalPosition.X, _itemMaker.Transform.LocalPosition.Y);
        bool follows = isHeld && Vector2.Distance(pointer, runner) <= followRange;
        currentFollowTime += follows ? GameSteps.Seconds : -2 * GameSteps.Seconds;
        if (follows && IsNear(_itemMaker.Transform))
        {
            QuickGamesResults = EQuickGamesResults.WIN;
            _itemMaker.ShowMended();
            _caughtSound?.Play(SceneObject);
        }
        // Speed and direction change little by little.
        moveDir = isHeld ? pointer - new Vector2(_itemGatherer.LocalPosition.X, _itemGatherer.LocalPosition.Y) : Vector2.Zero;
        if (isHeld)
            TurnGatherer();
        if (_itemSpeedScalerTime < 0)
            return;
        moveDir = Vector2.Lerp(moveDir, _startMoveDir, _itemSpeedScalerTime / itemSpeedScalerTime);
        _itemSpeedScalerTime -= GameSteps.Seconds;
    }

    private void TurnGatherer()
    {
        if (moveDir == Vector2.Zero)
            return;
        _itemGathererMatchRotateTime += GameSteps.Seconds;
        float angle = MathF.Atan2(-moveDir.X, moveDir.Y) * Maths.ToDegrees;
        float done = Maths.Clamp01(_itemGathererMatchRotateTime / itemGathererMatchRotateTime);
        _itemGatherer.LocalAngles = new Vector3(0, 0, _startGatherRotation + Maths.DeltaAngle(_startGatherRotation, angle) * done);
    }

    private void ScrollGround()
    {
        var place = _ground.LocalPosition - new Vector3(moveDir, 0) * itemDamp * GameSteps.Seconds;
        _ground.LocalPosition = new Vector3(place.X % groundSize, place.Y % groundSize, 0);
    }

    private bool IsNear(Transform thing) => Vector3.Distance(thing.LocalPosition, _itemGatherer.LocalPosition) <= gatherRange;

    public void Gather(int index)
    {
        allItems[index].gathered = true;
        bool isRare = allItems[index].itemType == GatherDroppedItemsItem.EItemType.RARE;
        if (isRare)
            rareCaught = true;
        else
            embersCaught++;
        (isRare ? _rareSound : _emberSound)?.Play(SceneObject);
        ShowEmbers();
    }

    internal void NewItem(Vector3 place, GatherDroppedItemsItem.EItemType type)
    {
        var item = _item.SceneObject.Copy(_itemHolder, active: true).Get<GatherDroppedItemsItem>()!;
        item.Init(place, type, Rng.Range(itemLifeSpanMin, itemLifeSpanMax), itemFadeOutTime);
        allItems.Add(item);
        item.Ended += () => allItems.Remove(item);
        if (type == GatherDroppedItemsItem.EItemType.EMBER)
            ShowEmbers();
    }

    protected override IEnumerator ShowResults()
    {
        GameReward.embers = embersCaught;
        Finds = (rareCaught ? RareFind : 0) | (QuickGamesResults == EQuickGamesResults.WIN ? WinFind : 0);
        QuickGameRewardTier = embersCaught >= 3 ? EQuickGameRewardTier.GOLD
            : embersCaught > 0 ? EQuickGameRewardTier.SILVER : EQuickGameRewardTier.BRONZE;
        StartRoutine(WindDown());
        yield return ShowEnd();
        yield return base.ShowResults();
    }

    /// <summary>The runner goes on its way, and what still lies there disappears.</summary>
    private IEnumerator WindDown()
    {
        foreach (var item in allItems)
            item.EndSoon();
        while (true)
        {
            _currentFollowTime -= 2 * Clock.DeltaTime;
            _itemMaker.ItemMakerUpdate(Clock.DeltaTime);
            for (int i = allItems.Count - 1; i >= 0; i--)
                allItems[i].ItemUpdate(Clock.DeltaTime, Vector2.Zero);
            yield return null;
        }
    }
}
