using System.Text.Json;
using Services.Chat;

// Which private conversations have unread messages. Those that others have written between two visits of the player count, too.
public partial class ChatManager
{
    /// <summary>For each conversation, when the last message was sent that the player has read on this device.</summary>
    private const string ReadKey = "ChatReadUntil";

    private readonly List<string> _unreadConversations = [];

    /// <summary>The ids of conversations with unread messages, in the order in which the first of these arrived.</summary>
    public IReadOnlyList<string> UnreadConversations => _unreadConversations;

    private static Dictionary<string, DateTime> LoadRead()
    {
        string stored = LocalSaveManager.instance.GetString(ReadKey, true);
        return stored.Length > 0 ? JsonSerializer.Deserialize<Dictionary<string, DateTime>>(stored)! : [];
    }

    private static void SaveRead(Dictionary<string, DateTime> read) =>
        LocalSaveManager.instance.SetString(ReadKey, JsonSerializer.Serialize(read), true);

    /// <summary>On a new device, nothing counts as unread at first.</summary>
    private void FindUnread(List<ChatConversationData> loaded)
    {
        bool isKnownDevice = LocalSaveManager.instance.HasKey(ReadKey, true);
        var before = LoadRead();
        var read = new Dictionary<string, DateTime>();
        foreach (var conversation in loaded)
        {
            if (conversation.MostRecentMessage is not { } last)
                continue;
            bool isRead = !isKnownDevice || last.IsMe || last.timeStamp <= before.GetValueOrDefault(conversation.id);
            read[conversation.id] = isRead ? last.timeStamp : before.GetValueOrDefault(conversation.id);
            if (!isRead)
                SetConversationUnreadState(conversation.id, false);
        }
        SaveRead(read);
    }

    private static void NoteRead(ChatConversationData conversation)
    {
        if (conversation.IsRoomChat || conversation.MostRecentMessage is not { } last)
            return;
        var read = LoadRead();
        if (read.TryGetValue(conversation.id, out var until) && until == last.timeStamp)
            return;
        read[conversation.id] = last.timeStamp;
        SaveRead(read);
    }

    public void MarkConversationAsOpen(ChatConversationData? conversation, bool isOpen)
    {
        if (conversation is null)
            return;
        if (isOpen)
            SetConversationUnreadState(conversation.id, true);
        // Nobody has seen yet what came while the chat was hidden.
        if (!_unreadConversations.Contains(conversation.id))
            NoteRead(conversation);
        _conversationBeingRead = isOpen ? conversation : null;
    }

    /// <summary>Marks a conversation as read or unread. The one that is visible in the chat window never becomes unread.</summary>
    public void SetConversationUnreadState(string conversationId, bool isRead)
    {
        bool isSame = isRead
            ? !_unreadConversations.Remove(conversationId)
            : conversationId == ConversationBeingRead?.id || _unreadConversations.Contains(conversationId);
        if (conversationId == ConversationBeingRead?.id)
            NoteRead(ConversationBeingRead);
        if (isSame)
            return;
        if (!isRead)
            _unreadConversations.Add(conversationId);
        CoreMessageManager.SendMessage(new ConversationReadStateChangedMessage(conversationId, isRead, _unreadConversations.Count));
    }
}
