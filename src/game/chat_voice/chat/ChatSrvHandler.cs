using static ChatServiceRequests;

/// <summary>
/// Sends requests to the chat service. Requests have no ids, so each one takes the next message of the right class as its answer.
/// </summary>
public static class ChatSrvHandler
{
    private const int Timeout = 10000;

    private static ChatPingRequest? _ping;

    private static Task<T?> Ask<T>(PersistentServiceRequest request) where T : ServiceMessage
    {
        NetworkManager.SendChatServiceRequest(request);
        return CoreMessageManager.AwaitMessage<T>(Timeout);
    }

    /// <summary>Logs in to the chat service. The connection calls this each time it has been established.</summary>
    public static void RequestSessionStart() => NetworkManager.SendChatServiceRequest(new ChatStartSessionRequest
    {
        uuid = UserManager.Me?.UUID ?? "",
        auth_token = NetworkManager.autoLoginAuthToken ?? "",
    });

    public static void Ping() => NetworkManager.SendChatServiceRequest(_ping ??= new ChatPingRequest());

    public static Task<ChatConversationServiceMessage?> SendMessage(string message, string conversationId) =>
        Ask<ChatConversationServiceMessage>(new ChatMessageRequest { message = message, conversationId = conversationId });

    /// <param name="conversationId">The conversation.</param>
    /// <param name="cursor">The page. Empty for the newest one.</param>
    /// <param name="pageSize">The number of messages in a page.</param>
    /// <param name="includeMessages">False to get only the cursor of the next page.</param>
    public static Task<ChatConversationHistoryResponse?> RequestConversationHistory(string conversationId, string cursor, int pageSize,
        bool includeMessages) =>
        Ask<ChatConversationHistoryResponse>(new ChatConversationHistoryRequest
        {
            conversationId = conversationId, pageSize = pageSize, cursor = cursor, include_messages = includeMessages,
        });

    public static Task<ChatConversationOpenResponse?> RequestConversationWithUser(string otherParticipantUUID) =>
        Ask<ChatConversationOpenResponse>(new ChatConversationOpenPrivateRequest { participant = otherParticipantUUID });

    public static Task<ConversationAddResponse?> RequestConversationAdd(string conversationId, string playerUUID) =>
        Ask<ConversationAddResponse>(new ConversationAddRequest { conversationId = conversationId, participant = playerUUID });

    public static Task<ChatConversationCreateResponse?> RequestConversationCreate(
        string name, string conversationType, params string[] participants) =>
        Ask<ChatConversationCreateResponse>(
            new ConversationCreateRequest { title = name, participants = participants, conversationType = conversationType });

    public static Task<ChatConversationGetResponse?> RequestConversation(string conversationId) =>
        Ask<ChatConversationGetResponse>(new ConversationGetRequest { conversationId = conversationId });

    public static Task<ChatConversationListResponse?> RequestConversations(string cursor, int pageSize) =>
        Ask<ChatConversationListResponse>(new ConversationListRequest { pageSize = pageSize, cursor = cursor });

    public static void RequestConversationRename(string newTitle, string conversationId) =>
        NetworkManager.SendChatServiceRequest(new ConversationRenameRequest { conversation_id = conversationId, title = newTitle });

    public static void RequestConversationLeave(string conversationId) =>
        NetworkManager.SendChatServiceRequest(new ConversationLeaveRequest { conversation_id = conversationId });
}
