/*
 * Shows season tiers in a scrolling row, either all of the current season or a set handed over by
 * the caller. The list copies the tiers, lets its base build the cells and, a moment later,
 * scrolls to the current tier. Each cell writes its fixed parts once in Setup and redraws
 * progress, checks and lock in Refresh, which season and inventory messages trigger. Independently
 * of that, each cell compares its place with the scroll view on every update to set its height and
 * play its entrance.
 */
using Kx.Waiters;

/// <summary>Tiers of the season, side by side.</summary>
public class UI_LazyItemList_SeasonPassTier : UI_LazyItemList<ISeasonPassTier>
{
    private const float ScrollDelay = 0.25f;

    [Authored] private UI_LazyListItem_SeasonPassTier _itemTemplate;
    [Authored] private bool _scrollToCurrentTier = true;
    [Authored] private float _scrollToOffset;

    private List<ISeasonPassTier> _dataItems = [];
    /// <summary>
    /// Once set it stays set, so a later Setup without tiers keeps the caller's list instead of
    /// loading the season's.
    /// </summary>
    private bool _hasOwnTiers;

    private static ISeasonPass? Season => SeasonPassManager.instance.OrNull()?.SeasonPass;

    /// <summary>Lists some tiers of the season, and no others.</summary>
    public void Setup(List<ISeasonPassTier> inTiers)
    {
        // Must be set before Setup is called below, which would otherwise replace these tiers with
        // the season's.
        _hasOwnTiers = true;
        ClearAllData();
        _dataItems = [.. inTiers];
        Setup();
    }

    public override void Setup()
    {
        if (!_hasOwnTiers)
        {
            ClearAllData();
            _dataItems = [.. Season?.Tiers ?? []];
        }
        base.Setup();
        if (_scrollToCurrentTier)
            WaitController.DoAfterWait(ScrollDelay, ScrollToCurrentTier).SetID(this);
    }

    private void ScrollToCurrentTier()
    {
        // The list may have gone during the delay. An empty one has no last item, and the index
        // below would throw.
        if (!this.Exists() || _dataItems.Count == 0)
            return;
        // When every tier is filled there is no current one, and the list goes to its end.
        var target = Season?.CurrentTier ?? _dataItems[^1];
        ScrollToItem(Items.Find(item => item.data == target), inInstant: true, _scrollToOffset);
    }

    protected override UI_LazyListItem<ISeasonPassTier> GetListItemPrefab() => _itemTemplate;
    protected override List<ISeasonPassTier> GetDataItems() => _dataItems;
    protected override void SortData() { }
}

/// <summary>A tier: its reward, and whether the player has it. Cells turn a little as they come into view.</summary>
public class UI_LazyListItem_SeasonPassTier : UI_LazyListItem<ISeasonPassTier>
{
    /// <summary>A filled tier is still the current one while its message is sent.</summary>
    private const int RefreshFrames = 3;
    /// <summary>
    /// Margin is a share of the cell's width, Tilt is in degrees and AppearSeconds is the length of
    /// the entrance.
    /// </summary>
    private const float HiddenScale = 0.75f, AppearSeconds = 0.25f, Tilt = 7, Margin = 0.75f;

    [Authored] private KxTextLabel? _tierNumberText;
    [Authored] private UI_ItemImage _rewardImage;
    [Authored] private SceneObject _rewardCountGroup;
    [Authored] private KxTextLabel _rewardCountText;
    [Authored] private KxTextLabel? _rewardNameText;
    [Authored] private UI_RarityBadge _rarityBadge;
    [Authored] private SceneObject _activeGroup;
    [Authored] private SceneObject _completeGroup;
    [Authored] private SceneObject _unearnedCheckGroup;
    [Authored] private SceneObject _lockGroup;
    [Authored] private SceneObject? _freeGroup;
    [Authored] private KxTextLabel _progressText;
    [Authored] private Color _progressColorIncomplete = Color.Red;
    [Authored] private Color _progressColorComplete = Color.Green;

    /// <summary>The part of the cell that moves up or down while the list scrolls.</summary>
    [Authored] private Rect? _offsetTarget;
    [Authored] private float _maxYPos;
    [Authored] private float _minYPos;

