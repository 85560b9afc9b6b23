/// <summary>Requests to the chat service. The names and the order of the fields are part of the protocol.</summary>
public static class ChatServiceRequests
{
    /// <summary>
    /// The answer arrives as ChatSessionStartMessage under the same command, and
    /// ChatManager.OnSessionStart needs its success before it treats the session as begun.
    /// </summary>
    public class ChatStartSessionRequest : PersistentServiceRequest
    {
        public string uuid = "";
        public string auth_token = "";

        public ChatStartSessionRequest() => cmd = "sessions.start";
    }

    /// <summary>
    /// Needs no fields of its own. ChatManager.KeepAlive pings about once a minute (60,000 ms)
    /// while connected.
    /// </summary>
    public class ChatPingRequest : PersistentServiceRequest
    {
        public ChatPingRequest() => cmd = "ping";
    }

    /// <summary>
    /// New messages from the service use this command too, see ChatConversationServiceMessage.
    /// </summary>
    public class ChatMessageRequest : PersistentServiceRequest
    {
        public string message = "";
        public string conversationId = "";

        public ChatMessageRequest() => cmd = "chat.postMessage";
    }

    public class ChatConversationHistoryRequest : PersistentServiceRequest
    {
        public string conversationId = "";
        public int pageSize;
        /// <summary>
        /// ChatManager.Post leaves this empty when it checks whether a message was stored before
        /// the link was lost.
        /// </summary>
        public string cursor = "";
        public bool include_messages;

        public ChatConversationHistoryRequest() => cmd = "conversations.history";
    }

    public class ChatConversationOpenPrivateRequest : PersistentServiceRequest
    {
        public string participant = "";

        public ChatConversationOpenPrivateRequest() => cmd = "conversations.openPrivate";
    }

    public class ConversationAddRequest : PersistentServiceRequest
    {
        public string conversationId = "";
        /// <summary>
        /// ChatManager.JoinRoomConversation passes the player's own UUID, so joining a room's chat
        /// means adding oneself.
        /// </summary>
        public string participant = "";

        public ConversationAddRequest() => cmd = "conversations.addParticipant";
    }

    public class ConversationCreateRequest : PersistentServiceRequest
    {
        public string title = "";
        public string[] participants = [];
        public string conversationType = "";

        public ConversationCreateRequest() => cmd = "conversations.create";
    }

    public class ConversationGetRequest : PersistentServiceRequest
    {
        public string conversationId = "";

        public ConversationGetRequest() => cmd = "conversations.get";
    }

    public class ConversationListRequest : PersistentServiceRequest
    {
        /// <summary>
        /// ChatManager.RequestMissedMessages asks for 20, its CONVERSATION_CACHE_SIZE.
        /// </summary>
        public int pageSize;
        public string cursor = "";

        public ConversationListRequest() => cmd = "users.conversations";
    }

    // Several requests have the same command. The service distinguishes them by their fields.

    public class ConversationRequest : PersistentServiceRequest
    {
        /// <summary>
        /// Spelled with an underscore, unlike conversationId in the requests above. As names belong
        /// to the protocol, the two spellings can't be unified here.
        /// </summary>
        public string conversation_id = "";

        public ConversationRequest() => cmd = "conversations";
    }

    public class ConversationRenameRequest : PersistentServiceRequest
    {
        public string conversation_id = "";
        /// <summary>
        /// Sets this request apart from ConversationRequest, which has the same command and
        /// conversation_id.
        /// </summary>
        public string title = "";

        public ConversationRenameRequest() => cmd = "conversations";
    }

    public class ConversationLeaveRequest : PersistentServiceRequest
    {
        public string conversation_id = "";

        public ConversationLeaveRequest() => cmd = "conversations";
    }

    public class RoomJoinRequest : PersistentServiceRequest
    {
        public int roomId;

        public RoomJoinRequest() => cmd = "room.join";
    }

    public class RoomLeaveRequest : PersistentServiceRequest
    {
        /// <summary>
        /// Leaving names the room by text, whereas RoomJoinRequest gives a number, so one can't
        /// stand in for the other.
        /// </summary>
        public string roomName = "";

        public RoomLeaveRequest() => cmd = "room.leave";
    }
}
