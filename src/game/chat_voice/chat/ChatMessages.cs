using Services.Chat;

// What the chat tells the rest of the game.

/// <summary>Something was said in any conversation.</summary>
public class ChatConversationMessage(string conversationId, ChatEntry chatEntry) : Message
{
    public readonly string ConversationId = conversationId;
    public readonly ChatEntry ChatEntry = chatEntry;
}

/// <summary>Something was said in the room. The tag is the speaker.</summary>
public class RoomConversationMessage(ChatEntry chatEntry) : TaggedMessage(chatEntry.sourceUUID)
{
    public readonly ChatEntry ChatEntry = chatEntry;
}

/// <summary>The player is in another room, or in none that talks.</summary>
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

    /// <summary>Conversations with something new.</summary>
    public readonly int UnreadCount = unreadCount;
}
