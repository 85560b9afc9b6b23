/*
 * Fills a lazy list with a copy of the follows that RelationshipManager holds, and keeps that copy
 * in step through the followed and unfollowed messages. Setup takes the copy before the base class
 * runs, registers the listeners once and refreshes the count. Names that aren't known yet are
 * fetched in the background, after which the rows are renamed and filtered again. SortData turns
 * the number in CurrentSortMethod into one of four orders.
 */
using Follow = RelationshipManager.Follow;

/// <summary>The list of players whom this player follows. Players who are online come first.</summary>
public class UI_LazyItemList_Follow : UI_LazyItemList<Follow>
{
    /// <summary>
    /// Used for the text of the count, such as "12 / 1000".
    /// </summary>
    private const int MostFollows = 1000;

    /// <summary>The ways to sort, with the numbers that the sort control sends.</summary>
    private const int OnlineFirst = 0, ByDate = 1, ByPlayerName = 2, FavoritesFirst = 3;

    [Authored] private UI_LazyListItem_Follow _listItemPrefab;
    [Authored] private UI_LazyListItemDetailPanel_Follow _detailPanelReference;
    [Authored] private KxTextLabel _followCountText;

    /// <summary>
    /// Replaced with a new copy by each Setup, so changes to this list leave the manager's own
    /// Follows alone.
    /// </summary>
    private List<Follow> _dataItems = [];
    /// <summary>
    /// Setup can run again for the same list, and a second registration would handle each message
    /// twice.
    /// </summary>
    private bool _isListening;

    public override void Setup()
    {
        // This must come before base.Setup, because GetDataItems hands out this field. Without a
        // manager the list is empty.
        _dataItems = [.. RelationshipManager.instance.OrNull()?.Follows ?? []];
        base.Setup();
        if (!_isListening)
        {
            _isListening = true;
            this.Listen<UserFollowedMessage>(OnFollowed);
            this.Listen<UserUnfollowedMessage>(OnUnfollowed);
        }
        RefreshCount();
        LearnNames().FireAndForget();
    }

    /// <summary>Requests the names that the client doesn't know yet, all at once, and then sorts the list again.</summary>
    private async Task LearnNames()
    {
        var unknown = _dataItems.FindAll(static follow => UserManager.GetUserInfoImmediate(follow.userUUID) is null);
        if (unknown.Count == 0)
            return;
        await Task.WhenAll(unknown.Select(static follow => UserManager.GetUserInfoAsync(follow.userUUID)));
        // The list may have been destroyed while the names were on their way.
        if (!this.Exists())
            return;
        // These rows got "" from GetDataItemName while the name was unknown.
        foreach (var item in Items)
            item.Name = GetDataItemName(item.data);
        FilterList(inInstant: true);
    }

    protected override void OnDisable() => DeselectCurrentItem();

    private void OnFollowed(UserFollowedMessage message)
    {
        // A follow that Setup has already copied must not get a second row.
        if (!_dataItems.Contains(message.follow))
            AddItem(message.follow);
        RefreshCount();
    }

    private void OnUnfollowed(UserUnfollowedMessage message)
    {
        // The message carries just the user's id, so the entry is looked up first. If there is
        // none, nothing is removed.
        if (_dataItems.Find(follow => follow.userUUID == message.userUUID) is { } gone)
            RemoveItem(gone);
        RefreshCount();
    }

    private void RefreshCount() => _followCountText.Text = $"{RelationshipManager.instance.OrNull()?.Follows.Count ?? 0} / {MostFollows}";

    [Callable]
    public void SetOrder(int method) => CurrentSortMethod = method;

    [Callable]
    public void BtnClicked_FindPlayer() => UI_Window_FindPlayer.OpenWindow();

    protected override UI_LazyListItem<Follow> GetListItemPrefab() => _listItemPrefab;
    protected override UI_LazyListItemDetailPanel<Follow> GetDetailPanelReference() => _detailPanelReference;
    protected override List<Follow> GetDataItems() => _dataItems;
    protected override string GetDataItemName(Follow inData) => UserManager.GetUserInfoImmediate(inData.userUUID)?.Name ?? "";
    protected override bool GetDataItemFav(Follow inData) => inData.isFavorite;
    protected override long GetDataItemAge(Follow inData) => (CoreDateUtils.Now - inData.followedAt).Ticks;

    protected override void SortData()
    {
        switch (CurrentSortMethod)
        {
            case OnlineFirst:
                Sort(static (a, b) => SortRank(a.data).CompareTo(SortRank(b.data)) is var order and not 0 ? order : ByName(a, b));
                break;
            case ByDate:
                SortNewToOld();
                break;
            case ByPlayerName:
                SortAToZ();
                break;
            case FavoritesFirst:
                SortFavToNotFav();
                break;
        }
    }

    /// <summary>
    /// Being online outweighs being a favourite: online favourites get 0, others online 1, offline
    /// favourites 2 and the rest 3. Equal ranks are ordered by name in SortData.
    /// </summary>
    private static int SortRank(Follow follow) => (RelationshipManager.UserIsOnlineImmediate(follow.userUUID) ? 0 : 2) + (follow.isFavorite ? 0 : 1);
}
