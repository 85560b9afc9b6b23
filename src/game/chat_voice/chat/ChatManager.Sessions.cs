using Services.Chat;

// Begins sessions with the chat service, and requests what was written while the link was away.
public partial class ChatManager
{
    /// <summary>The last session that the service has begun. 0 before the first.</summary>
    private int _session;
    private readonly SessionRetry _sessionRetry = new(ChatSrvHandler.RequestSessionStart);

    private bool HasSession => IsConnected && _session == ChatSrvHandler.Session;

    private void OnSessionStart(ChatSessionStartMessage message)
    {
        _sessionRetry.OnAnswer(message.Success);
        if (!message.Success)
            return;
        if (_session > 0)
            _catchUp = CatchUp(Task.WhenAll([_catchUp, .. _arrivals.Values]));
        _session = ChatSrvHandler.Session;
    }

    /// <summary>Messages that arrive meanwhile are handled afterwards, so that all of them keep their order.</summary>
    private async Task CatchUp(Task before)
    {
        await before;
        try
        {
            await _conversationsLoad;
            await RequestMissedMessages();
        }
        catch (Exception problem)
        {
            Dbg.LogException(problem, this);
        }
    }

    private async Task RequestMissedMessages()
    {
        if (_roomConversation is { } room)
            await AddMissedMessages(room);
        if (!_hasConversations)
        {
            _cachedConversations = null;
            await LoadConversations();
            return;
        }
        var answer = await ChatSrvHandler.RequestConversations("", CONVERSATION_CACHE_SIZE);
        // The conversation with the latest message is handled last, so it ends up first in the list.
        foreach (var found in answer?.Conversations.Reverse() ?? [])
        {
            if (!this.Exists())
                return;
            if (Held(found.id) is { } known)
                await AddMissedMessages(known);
            else if (found.MostRecentMessage is { } recent)
                await Announce(found.id, ConversationTypes.Private, recent);
        }
    }

    private async Task AddMissedMessages(ChatConversationData conversation)
    {
        var missed = await conversation.RequestMissedChats();
        foreach (var entry in missed.SkipLast(1))
        {
            await entry.RefreshDisplayData();
            conversation.OnChatMessage(entry);
        }
        if (missed.Count > 0 && this.Exists())
            await Announce(conversation.id, conversation.IsRoomChat ? ConversationTypes.Room : ConversationTypes.Private, missed[^1]);
    }

    private async Task Announce(string id, string type, ChatEntry entry)
    {
        entry.ConversationType = type;
        await entry.RefreshDisplayData();
        if (this.Exists())
            await Deliver(id, entry);
    }
}
