using static ChatServiceRequests;

/// <summary>Sends requests to the chat service.</summary>
public static class ChatSrvHandler
{
    private static readonly ServiceQuestions _questions = new(NetworkManager.SendChatServiceRequest);

    private static ChatPingRequest? _ping;

    /// <inheritdoc cref="ServiceQuestions.Session"/>
    public static int Session => _questions.Session;

    /// <summary>Logs that a request got no answer. That is no error if the link was lost meanwhile: the next session has begun then.</summary>
    /// <param name="session">The <see cref="Session"/> in which the request was sent.</param>
    internal static void ReportSilence(int session, string problem)
    {
        if (session == Session)
            Dbg.LogError(problem);
    }

    /// <summary>Logs in to the chat service. The connection calls this each time it has been established.</summary>
    public static void RequestSessionStart()
    {
        _questions.BeginSession();
        NetworkManager.SendChatServiceRequest(new ChatStartSessionRequest
        {
            uuid = UserManager.Me?.UUID ?? "",
            auth_token = NetworkManager.autoLoginAuthToken ?? "",
        });
    }

    public static void Ping() => NetworkManager.SendChatServiceRequest(_ping ??= new ChatPingRequest());

    /// <summary>The answer is the player's own message, as all participants get it, or a refusal.</summary>
    public static Task<ChatConversationServiceMessage?> SendMessage(string message, string conversationId) =>
        _questions.Ask<ChatConversationServiceMessage>(new ChatMessageRequest { message = message, conversationId = conversationId },
            answer => answer.ConversationId == conversationId && answer.ChatEntry is null or { IsMe: true });

    /// <param name="conversationId">The conversation.</param>
    /// <param name="cursor">The page. Empty for the newest one.</param>
    /// <param name="pageSize">The number of messages in a page.</param>
    /// <param name="includeMessages">False to get only the cursor of the next page.</param>
    public static Task<ChatConversationHistoryResponse?> RequestConversationHistory(string conversationId, string cursor, int pageSize,
        bool includeMessages) =>
        _questions.Ask<ChatConversationHistoryResponse>(new ChatConversationHistoryRequest
        {
            conversationId = conversationId, pageSize = pageSize, cursor = cursor, include_messages = includeMessages,
        }, answer => answer.ConversationId is null || answer.ConversationId == conversationId);

    public static Task<ChatConversationOpenResponse?> RequestConversationWithUser(string otherParticipantUUID) =>
        _questions.Ask<ChatConversationOpenResponse>(new ChatConversationOpenPrivateRequest { participant = otherParticipantUUID });

    public static Task<ConversationAddResponse?> RequestConversationAdd(string conversationId, string playerUUID) =>
        _questions.Ask<ConversationAddResponse>(new ConversationAddRequest { conversationId = conversationId, participant = playerUUID },
            answer => answer.ConversationId == conversationId && answer.Participant == playerUUID);

    public static Task<ChatConversationCreateResponse?> RequestConversationCreate(
        string name, string conversationType, params string[] participants) =>
        _questions.Ask<ChatConversationCreateResponse>(
            new ConversationCreateRequest { title = name, participants = participants, conversationType = conversationType });

    public static Task<ChatConversationGetResponse?> RequestConversation(string conversationId) =>
        _questions.Ask<ChatConversationGetResponse>(new ConversationGetRequest { conversationId = conversationId },
            answer => answer.Conversation is null || answer.Conversation.id == conversationId);

    public static Task<ChatConversationListResponse?> RequestConversations(string cursor, int pageSize) =>
        _questions.Ask<ChatConversationListResponse>(new ConversationListRequest { pageSize = pageSize, cursor = cursor });

    [NotYetUsed("The chat has no button for this yet.")]
    public static void RequestConversationRename(string newTitle, string conversationId) =>
        NetworkManager.SendChatServiceRequest(new ConversationRenameRequest { conversation_id = conversationId, title = newTitle });

    [NotYetUsed("The chat has no button for this yet.")]
    public static void RequestConversationLeave(string conversationId) =>
        NetworkManager.SendChatServiceRequest(new ConversationLeaveRequest { conversation_id = conversationId });
}
