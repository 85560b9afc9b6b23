using Services.Chat;

/// <summary>Shows a conversation with one other player.</summary>
public class UI_ChatPanel_Private : UI_ChatPanel_Conversation
{
    [Authored] private UI_OnlineStatus _onlineStatus;
    [Authored] private KxTextLabel _participantNameText;

    private string _otherUserId = "";

    public async Task Setup(ChatConversationData conversation)
    {
        _chatInput.Text = "";
        Detach();
        _itemList.Setup([]);
        ChatManager.instance.OrFail().MarkConversationAsOpen(conversation, true);
        _conversationData = conversation;
        SpawnInitialChatItems().FireAndForget();
        Attach();
        string other = _otherUserId = conversation.OtherParticipant;
        _onlineStatus.Setup(other).FireAndForget();
        _participantNameText.Text = "";
        var user = await UserManager.GetUserInfoAsync(other);
        // The panel may have got another conversation while waiting.
        if (user is not null && this.Exists() && other == _otherUserId)
            _participantNameText.Text = Markup.Literal(user.Name);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        StartRoutine(MarkAsOpen());
    }

    /// <summary>Waits a frame before it marks the conversation as read: until then, the panel may still hold the one that it showed last.</summary>
    private IEnumerator MarkAsOpen()
    {
        yield return null;
        ChatManager.instance.OrNull()?.MarkConversationAsOpen(_conversationData, true);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ChatManager.instance.OrNull()?.MarkConversationAsOpen(_conversationData, false);
    }

    protected override bool NeedsFirstPage(ChatConversationData conversation) => conversation.messages.Count <= 1 && !conversation.HasAllMessages;

    public override bool DoChatSubmission(string text)
    {
        if (!text.StartsWith('/'))
            return _conversationData is { } conversation && ChatManager.SendMessage(text, conversation.id, _otherUserId);
        ChatUtils.Action(text);
        return true;
    }
}
