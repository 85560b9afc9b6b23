using Services.Chat;

/// <summary>Lists the player's private conversations. The one with the latest message comes first.</summary>
public class UI_LazyItemList_ChatConversation : UI_LazyItemList<ChatConversationData>
{
    [Authored] private UI_LazyListItem_ChatConversation _listItemPrefab;
    [Authored] private UI_LazyListItemDetailPanel_ChatConversation? _detailPanel;

    private List<ChatConversationData> _dataItems = [];
    private bool _isSetup;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<CachedConversationAddedMessage>(OnConversationAdded);
        this.Listen<CachedConversationRemovedMessage>(OnConversationRemoved);
        // A conversation with something new moves to the top. It gets the new line right after this message.
        this.Listen<ChatConversationMessage>(message =>
        {
            if (message.ChatEntry.ConversationType == ConversationTypes.Private)
                this.DoNextFrame(SortAgain);
        });
    }

    private void SortAgain()
    {
        if (SceneObject.Active && _isSetup)
            FilterList(inInstant: true);
    }

    public override void Setup()
    {
        if (_dataItems.Count > 0)
            ClearAllData();
        _dataItems = [.. ChatManager.instance.OrFail().Conversations ?? []];
        _isSetup = false;
        base.Setup();
        _isSetup = true;
    }

    public void ManualSetup() => Setup();

    private void OnConversationAdded(CachedConversationAddedMessage message)
    {
        if (SceneObject.Active && _isSetup && !_dataItems.Contains(message.Conversation))
            AddItem(message.Conversation, inFromSetup: false, inSiblingIndex: 0);
    }

    private void OnConversationRemoved(CachedConversationRemovedMessage message)
    {
        if (SceneObject.Active && _isSetup)
            RemoveItem(message.Conversation);
    }

    /// <summary>
    /// Each new line changes the order. A click that was meant for the row that was there must not open a conversation with somebody else. Other
    /// clicks count, such as those in a shop that hides the list.
    /// </summary>
    protected override void SortData()
    {
        LazyListItem[] before = [.. Items];
        Sort(static (a, b) => ChatManager.ByLastMessage(a.data, b.data));
        if (_isSetup && !Items.SequenceEqual(before) && Pointers.IsOver(Layout.SceneObject))
            KxButton.IgnoreHastyPresses();
    }

    protected override UI_LazyListItem<ChatConversationData> GetListItemPrefab() => _listItemPrefab;
    protected override UI_LazyListItemDetailPanel<ChatConversationData>? GetDetailPanelReference() => _detailPanel;
    protected override List<ChatConversationData> GetDataItems() => _dataItems;
    protected override string GetDataItemName(ChatConversationData inData) => inData.id;

    public void RecalculateLayout()
    {
        Layout.SetDirty();
        foreach (var row in Pool?.GetAllLivingItems() ?? [])
        {
            if (row.Data is not null)
                ((UI_LazyListItem_ChatConversation)row).RefreshCompression();
        }
    }
}

public class UI_LazyListItemDetailPanel_ChatConversation : UI_LazyListItemDetailPanel<ChatConversationData>;
