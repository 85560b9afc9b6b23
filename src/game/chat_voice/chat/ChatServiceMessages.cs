/*
 * Turns the JSON that the chat service sends into typed messages. The name in RoutedMessage ties a
 * class to a command, which for several of them is also the cmd of a request in
 * ChatServiceRequests. Parsing happens during construction, and the fields are not reassigned
 * afterwards. Where a success flag is read, it decides which fields are filled and which stay
 * null, so listeners have to check before use.
 */
using System.Text.Json.Nodes;
using Services.Chat;

// The messages of the chat service. Messages without a required field are logged and don't reach any listener.

[RoutedMessage("sessions.start")]
public class ChatSessionStartMessage(JsonObject data) : PersistentServiceAuthResponse(data);

[RoutedMessage("chat.auth")]
public class ChatAuthMessage(JsonObject data) : PersistentServiceAuthResponse(data);

/// <summary>A new message in one of the player's conversations. The player may have written it.</summary>
[RoutedMessage("chat.postMessage")]
public class ChatConversationServiceMessage : ServiceMessage
{
    public readonly string? ConversationId;
    /// <summary>
    /// Null if the service reports a failure. ChatManager.OnChatConversationMessage then passes
    /// over the message.
    /// </summary>
    public readonly ChatEntry? ChatEntry;
    public readonly string? Error;

    public ChatConversationServiceMessage(JsonObject data) : base(data)
    {
        ConversationId = data.TextOrNone("conversationId");
        if (!data.Flag("success"))
            Error = data.Text("error");
        // Without the time of the newest message, nobody could tell later which ones were missed.
        else if ((ChatEntry = new ChatEntry(data)).timeStamp == default)
            throw new FormatException("A new chat message without a time.");
    }
}

[RoutedMessage("conversations.history")]
public class ChatConversationHistoryResponse : ServiceMessage
{
    /// <summary>Null if the service doesn't name it.</summary>
    public readonly string? ConversationId;

    /// <summary>The messages, the oldest first.</summary>
    public readonly List<ChatEntry> Messages;
    public readonly string? nextCursor;

    public ChatConversationHistoryResponse(JsonObject data) : base(data)
    {
        ConversationId = data.TextOrNone("conversationId");
        // OrderBy is stable, so messages with equal times keep the order in which they came. The
        // entries are given the ConversationId, which is why it is assigned first.
        Messages = [.. data.Objects("messages").Select(entry => new ChatEntry(entry, ConversationId)).OrderBy(static entry => entry.timeStamp)];
        nextCursor = data.TextOrNone("cursor");
    }
}

[RoutedMessage("conversations.openPrivate")]
public class ChatConversationOpenResponse : ServiceMessage
{
    public readonly string? ConversationId;
    public readonly string? Error;

    public ChatConversationOpenResponse(JsonObject data) : base(data)
    {
        // A failure may come without a reason, which leaves both fields null. ConversationId is
        // therefore the one to test for success.
        if (data.Flag("success"))
            ConversationId = data.Text("conversationId");
        else
            Error = data.TextOrNone("error");
    }
}

[RoutedMessage("conversations.addParticipant")]
public class ConversationAddResponse(JsonObject data) : ServiceMessage(data)
{
    /// <summary>
    /// No success flag is read here: Error alone tells of a failure, and
    /// ChatManager.JoinRoomConversation tries again on it. Field initialisers run before the base
    /// constructor, so they work from data only.
    /// </summary>
    public readonly string ConversationId = data.Text("conversationId");
    public readonly string Participant = data.Text("participant");
    public readonly string? Error = data.TextOrNone("error");
}

[RoutedMessage("conversations.create")]
public class ChatConversationCreateResponse : ServiceMessage
{
    public readonly string? ConversationId;
    public readonly string? ConversationType;
    public readonly string? Error;

    public ChatConversationCreateResponse(JsonObject data) : base(data)
    {
        if (data.Flag("success"))
            (ConversationId, ConversationType) = (data.Text("conversationId"), data.TextOrNone("conversationType"));
        else
            Error = data.TextOrNone("error");
    }
}

[RoutedMessage("conversations.get")]
public class ChatConversationGetResponse : ServiceMessage
{
    public readonly ChatConversationData? Conversation;
    public readonly string? Error;

    public ChatConversationGetResponse(JsonObject data) : base(data)
    {
        if (data.Flag("success"))
            Conversation = new ChatConversationData(data.Object("conversation"));
        else
            Error = data.TextOrNone("error");
    }
}

[RoutedMessage("users.conversations")]
public class ChatConversationListResponse(JsonObject data) : ServiceMessage(data)
{
    /// <summary>
    /// Keeps the order of the answer. ChatManager.RequestMissedMessages goes through it backwards,
    /// so that the latest conversation ends up first.
    /// </summary>
    public readonly ChatConversationData[] Conversations =
        [.. data.Objects("conversations").Select(static conversation => new ChatConversationData(conversation))];
    public readonly string? NextCursor = data.TextOrNone("cursor");
}

/// <summary>
/// The service sends these as numbers, which ChatConversationJoinedMessage casts, so the values
/// must not be renumbered.
/// </summary>
public enum ConversationPrivacy { Public = 0, Private = 1, Room = 2 }

/// <summary>The answer to the player's request to join a conversation.</summary>
[RoutedMessage("chat.convo.join")]
public class ChatConversationJoinedMessage : ServiceMessage, ITaggedMessage
{
    public enum ErrorValue { Unknown = 0, NotFound = 1, Privacy = 2 }

    public class ErrorInfo(ErrorValue value, ConversationPrivacy privacy)
    {
        public readonly ErrorValue Value = value;
        public readonly ConversationPrivacy Privacy = privacy;
    }

    public readonly ChatConversationData? Conversation;
    /// <summary>
    /// Exactly one of Conversation and Error is set.
    /// </summary>
    public readonly ErrorInfo? Error;

    public ChatConversationJoinedMessage(JsonObject data) : base(data)
    {
        if (data.Flag("success"))
        {
            Conversation = new ChatConversationData(data.Object("conversation"));
            return;
        }
        // The names of ErrorValue are matched with case. TryParse also accepts numbers: "2" gives
        // Privacy, while "7" parses but isn't defined and becomes Unknown, as does an unfamiliar
        // word.
        var value = Enum.TryParse(data.Text("error"), out ErrorValue known) && Enum.IsDefined(known) ? known : ErrorValue.Unknown;
        // Only a Privacy error looks at the privacy field, and without that field it counts as 0,
        // Public. Other errors get Private.
        Error = new ErrorInfo(value, value == ErrorValue.Privacy ? (ConversationPrivacy)((int?)data["privacy"] ?? 0) : ConversationPrivacy.Private);
    }

    /// <summary>
    /// A failed join has no conversation, so its tag is empty rather than the id that was asked
    /// for.
    /// </summary>
    public string GetTag() => Conversation?.id ?? "";
}

/// <summary>A player has left a conversation.</summary>
[RoutedMessage("chat.convo.leave")]
public class ChatConversationLeftMessage(JsonObject data) : ServiceMessage(data), ITaggedMessage
{
    public readonly string ConversationId = data.Text("conversationId");
    public readonly string UserUUID = data.Text("userUUID");

    public string GetTag() => ConversationId;
}
