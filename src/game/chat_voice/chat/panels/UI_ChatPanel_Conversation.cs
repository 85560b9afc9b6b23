using Services.Chat;

/// <summary>
/// Base of the panels for the room and for private conversations. Shows new messages, and loads older ones when the player scrolls up.
/// </summary>
public abstract class UI_ChatPanel_Conversation : UI_ChatPanel
{
    private const float PullToPage = 50;
    private const float PageFadeSeconds = 0.15f;

    [Authored] private SceneObject _inputGroup;
    [Authored] private AlphaGroup _contentGroup;
    [Authored] private SceneObject _waiting;

    protected ChatConversationData? _conversationData;

    protected override void OnCreate() => _scrollRect.onPush.Add(ReadOn);

    protected override void OnDestroy() => Detach();

    protected override void OnEnable()
    {
        base.OnEnable();
        _inputGroup.SetActive(true);
    }

    protected void Attach()
    {
        if (_conversationData is not { } conversation)
            return;
        conversation.OnCachedMessageAdded += OnMessageAdded;
        conversation.OnCachedMessageRemoved += OnMessageRemoved;
    }

    protected void Detach()
    {
        if (_conversationData is not { } conversation)
            return;
        conversation.OnCachedMessageAdded -= OnMessageAdded;
        conversation.OnCachedMessageRemoved -= OnMessageRemoved;
        _waiting.OrNull()?.SetActive(false);
    }

    private void OnMessageAdded(ChatEntry entry) => SpawnChatItem(entry, false);
    private void OnMessageRemoved(ChatEntry entry) => _itemList.RemoveItem(entry);

    protected abstract bool NeedsFirstPage(ChatConversationData conversation);

    public override async Task SpawnInitialChatItems()
    {
        if (_conversationData is not { } conversation)
            return;
        if (NeedsFirstPage(conversation))
        {
            // The player can read what is there, and write, while the rest loads.
            _itemList.Setup(conversation.messages);
            await Load(conversation, older: true);
        }
        await conversation.ReturnToNewest();
        if (!this.Exists() || _conversationData != conversation)
            return;
        _itemList.Setup(conversation.messages);
        await SnapToBottom(false);
    }

    public override void BtnClicked_ScrollToBottom()
    {
        base.BtnClicked_ScrollToBottom();
        ReturnToNewest();
    }

    /// <summary>Players always want to see their own line.</summary>
    public override void SubmitChat(string text)
    {
        base.SubmitChat(text);
        if (text.Length > 0)
            ReturnToNewest();
    }

    private void ReturnToNewest()
    {
        if (_conversationData is { HasNewest: false })
            SpawnInitialChatItems().FireAndForget();
    }

    public override void OnScrollPositionChanged(Vector2 position)
    {
        base.OnScrollPositionChanged(position);
        if (_ignoreScrollChanges || _scrollRect.Content.OrNull() is not { } content)
            return;
        float place = content.AnchoredPosition.Y, seen = _scrollRect.Viewport.Height;
        if (place < -PullToPage)
            RequestAdditionalChats(older: true).FireAndForget();
        else if ((content.Height <= seen ? place : place + seen - content.Height) > PullToPage)
            RequestAdditionalChats(older: false).FireAndForget();
    }

    /// <summary>The wheel and keys stop at both ends. Players who go on there want to read on.</summary>
    private void ReadOn(Vector2 beyond)
    {
        if (!_ignoreScrollChanges)
            RequestAdditionalChats(older: beyond.Y < 0).FireAndForget();
    }

    private async Task RequestAdditionalChats(bool older)
    {
        if (_conversationData is not { } conversation || !conversation.CanRequest(older) || !await Load(conversation, older)
            || !this.Exists() || _conversationData != conversation)
            return;
        // Whoever has returned to the newest messages meanwhile stays there.
        if (older && IsAtBottom)
            await SpawnInitialChatItems();
        else
            await OnChatChacheChanged(conversation, older);
    }

    /// <summary>Loads a page in the background. On a poor line, that can take a minute.</summary>
    private async Task<bool> Load(ChatConversationData conversation, bool older)
    {
        _waiting.SetActive(true);
        try
        {
            return await conversation.RequestAdditionalChats(older);
        }
        finally
        {
            if (_conversationData == conversation)
                _waiting.OrNull()?.SetActive(false);
        }
    }

    private async Task OnChatChacheChanged(ChatConversationData conversation, bool older)
    {
        _ignoreScrollChanges = true;
        await Fade(0);
        if (!this.Exists())
            return;
        // The player may have gone to another room or conversation meanwhile.
        if (_conversationData != conversation)
        {
            _ignoreScrollChanges = false;
            Fade(1).FireAndForget();
            return;
        }
        var rows = _itemList.Layout.Rect;
        float height = rows.Height;
        _itemList.Setup(conversation.messages);
        await Pause.Frames(2);
        if (!this.Exists())
            return;
        if (older)
        {
            // What the player is reading stays in its place.
            _scrollRect.Compensate(new Vector2(0, rows.Height - height));
            _ignoreScrollChanges = false;
            IsAtBottom = false;
        }
        else
            await SnapToBottom(true);
        Fade(1).FireAndForget();
    }

    private Task Fade(float alpha)
    {
        Tweens.Kill(_contentGroup);
        _contentGroup.TweenAlpha(alpha, PageFadeSeconds);
        return Pause.Milliseconds((int)(PageFadeSeconds * 1000));
    }
}
