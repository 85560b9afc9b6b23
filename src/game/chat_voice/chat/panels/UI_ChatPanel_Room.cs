/*
 * Follows the room through RoomConversationChangedMessage. A message with the conversation already
 * shown loads its rows again, while a different one, or null, goes through Setup, which swaps list
 * and subscriptions. Submitted text reaches DoChatSubmission through the base class, and its
 * result decides whether the field is cleared.
 */
using Services.Chat;

/// <summary>Shows the chat of the room in which the player is.</summary>
public class UI_ChatPanel_Room : UI_ChatPanel_Conversation
{
    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<RoomConversationChangedMessage>(OnRoomChanged);
    }

    private void OnRoomChanged(RoomConversationChangedMessage message)
    {
        // The room's history has arrived.
        if (message.Conversation is { } conversation && conversation == _conversationData)
            SpawnInitialChatItems().FireAndForget();
        else
            Setup(message.Conversation);
    }

    public void Setup(ChatConversationData? conversation)
    {
        if (conversation == _conversationData)
            return;
        // Detach unsubscribes from the conversation in the field, so it must run before the field
        // changes, and Attach after.
        Detach();
        _itemList.Setup([]);
        _conversationData = conversation;
        if (conversation is null)
            return;
        SpawnInitialChatItems().FireAndForget();
        Attach();
    }

    protected override bool NeedsFirstPage(ChatConversationData conversation) => conversation.messages.Count == 0 && !conversation.HasAllMessages;

    public override bool DoChatSubmission(string text)
    {
        if (!text.StartsWith('/'))
            return _conversationData is { } conversation && ChatManager.SendMessage(text, conversation.id);
        ChatUtils.Action(text);
        return true;
    }
}
