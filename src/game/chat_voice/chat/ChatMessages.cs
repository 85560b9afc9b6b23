using Services.Chat;

// Messages that the chat sends to other features.

/// <summary>Sent for each new chat message, in the room or in a private conversation.</summary>
public class ChatConversationMessage(string conversationId, ChatEntry chatEntry) : Message
{
    public readonly string ConversationId = conversationId;
    public readonly ChatEntry ChatEntry = chatEntry;
}

/// <summary>Sent for each new chat message in the room. The message's tag is the id of the player who wrote it.</summary>
public class RoomConversationMessage(ChatEntry chatEntry) : TaggedMessage(chatEntry.sourceUUID)
{
    public readonly ChatEntry ChatEntry = chatEntry;
}

/// <summary>
/// Sent when the player has entered another room, and again when the room's history has loaded. The conversation is null if the room has no chat.
/// </summary>
public class RoomConversationChangedMessage(ChatConversationData? conversation) : Message
{
    public readonly ChatConversationData? Conversation = conversation;
}

public class CachedConversationAddedMessage(ChatConversationData conversation) : Message
{
    public readonly ChatConversationData Conversation = conversation;
}

public class CachedConversationRemovedMessage(ChatConversationData conversation) : Message
{
    public readonly ChatConversationData Conversation = conversation;
}

public class ConversationReadStateChangedMessage(string conversationId, bool isRead, int unreadCount) : Message
{
    public readonly string ConversationId = conversationId;
    public readonly bool IsRead = isRead;

    /// <summary>The number of conversations with unread messages.</summary>
    public readonly int UnreadCount = unreadCount;
}

/// <summary>The player wants to write to somebody while the chat is open already.</summary>
public class ConversationShownMessage : Message;