    /// <summary>
    /// Starts as true, so cells that are in view from the beginning appear without the entrance.
    /// </summary>
    private bool _visible = true;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<SeasonPassTierCompletedMessage>(_ => RefreshSoon());
        this.Listen<SeasonPassPurchasedMessage>(_ => Refresh());
        this.Listen<SeasonPassProgressMessage>(_ => Refresh());
        this.Listen<InventoryItemChangedEvent>(message =>
        {
            string? changed = message.Item.defID;
            // Besides the points, the item with the season's own def id matters; other inventory
            // changes are ignored.
            if (changed == CraftableItemDefDefines.CURRENCY_AURAPOINT || changed == SeasonPassManager.instance.OrNull()?.SeasonPass?.DefId)
                RefreshSoon();
        });
    }

    private void RefreshSoon() => WaitController.DoAfterFrames(RefreshFrames, Refresh).SetID(this);

    public override void Setup(Action<UI_LazyListItem<ISeasonPassTier>> inOnClicked, ISeasonPassTier inData,
        UI_LazyItemList<ISeasonPassTier> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        _tierNumberText.OrNull()?.Text = $"{inData.TierNumber}";
        // If the tier has no reward or its def is unknown, the reward parts are left as they are.
        if (inData.Reward is { } reward && BaseDef.GetDef(reward.itemDefID) is { } thing)
        {
            _rewardImage.Setup(thing, Icon3DTextureSize.Large, Icon3DAnimationType.Updating);
            _rewardCountGroup.SetActive(reward.count > 1);
            _rewardCountText.Text = "x" + NumberText.Write(reward.count);
            _rewardNameText.OrNull()?.Text = thing.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
            _rarityBadge.Setup(thing);
        }
        _freeGroup.OrNull()?.SetActive(inData.IsFree);
        Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        if (!this.Exists() || Data is not { } tier || SeasonPassManager.instance.OrNull()?.SeasonPass is not { } season)
            return;
        // Filling a tier is not enough for its reward: it must be free or the player must have the
        // pass. A filled tier without either shows the unearned check and the lock.
        bool isEarned = season.HasPremium || tier.IsFree;
        _activeGroup.SetActive(tier.IsCurrent);
        _completeGroup.SetActive(tier.IsCompleted && isEarned);
        _unearnedCheckGroup.SetActive(tier.IsCompleted && !isEarned);
        _lockGroup.SetActive(!isEarned);
        _progressText.Text = $"{NumberText.Write(tier.Progress)}/{NumberText.Write(tier.LocalRequiredAuraPoints)}";
        _progressText.Color = tier.IsCompleted ? _progressColorComplete : _progressColorIncomplete;
    }

    protected override void OnClicked()
    {
        base.OnClicked();
        if (Data is { } tier)
            UI_Window_SeasonPassTier.OpenWindow(tier);
    }

    protected override void OnUpdate()
    {
        // Equal heights switch off the entrance as well as the movement, since both come after
        // this check.
        if (_minYPos == _maxYPos || !_offsetTarget.Exists() || ItemList.OrNull()?.ScrollRect.OrNull() is not { } view || Transform is not Rect cell)
            return;
        float offset = view.Content!.AnchoredPosition.X, width = cell.Width, place = cell.AnchoredPosition.X;
        // Where the cell stands in the view, from 0 at the left to 1 at the right. A cell at 900
        // in content scrolled to -600 stands at 300; in a view 1200 wide that is 0.25, a quarter
        // of the way from the lowest to the highest setting.
        float share = Maths.Clamp01((place + offset) / view.Viewport!.Width);
        _offsetTarget.LocalPosition = new Vector3(_offsetTarget.LocalPosition.X, Maths.Lerp(_minYPos, _maxYPos, share), 0);
        // With the same numbers and cells 200 wide, the margin is 150, so places between 450 and
        // 1950 count as visible.
        bool isVisible = place > -offset - Margin * width && place < view.Viewport.Width - offset + Margin * width;
        // Only a change goes further; otherwise the entrance would start again on every update.
        if (isVisible == _visible)
            return;
        _visible = isVisible;
        // A running entrance would go on changing the scale and angle that are set below.
        Tweens.Kill(_offsetTarget);
        // Set on leaving as well, so a hidden cell waits at this size and grows from it when it
        // returns.
        _offsetTarget.LocalScale = new Vector3(HiddenScale);
        if (!isVisible)
            return;
        // Cells entering in the left half start turned by 7 degrees, those in the right half by
        // -7, and both straighten while they grow.
        _offsetTarget.LocalAngles = new Vector3(0, 0, share < 0.5f ? Tilt : -Tilt);
        _offsetTarget.TweenScale(1, AppearSeconds);
        _offsetTarget.TweenLocalRotation(Vector3.Zero, AppearSeconds);
    }
}
