using Kx.Debug;
using Services.Chat;

// Private conversations.
public partial class ChatManager
{
    private Task _conversationsLoad = Task.CompletedTask;

    /// <summary>False if the service hasn't answered the request for the conversations.</summary>
    private bool _hasConversations;

    /// <summary>The conversation that is open in the chat window.</summary>
    private ChatConversationData? _conversationBeingRead;

    /// <summary>The conversation that the player sees. Null while the chat is hidden, for example during a game.</summary>
    public ChatConversationData? ConversationBeingRead => HideHUDCommand.IsHidden(nameof(UI_Window_Chat)) ? null : _conversationBeingRead;

    private async Task LoadConversations()
    {
        var loaded = await GetConversations();
        if (!this.Exists())
            return;
        _hasConversations = loaded is not null;
        _cachedConversations = loaded ?? _cachedConversations ?? [];
        _cachedConversations.Sort(ByLastMessage);
        if (loaded is not null)
            FindUnread(loaded);
    }

    /// <summary>Compares conversations by their latest messages. Conversations without messages come last.</summary>
    public static int ByLastMessage(ChatConversationData a, ChatConversationData b) => (a.MostRecentMessage, b.MostRecentMessage) switch
    {
        ({ } first, { } second) => second.timeStamp.CompareTo(first.timeStamp),
        (null, null) => string.Compare(a.id, b.id, StringComparison.CurrentCulture),
        (null, _) => 1,
        _ => -1,
    };

    /// <returns>Null if the service doesn't answer.</returns>
    [DebugButton("Get Conversations", "Chat")]
    public async Task<List<ChatConversationData>?> GetConversations()
    {
        if (_cachedConversations is not null || !await UntilConnected())
            return _cachedConversations;
        int session = ChatSrvHandler.Session;
        if (await ChatSrvHandler.RequestConversations("", CONVERSATION_CACHE_SIZE) is not { } answer)
        {
            if (this.Exists() && session == ChatSrvHandler.Session)
                LogError("GetConversationsError: Request conversations response was null!");
            return null;
        }
        await Task.WhenAll(answer.Conversations.Select(static conversation => conversation.InitializeChatEntries()));
        // Conversations that were added while waiting stay in the list.
        var others = (_cachedConversations ?? []).Where(known => !answer.Conversations.Any(found => found.id == known.id));
        _cachedConversations = [.. others, .. answer.Conversations];
        foreach (var conversation in answer.Conversations)
            CoreMessageManager.SendMessage(new CachedConversationAddedMessage(conversation));
        return _cachedConversations;
    }

    /// <param name="inConvoId">The id of the conversation.</param>
    /// <param name="inOnlyCheckCache">Only looks at conversations that are loaded already.</param>
    public async Task<ChatConversationData?> GetConversation(string inConvoId, bool inOnlyCheckCache)
    {
        if (Held(inConvoId) is { } held || inOnlyCheckCache)
            return Held(inConvoId);
        if ((await ChatSrvHandler.RequestConversation(inConvoId))?.Conversation is not { } found)
            return null;
        await found.InitializeChatEntries();
        await found.RequestAdditionalChats(getOlder: true);
        return found;
    }

    private ChatConversationData? Held(string id) => _cachedConversations?.Find(conversation => conversation.id == id)
        ?? Array.Find([_conversationBeingRead, _openConversation, _roomConversation], conversation => conversation?.id == id);

    /// <summary>Finds or creates the conversation with another player. If that isn't possible, a popup says so.</summary>
    public static async Task<ChatConversationData?> GetOrCreateConversation(string otherParticipantUUID)
    {
        var manager = instance.OrFail();
        string? id = (await ChatSrvHandler.RequestConversationWithUser(otherParticipantUUID))?.ConversationId;
        if (string.IsNullOrEmpty(id))
        {
            var created = await ChatSrvHandler.RequestConversationCreate(
                "", ConversationTypes.Private, UserManager.Me?.UUID ?? "", otherParticipantUUID);
            if (created?.Error == NotAllowed)
            {
                await TellOfRefusal(otherParticipantUUID);
                return null;
            }
            id = created?.ConversationId;
        }
        var conversation = string.IsNullOrEmpty(id) || !manager.Exists() ? null : await manager.GetConversation(id, false);
        // The answer to an earlier request may have come late.
        if (conversation?.participants.Contains(otherParticipantUUID) != true)
        {
            TellOfFailure();
            return null;
        }
        // A message from the other player may have loaded it at the same time.
        return manager._openConversation = manager.Held(conversation.id) ?? conversation;
    }

    /// <returns>The id of the new conversation. Null if the service refuses or doesn't answer.</returns>
    public static async Task<string?> CreateConversation(string name, string conversationType, string[] participants) =>
        (await ChatSrvHandler.RequestConversationCreate(name, conversationType, participants))?.ConversationId;

    [NotYetUsed("For conversations of more than two. The chat has no button for this yet.")]
    public static void InviteUserToConversation(string userUUID, string conversationId) =>
        ChatSrvHandler.RequestConversationAdd(conversationId, userUUID).FireAndForget();

    private async Task TakePrivate(string id, ChatEntry entry)
    {
        // A conversation that is loaded now contains the message already.
        var loaded = Held(id) is null ? await GetConversation(id, false) : null;
        // Another message or the player may have loaded it at the same time.
        var known = Held(id);
        known?.OnChatMessage(entry);
        known ??= loaded;
        if (known is null || !this.Exists())
            return;
        if (_cachedConversations?.Contains(known) != true)
            AddToList(known, entry);
        // The player may have closed the conversation right after writing.
        SetConversationUnreadState(id, isRead: entry.IsMe);
    }

    private void AddToList(ChatConversationData conversation, ChatEntry entry)
    {
        var list = _cachedConversations ??= [];
        while (list.Count >= CONVERSATION_CACHE_SIZE && LongestSilent(list) is { } silent)
        {
            list.Remove(silent);
            CoreMessageManager.SendMessage(new CachedConversationRemovedMessage(silent));
        }
        if (conversation.messages.Count == 0)
            conversation.OnChatMessage(entry);
        list.Insert(0, conversation);
        CoreMessageManager.SendMessage(new CachedConversationAddedMessage(conversation));
    }

    /// <summary>
    /// Returns the conversation whose last message is the oldest. One that the player is reading, or hasn't read yet, stays in the list.
    /// </summary>
    private ChatConversationData? LongestSilent(List<ChatConversationData> list) => list
        .Where(conversation => conversation.id != _conversationBeingRead?.id && !_unreadConversations.Contains(conversation.id))
        .Order(Comparer<ChatConversationData>.Create(ByLastMessage)).LastOrDefault();
}
