/*
 * Presents a conversation in a lazy list, which can give the same row another conversation later.
 * Setup starts ShowConversation, which hides the row, waits for the other player's data, fills the
 * labels and fades the row in. New messages and changes of the read state come through listeners
 * and refresh only their part. _lastEntry is the entry whose display text the row follows. The
 * subscription to it must end through LetGo before the entry is replaced or the row is reset or
 * destroyed.
 */
using Services.Chat;

/// <summary>A row for one conversation. Shows the other player and the last message.</summary>
public class UI_LazyListItem_ChatConversation : UI_LazyListItem<ChatConversationData>
{
    private const float FadeSeconds = 0.25f;

    [Authored] private KxTextLabel _participantNameText;
    [Authored] private KxTextLabel _lastChatMessageText;
    [Authored] private KxTextLabel _lastChatTimeText;
    [Authored] private Color _timeColorRead = Color.White;
    [Authored] private Color _timeColorUnread = Color.White;
    [Authored] private UI_OnlineStatus? _onlineStatus;
    [Authored] private Color _chatTextColorMe = Color.White;
    [Authored] private Color _chatTextColorOther = Color.White;

    /// <summary>
    /// Parts that are active only while the list is wider than the threshold. Those in _narrowOnly
    /// are active otherwise, so one of the two sets is shown at a time.
    /// </summary>
    [Authored] private List<SceneObject> _wideOnly = [];
    [Authored] private List<SceneObject> _narrowOnly = [];

    /// <summary>If the list is at most this wide, its rows leave the message out.</summary>
    [Authored] private float _compressedWidthThreshold = 420;

    /// <summary>The message that the row shows.</summary>
    private ChatEntry? _lastEntry;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<ChatConversationMessage>(OnChatMessage);
        this.Listen<ConversationReadStateChangedMessage>(OnConversationReadStateChanged);
    }

    public override void Setup(Action<UI_LazyListItem<ChatConversationData>> inOnClicked, ChatConversationData inData,
        UI_LazyItemList<ChatConversationData> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        ShowConversation(inData).FireAndForget();
    }

    private async Task ShowConversation(ChatConversationData conversation)
    {
        var group = Button.OrNull()?.CanvasGroup;
        // A row without a button or group skips the fading but still gets its texts.
        if (group.Exists())
            group.Alpha = 0;
        string other = conversation.OtherParticipant;
        // Cleared before the wait, so that the name of the previous conversation does not stay
        // beside the new one.
        _participantNameText.Text = "";
        var user = await UserManager.GetUserInfoAsync(other);
        // The row may have got another conversation while waiting.
        if (!this.Exists() || Data != conversation)
            return;
        _participantNameText.Text = Markup.Literal(user?.Name);
        // The last message is read after the wait, so one that arrived meanwhile is included.
        RefreshLastChatEntry(conversation.MostRecentMessage);
        _onlineStatus.OrNull()?.Setup(other).FireAndForget();
        if (group.Exists())
            group.TweenAlpha(1, FadeSeconds);
        RefreshCompression();
    }

    private void OnChatMessage(ChatConversationMessage message)
    {
        if (message.ConversationId == Data?.id)
            RefreshLastChatEntry(message.ChatEntry);
    }

    /// <summary>
    /// The entry can live longer than the row's use of it. If the subscription stayed, a change of
    /// the old entry would write its text into a row that shows another conversation by then.
    /// </summary>
    public override void ResetData()
    {
        LetGo();
        base.ResetData();
    }

    protected override void OnDestroy() => LetGo();

    /// <summary>
    /// Can be called repeatedly, because _lastEntry is null after the first call.
    /// </summary>
    private void LetGo()
    {
        if (_lastEntry is { } entry)
            entry.OnDisplayDataChanged -= OnDisplayDataChanged;
        _lastEntry = null;
    }

    /// <summary>The player may have switched the chat filter on or off.</summary>
    private void OnDisplayDataChanged(ChatEntry.ChatDisplayData data) => _lastChatMessageText.Text = data.DisplayMessage;

    /// <summary>
    /// Null means that the conversation has no message yet: the row shows the localized texts for
    /// that case, in white.
    /// </summary>
    private void RefreshLastChatEntry(ChatEntry? entry)
    {
        // Comes before the new subscription. It detaches the old entry and also keeps the row from
        // subscribing twice if the same entry is passed again.
        LetGo();
        _lastEntry = entry;
        if (entry is not null)
            entry.OnDisplayDataChanged += OnDisplayDataChanged;
        _lastChatMessageText.Text = entry?.DisplayData.DisplayMessage ?? LocalizationChartData.GetString(LocalizationDefDefines.CHAT_EMPTY);
        _lastChatTimeText.Text = entry?.GetTimeStampUIString() ?? LocalizationChartData.GetString(LocalizationDefDefines.CHAT_NEVER);
        _lastChatMessageText.Color = entry is null ? Color.White : entry.IsMe ? _chatTextColorMe : _chatTextColorOther;
        RefreshReadState();
    }

    private void OnConversationReadStateChanged(ConversationReadStateChangedMessage message)
    {
        if (message.ConversationId == Data?.id)
            RefreshReadState();
    }

    /// <summary>
    /// Unread conversations are bold and have the time in _timeColorUnread, read ones are normal
    /// with _timeColorRead. Without an entry the time stays white. Depends on _lastEntry, so
    /// RefreshLastChatEntry sets that first.
    /// </summary>
    private void RefreshReadState()
    {
        bool read = Data is { } conversation && !ChatManager.instance.OrFail().UnreadConversations.Contains(conversation.id);
        _lastChatTimeText.Style = _lastChatMessageText.Style = read ? FontStyle.Normal : FontStyle.Bold;
        _lastChatTimeText.Color = _lastEntry is null ? Color.White : read ? _timeColorRead : _timeColorUnread;
    }

    /// <summary>Rows show no selection, since a click opens the conversation.</summary>
    public override void MarkAsSelected(bool inIsSelected) => Button.OrNull()?.SetIsOnNoNotify(true);

    public void RefreshCompression()
    {
        // At a threshold of 420, a width of 420 counts as narrow and 421 as wide. Without a list
        // the width is null, the comparison is false, and the row is narrow.
        bool isWide = ItemList.OrNull()?.Layout.Rect.Width > _compressedWidthThreshold;
        foreach (var part in _wideOnly)
            part.SetActive(isWide);
        foreach (var part in _narrowOnly)
            part.SetActive(!isWide);
    }

    [NotYetUsed("For conversations that follow the text size of the chat.")]
    public void SetTextSize(int textSize) => _lastChatTimeText.FontSize = _lastChatMessageText.FontSize = _participantNameText.FontSize = textSize;
}
