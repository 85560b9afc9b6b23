/*
 * Fills a lazy list with a copy of the followers that RelationshipManager knows, and lets it grow
 * as the player scrolls. OnScrolled requests more at the bottom, and new followers arrive
 * separately through FollowersAddedMessage, where those already listed are skipped. Setup takes
 * the copy before the base class runs, and registers its listeners once.
 */
using Follower = RelationshipManager.Follower;

/// <summary>The list of players who follow this player. Scrolling to the end loads more.</summary>
public class UI_LazyItemList_Follower : UI_LazyItemList<Follower>
{
    /// <summary>
    /// The scroll position runs from 1 at the top to 0 at the end, so 0.0005 already counts as the
    /// end.
    /// </summary>
    private const float Bottom = 0.001f;

    [Authored] private UI_LazyListItem_Follower _listItemPrefab;
    [Authored] private UI_LazyListItemDetailPanel_Follower _detailPanelReference;

    private List<Follower> _dataItems = [];
    private float _lastVerticalNormalizedPosition = 1;
    private bool _isListening;

    public override void Setup()
    {
        _dataItems = [.. RelationshipManager.instance.OrNull()?.Followers ?? []];
        base.Setup();
        if (_isListening)
            return;
        _isListening = true;
        this.Listen<FollowersAddedMessage>(OnFollowersAdded);
        ScrollRect.OrNull()?.onScroll.Add(OnScrolled);
    }

    protected override void OnDisable() => DeselectCurrentItem();

    private void OnScrolled(Vector2 position)
    {
        // Requests once per arrival at the bottom: going from 0.2 to 0 does, but staying at 0
        // doesn't, because the last position was already below Bottom.
        if (Enabled && position.Y < Bottom && _lastVerticalNormalizedPosition >= Bottom)
            RelationshipManager.instance.OrNull()?.RequestAdditionalFollowers().FireAndForget();
        _lastVerticalNormalizedPosition = position.Y;
    }

    private void OnFollowersAdded(FollowersAddedMessage message)
    {
        foreach (var follower in message.addedFollowers)
        {
            if (!_dataItems.Contains(follower))
                AddItem(follower);
        }
    }

    public void ClearData()
    {
        // Rows and copy are emptied together, or old followers would count as already listed.
        ClearAllData();
        _dataItems.Clear();
    }

    /// <summary>Further followers come below the others. Rows that moved while the player scrolls would let a click hit somebody else.</summary>
    protected override void SortData() { }

    protected override UI_LazyListItem<Follower> GetListItemPrefab() => _listItemPrefab;
    protected override UI_LazyListItemDetailPanel<Follower> GetDetailPanelReference() => _detailPanelReference;
    protected override List<Follower> GetDataItems() => _dataItems;
    protected override string GetDataItemName(Follower inData) => inData.userUUID;
    protected override bool GetDataItemFav(Follower inData) => inData.isFavorite;
}
