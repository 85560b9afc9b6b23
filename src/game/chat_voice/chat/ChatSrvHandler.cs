using static ChatServiceRequests;

/// <summary>
/// Sends requests to the chat service. Requests have no ids, but the service answers them in their order: an answer belongs to the
/// oldest waiting request that it fits.
/// </summary>
public static class ChatSrvHandler
{
    private const int Timeout = 10000;

    private static ChatPingRequest? _ping;

    private static ServiceMessage? _lastAnswer;

    /// <summary>Counts the sessions. A request of an earlier session gets no answer any more.</summary>
    public static int Session { get; private set; }

    /// <param name="fits">Tells whether a message can be the answer to this request.</param>
    private static async Task<T?> Ask<T>(PersistentServiceRequest request, Func<T, bool>? fits = null) where T : ServiceMessage
    {
        T? answer = null;
        int session = Session;
        double deadline = Clock.UnscaledTime + Timeout / 1000.0;
        // The bus calls listeners in the order of their registration, so the oldest request comes first.
        Action<T> listener = message =>
        {
            if (answer is null && session == Session && message != _lastAnswer && fits?.Invoke(message) != false)
                _lastAnswer = answer = message;
        };
        CoreMessageManager.AddListener(listener);
        NetworkManager.SendChatServiceRequest(request);
        await Pause.Until(() => answer is not null || session != Session || Clock.UnscaledTime >= deadline);
        CoreMessageManager.RemoveListener(listener);
        return answer;
    }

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
        Session++;
        NetworkManager.SendChatServiceRequest(new ChatStartSessionRequest
        {
            uuid = UserManager.Me?.UUID ?? "",
            auth_token = NetworkManager.autoLoginAuthToken ?? "",
        });
    }

    public static void Ping() => NetworkManager.SendChatServiceRequest(_ping ??= new ChatPingRequest());

    /// <summary>The answer is the player's own message, as all participants get it, or a refusal.</summary>
    public static Task<ChatConversationServiceMessage?> SendMessage(string message, string conversationId) =>
        Ask<ChatConversationServiceMessage>(new ChatMessageRequest { message = message, conversationId = conversationId },
            answer => answer.ConversationId == conversationId && answer.ChatEntry is null or { IsMe: true });

    /// <param name="conversationId">The conversation.</param>
    /// <param name="cursor">The page. Empty for the newest one.</param>
    /// <param name="pageSize">The number of messages in a page.</param>
    /// <param name="includeMessages">False to get only the cursor of the next page.</param>
    public static Task<ChatConversationHistoryResponse?> RequestConversationHistory(string conversationId, string cursor, int pageSize,
        bool includeMessages) =>
        Ask<ChatConversationHistoryResponse>(new ChatConversationHistoryRequest
        {
            conversationId = conversationId, pageSize = pageSize, cursor = cursor, include_messages = includeMessages,
        }, answer => answer.ConversationId is null || answer.ConversationId == conversationId);

    public static Task<ChatConversationOpenResponse?> RequestConversationWithUser(string otherParticipantUUID) =>
        Ask<ChatConversationOpenResponse>(new ChatConversationOpenPrivateRequest { participant = otherParticipantUUID });

    public static Task<ConversationAddResponse?> RequestConversationAdd(string conversationId, string playerUUID) =>
        Ask<ConversationAddResponse>(new ConversationAddRequest { conversationId = conversationId, participant = playerUUID },
            answer => answer.ConversationId == conversationId && answer.Participant == playerUUID);

    public static Task<ChatConversationCreateResponse?> RequestConversationCreate(
        string name, string conversationType, params string[] participants) =>
        Ask<ChatConversationCreateResponse>(
            new ConversationCreateRequest { title = name, participants = participants, conversationType = conversationType });

    public static Task<ChatConversationGetResponse?> RequestConversation(string conversationId) =>
        Ask<ChatConversationGetResponse>(new ConversationGetRequest { conversationId = conversationId },
            answer => answer.Conversation is null || answer.Conversation.id == conversationId);

    public static Task<ChatConversationListResponse?> RequestConversations(string cursor, int pageSize) =>
        Ask<ChatConversationListResponse>(new ConversationListRequest { pageSize = pageSize, cursor = cursor });

    [NotYetUsed("The chat has no button for this yet.")]
    public static void RequestConversationRename(string newTitle, string conversationId) =>
        NetworkManager.SendChatServiceRequest(new ConversationRenameRequest { conversation_id = conversationId, title = newTitle });

    [NotYetUsed("The chat has no button for this yet.")]
    public static void RequestConversationLeave(string conversationId) =>
        NetworkManager.SendChatServiceRequest(new ConversationLeaveRequest { conversation_id = conversationId });
}
