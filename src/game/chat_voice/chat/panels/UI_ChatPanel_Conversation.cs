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

    protected ChatConversationData? _conversationData;
    private bool _requestingChats;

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
    }

    private void OnMessageAdded(ChatEntry entry) => SpawnChatItem(entry, false);
    private void OnMessageRemoved(ChatEntry entry) => _itemList.RemoveItem(entry);

    /// <summary>Shows the loading blocker while messages load, unless there is none.</summary>
    private static Task WithBlocker(Func<Task> work) =>
        UI_LoadingBlocker.instance.OrNull() is { } blocker ? blocker.BlockInputFor(work) : work();

    protected abstract bool NeedsFirstPage(ChatConversationData conversation);

    public override async Task SpawnInitialChatItems()
    {
        if (_conversationData is not { } conversation)
            return;
        if (NeedsFirstPage(conversation))
            await WithBlocker(() => conversation.RequestAdditionalChats(getOlder: true));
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
        // Without this check, the blocker would cover the screen at each turn of the wheel at an end.
        if (_requestingChats || _conversationData is not { } conversation || !conversation.CanRequest(older))
            return;
        _requestingChats = true;
        try
        {
            await WithBlocker(async () =>
            {
                if (await conversation.RequestAdditionalChats(older) && this.Exists() && _conversationData == conversation)
                    await OnChatChacheChanged(conversation, older);
            });
        }
        finally
        {
            _requestingChats = false;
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
        var seenFirst = older ? _itemList.DataItems.FirstOrDefault() : null;
        _itemList.Setup(conversation.messages);
        await Pause.Frames(2);
        if (!this.Exists())
            return;
        if (older)
        {
            // Keep the message in view that the player was reading.
            if (seenFirst is not null)
                _itemList.ScrollTo(seenFirst);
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
