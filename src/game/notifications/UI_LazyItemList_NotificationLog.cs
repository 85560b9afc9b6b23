/*
 * Fills a list with the logged notifications, newest first, and keeps a marker element between the
 * unread rows and the read ones. Setup copies the log, creates the marker once and hands over to
 * the base list. Later messages add single notifications at the top, but only after Setup has
 * created the marker. Setup and filtering both end in RefreshAllCaughtUpGroup, which moves the
 * marker and refreshes the active rows a few frames later, so that their backgrounds fit the new
 * order.
 */
using Kx.Waiters;

/// <summary>The list of notifications, from new to old. An element below the unread ones says that the rest has been read.</summary>
public class UI_LazyItemList_NotificationLog : UI_LazyItemList<Notification>
{
    private const float TallRow = 75, FlatRow = 40;
    private const int LongText = 100;
    private const int FramesAfterSetup = 3, FramesAfterFilter = 1;

    [Authored] private UI_LazyListItem_NotificationLog _itemTemplateReference;
    [Authored] private Rect _allCaughtUpGroup;

    private List<Notification> _dataItems = [];
    private Waiter? _refreshWaiter;

    /// <summary>
    /// Null until the first Setup. The rows read its position to leave it out when they count.
    /// </summary>
    public LazyLayoutElement? AllCaughtUpElement { get; private set; }

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<NotificationSentMessage>(OnNotificationSent);
    }

    public override void Setup()
    {
        if (_dataItems.Count > 0)
            ClearAllData();
        // A new list, so adding rows here doesn't change the manager's log. Without a manager, the
        // list is empty.
        _dataItems = [.. NotificationManager.instance.OrNull()?.loggedNotifications ?? []];
        AllCaughtUpElement ??= Layout.AddChild(_allCaughtUpGroup);
        base.Setup();
        RefreshAllCaughtUpGroup(FramesAfterSetup);
    }

    private void OnNotificationSent(NotificationSentMessage message)
    {
        // What arrives while the list is inactive is not added here. The next Setup reads it from
        // the log.
        if (message.notification.isLogged && SceneObject.Active && AllCaughtUpElement is not null)
            AddItem(message.notification, inFromSetup: false, inSiblingIndex: 0);
    }

    protected override UI_LazyListItem<Notification> GetListItemPrefab() => _itemTemplateReference;
    protected override List<Notification> GetDataItems() => _dataItems;
    protected override string GetDataItemName(Notification inData) => inData.Text;
    protected override long GetDataItemAge(Notification inData) => inData.timeStamp.Ticks;
    protected override void SortData() => SortNewToOld();

    protected override LazyLayoutInfo CreateLayoutInfo(Notification inItem)
    {
        var info = base.CreateLayoutInfo(inItem);
        // A text of exactly 100 characters still gets the flat row, one of 101 the tall row.
        info.preferredHeight = inItem.HasImage || inItem.HasRawImage || inItem.Text.Length > LongText ? TallRow : FlatRow;
        return info;
    }

    protected override void PostListFilter(int inShownItemsCount, int inNextIndex)
    {
        base.PostListFilter(inShownItemsCount, inNextIndex);
        RefreshAllCaughtUpGroup(FramesAfterFilter);
    }

    /// <summary>
    /// The last unread row among the active ones decides. For unread, read, unread, read, the last
    /// unread index is 2, so the marker goes to 3. Without unread rows, -1 + 1 gives 0 and the
    /// marker is hidden.
    /// </summary>
    private void RefreshAllCaughtUpGroup(int inFrameDelay)
    {
        if (AllCaughtUpElement is null)
            return;
        // The player's own steps count as read, and can stand between the news.
        int unread = Items.Where(static item => item.layoutElement.isActive).ToList().FindLastIndex(static item => item.data.IsUnread) + 1;
        AllCaughtUpElement.SetActive(unread > 0);
        if (unread > 0)
            Layout.SetSiblingIndex(AllCaughtUpElement, unread);
        Layout.SetDirty();
        // Several calls in quick succession lead to one refresh, after the last of them.
        _refreshWaiter?.Cancel();
        _refreshWaiter = WaitController.DoAfterFrames(inFrameDelay, RefreshRows).SetID(this);
    }

    private void RefreshRows()
    {
        foreach (var item in Items)
        {
            if (item.layoutElement.isActive)
                item.uiItem.OrNull()?.Refresh();
        }
    }
}
