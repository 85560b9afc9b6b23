using System.Text.RegularExpressions;
using Services.Chat;

/// <summary>Base of panels that show a conversation and send what the player writes.</summary>
public abstract partial class UI_ChatPanel : BehaviourBase
{
    private const int MAX_CHAT_ITEMS = 10000;
    protected const float FadeSeconds = 0.25f;
    private const int LongestTag = 7;

    [Authored] protected UI_LazyItemList_ChatEntry _itemList;
    [Authored] protected ScrollView _scrollRect;
    [Authored] protected InputField _chatInput;
    [Authored] private AlphaGroup? _scrollToBottomGroup;

    private bool _isAtBottom = true;

    /// <summary>True while the panel scrolls by itself.</summary>
    protected bool _ignoreScrollChanges;

    /// <summary>Whether the newest message is in view. The panel then also scrolls to the next one.</summary>
    public bool IsAtBottom
    {
        get => _isAtBottom;
        set
        {
            _isAtBottom = value;
            if (!_scrollToBottomGroup.Exists())
                return;
            Tweens.Kill(_scrollToBottomGroup);
            _scrollToBottomGroup.TweenAlpha(value ? 0 : 1, FadeSeconds);
            _scrollToBottomGroup.BlocksPointer = !value;
        }
    }

    protected override void OnCreate() => SpawnInitialChatItems().FireAndForget();

    protected override void OnEnable()
    {
        _chatInput.onSubmit.Add(SubmitChat);
        _chatInput.onChange.Add(OnValueChanged);
        if (_isAtBottom)
            SnapToBottom(false).FireAndForget();
    }

    protected override void OnDisable()
    {
        _chatInput.onSubmit.Remove(SubmitChat);
        _chatInput.onChange.Remove(OnValueChanged);
    }

    public void SelectInputField() => _chatInput.Activate();

    /// <summary>Does the same as Enter in the text field.</summary>
    [Callable]
    public void BtnClicked_SubmitChat()
    {
        if (SceneObject.Active)
            _chatInput.Submit();
    }

    public virtual void SubmitChat(string text)
    {
        if (text.Length == 0)
            return;
        string prepared = PrepareChatForSubmission(text);
        // The text is empty if it was only a tag.
        if (prepared.Length == 0 || DoChatSubmission(prepared))
            _chatInput.Text = "";
    }

    /// <summary>Replaces the words for emojis by the emojis.</summary>
    public virtual void OnValueChanged(string text)
    {
        string processed = ChatManager.instance.OrFail().ProcessEmojiChatCommands(text);
        if (processed != text)
            _chatInput.SetSilently(processed);
    }

    [GeneratedRegex("<.*?>")]
    private static partial Regex Tag { get; }

    /// <summary>Removes everything that looks like a tag. Three or more words in angle brackets stay.</summary>
    public virtual string PrepareChatForSubmission(string text)
    {
        foreach (Match match in Tag.Matches(text))
        {
            string tag = match.Value;
            if (tag.AsSpan().ContainsAny('/', '=', '#') || tag.Length <= LongestTag || tag.Count(char.IsWhiteSpace) < 2)
                text = text.Replace(tag, "");
        }
        return text;
    }

    /// <returns>False if the text can't be sent now. It then stays in the field.</returns>
    public virtual bool DoChatSubmission(string text) => true;
    public virtual void CreateChatConversation() { }

    public abstract Task SpawnInitialChatItems();

    public virtual void SpawnChatItem(ChatEntry entry, bool inFromSetup)
    {
        _itemList.AddItem(entry);
        while (_itemList.DataItems.Count > MAX_CHAT_ITEMS)
            _itemList.RemoveItem(_itemList.DataItems[0]);
        // Players always want to see their own line.
        if ((IsAtBottom || entry.IsMe) && !inFromSetup)
            SnapToBottom(false).FireAndForget();
    }

    public void SetTextSize(int textSize)
    {
        _itemList.SetTextSize(textSize);
        if (IsAtBottom)
            SnapToBottom(false).FireAndForget();
    }

    public virtual void RecalculateLayout()
    {
        _itemList.RefreshItemSizes();
        if (IsAtBottom)
            SnapToBottom(false).FireAndForget();
    }

    [Callable]
    public virtual void OnScrollPositionChanged(Vector2 position)
    {
        if (!_ignoreScrollChanges)
            UpdateIsAtBottom();
    }

    private void UpdateIsAtBottom()
    {
        bool isAtBottom = _scrollRect.VerticalPosition <= 0.01f || !HasMoreThanFits;
        if (isAtBottom != _isAtBottom)
            IsAtBottom = isAtBottom;
    }

    protected bool HasMoreThanFits => _scrollRect.Content.OrNull() is { } content && content.Height > _scrollRect.Viewport.Height + 0.01f;

    [Callable]
    public virtual void BtnClicked_ScrollToBottom()
    {
        IsAtBottom = true;
        SnapToBottom(true).FireAndForget();
    }

    /// <summary>Scrolls to the newest message. Waits for the layout first, because it may still change the height of the list.</summary>
    public async Task SnapToBottom(bool instant)
    {
        _ignoreScrollChanges = true;
        if (!instant)
            await Pause.Frames(2);
        await SettleAtBottom();
        if (!this.Exists())
            return;
        _ignoreScrollChanges = false;
        IsAtBottom = true;
    }

    protected async Task SettleAtBottom(int mostAttempts = 100)
    {
        for (int i = 0; i < mostAttempts && this.Exists() && SceneObject.Active && _scrollRect.VerticalPosition > 0.001f && HasMoreThanFits; i++)
        {
            _scrollRect.VerticalPosition = 0;
            _scrollRect.Velocity = Vector2.Zero;
            await Pause.Frames(3);
        }
    }
}
