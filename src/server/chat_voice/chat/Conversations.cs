using System.Globalization;
using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>Passes on and keeps what players write to each other.</summary>
[ServerPart]
internal sealed class Conversations(Store store, ChatLink link, Players players, People people, Relations relations, ChatFilter filter,
    ResidentTalk residents, TimeProvider time)
{
    private const int MaxTitle = 100, MaxParticipants = 20, MaxPageSize = 100, MaxSkip = 1_000_000;

    /// <summary>Older messages of a conversation are deleted.</summary>
    private const int MaxMessages = 500;

    /// <summary>The transient conversations of one maker; the oldest ends for a new one.</summary>
    private const int MaxTransient = 10;

    private static readonly long _day = (long)TimeSpan.FromDays(1).TotalMilliseconds;

    private readonly List<Conversation> _transient = [];
    private long _lastSent;

    internal static string IdOf(Room room) => "room" + room.Number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Returns null if the player doesn't take part in the conversation.</summary>
    private Conversation? Find(string id, string uuid)
    {
        if (players.Find(uuid)?.Room is { } room && id == IdOf(room))
            return new Conversation(id, "", ConversationTypes.Room, [.. room.Players.Select(player => player.Uuid)], room.Messages);
        if (_transient.Find(conversation => conversation.Id == id) is { } transient)
            return transient.Participants.Contains(uuid) ? transient : null;
        var participants = store.List("SELECT uuid FROM participants WHERE conversation = ? ORDER BY rowid", row => row.GetString(0), id);
        return participants.Contains(uuid)
            ? store.First("SELECT title FROM conversations WHERE id = ?",
                row => new Conversation(id, row.GetString(0), ConversationTypes.Private, participants, []), id)
            : null;
    }

    private string? FindPrivate(string uuid, string other) => store.First("""
        SELECT c.id FROM conversations c
        JOIN participants a ON a.conversation = c.id AND a.uuid = ? JOIN participants b ON b.conversation = c.id AND b.uuid = ?
        WHERE c.type = 'private'
        """, row => row.GetString(0), uuid, other);

    /// <summary>Returns the key of the reason why a player cannot write to these others; null if there is none.</summary>
    private string? FindObstacle(string uuid, IEnumerable<string> others)
    {
        foreach (string other in others)
        {
            if (other == uuid || people.NameOf(other) is null)
                return "not_found";
            if (relations.HasBlocked(other, uuid))
                return "not_allowed";
        }
        return null;
    }

    [LinkRequest(ServerLink.Chat, "chat.postMessage", Weight = ServiceLink.RequestsPerSecond / ChatRules.MessagesPerSecond)]
    public void Post(LinkSession session, JsonObject request)
    {
        string id = request.Text("conversationId"), text = PlayerText.Clean(request.Text("message"));
        var conversation = Find(id, session.Uuid);
        string? error = conversation is null ? "not_found"
            : string.IsNullOrWhiteSpace(text) || text.Length > ChatRules.LongestMessage ? "wrong_length"
            : conversation.Type == ConversationTypes.Private
                ? FindObstacle(session.Uuid, conversation.Participants.Where(uuid => uuid != session.Uuid))
            : null;
        if (error is not null)
        {
            session.Send("chat.postMessage", new JsonObject { ["success"] = false, ["conversationId"] = id, ["error"] = error });
            return;
        }
        // Residents don't answer what nobody may read.
        if (!Add(conversation!, session.Uuid, text) || players.Find(session.Uuid) is not { } player)
            return;
        if (conversation!.Type == ConversationTypes.Room)
            residents.Hear(player, text, (resident, answer) => AddAnswer(player, id, resident, answer));
        else if (conversation.Participants.Find(uuid => uuid != session.Uuid && people.IsResident(uuid)) is { } resident)
            residents.Answer(player, text, resident, answer => Add(conversation, resident, answer));
    }

    /// <summary>Lets a resident say something in the player's room. The text chooses the topic, as if the player had written it.</summary>
    internal void Prompt(Player player, string resident, string text)
    {
        if (player.Room is { } room)
            residents.Answer(player, text, resident, answer => AddAnswer(player, IdOf(room), resident, answer));
    }

    /// <summary>The player may have left the room before the resident answers.</summary>
    private void AddAnswer(Player to, string id, string resident, string answer)
    {
        if (Find(id, to.Uuid) is { } conversation)
            Add(conversation, resident, answer);
    }

    /// <returns>Whether others may read the message.</returns>
    private bool Add(Conversation conversation, string source, string text)
    {
        var (mask, isAllowed) = filter.Judge(text);
        // Clients sort messages by their times, so no two may have the same, also if the machine's clock was set back meanwhile.
        long sent = Math.Max(Now, _lastSent + 1);
        var written = new ChatMessage(source, isAllowed ? text : "", mask, isAllowed, DateTimeOffset.FromUnixTimeMilliseconds(sent));
        var message = Keep(conversation, written);
        _lastSent = message.Sent.ToUnixTimeMilliseconds();
        var news = message.ToJson();
        (news["success"], news["conversationId"], news["conversationType"]) = (true, conversation.Id, conversation.Type);
        byte[] frame = LinkSession.Write("chat.postMessage", news);
        foreach (var listener in link.Sessions)
        {
            if (conversation.Participants.Contains(listener.Uuid))
                listener.Send(frame);
        }
        return isAllowed;
    }

    private long Now => time.GetUtcNow().ToUnixTimeMilliseconds();

    /// <returns>The message with the time that its readers see.</returns>
    private ChatMessage Keep(Conversation conversation, ChatMessage message)
    {
        if (conversation.Type != ConversationTypes.Private)
        {
            conversation.Messages.Add(message);
            if (conversation.Messages.Count > MaxMessages)
                conversation.Messages.RemoveAt(0);
            return message;
        }
        long now = Now, sent = message.Sent.ToUnixTimeMilliseconds();
        store.Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, ?, ?, ?, ?)",
            conversation.Id, message.Source, message.Text, message.Mask, message.IsAllowed, sent > now + _day ? now : sent);
        store.Run("""
            DELETE FROM messages WHERE conversation = ? AND number <=
                (SELECT number FROM messages WHERE conversation = ? ORDER BY number DESC LIMIT 1 OFFSET ?)
            """, conversation.Id, conversation.Id, MaxMessages);
        var kept = ReadLast(conversation)!;
        return kept.Sent > message.Sent ? kept : message;
    }

    /// <summary>The newest message, with the same time as in <see cref="ReadPage"/>. Null if there is none.</summary>
    private ChatMessage? ReadLast(Conversation conversation)
    {
        if (conversation.Type != ConversationTypes.Private)
            return conversation.Messages.LastOrDefault();
        return store.First("""
            SELECT source, text, mask, allowed,
                number + COALESCE((SELECT MAX(sent - number) FROM messages WHERE conversation = ? AND sent <= ?), 0)
            FROM messages WHERE conversation = ? ORDER BY number DESC LIMIT 1
            """, ChatMessage.Read, conversation.Id, Now + _day, conversation.Id);
    }

    /// <summary>
    /// Returns a page of messages, the oldest first. The machine's clock may have been wrong when a message was stored, or may be wrong now. So
    /// messages with a time before that of an older one, or in the future, seem to follow the message before them at once. If a conversation begins
    /// with messages from the future, these seem very old: clients recognise messages by their times, so a later one must not change them.
    /// </summary>
    /// <param name="skip">How many newer messages to leave out.</param>
    private List<ChatMessage> ReadPage(Conversation conversation, int skip, int count)
    {
        if (conversation.Type != ConversationTypes.Private)
            return [.. conversation.Messages.SkipLast(skip).TakeLast(count)];
        var page = store.List("""
            SELECT source, text, mask, allowed, number + COALESCE(MAX(start) OVER (ORDER BY number), 0)
            FROM (SELECT *, CASE WHEN sent <= ? THEN sent - number END AS start FROM messages WHERE conversation = ?)
            ORDER BY number DESC LIMIT ? OFFSET ?
            """, ChatMessage.Read, Now + _day, conversation.Id, count, skip);
        page.Reverse();
        return page;
    }

    /// <summary>Sends older messages page by page. A page's cursor is the number of messages that are newer than the next page.</summary>
    [LinkRequest(ServerLink.Chat, "conversations.history")]
    public void SendHistory(LinkSession session, JsonObject request)
    {
        string id = request.Text("conversationId");
        var answer = new JsonObject { ["conversationId"] = id, ["messages"] = new JsonArray() };
        if (Find(id, session.Uuid) is { } conversation)
        {
            int size = PageSize(request), skip = Cursor(request);
            var page = ReadPage(conversation, skip, size + 1);
            if (page.Count > size)
            {
                answer["cursor"] = $"{skip + size}";
                page.RemoveAt(0);
            }
            if ((bool?)request["include_messages"] != false)
                answer["messages"] = new JsonArray([.. page.Select(message => message.ToJson())]);
        }
        session.Send("conversations.history", answer);
    }

    private static int PageSize(JsonObject request) => Math.Clamp((int?)request["pageSize"] ?? 0, 1, MaxPageSize);

    private static int Cursor(JsonObject request) =>
        int.TryParse(request.Text("cursor"), CultureInfo.InvariantCulture, out int skip) ? Math.Clamp(skip, 0, MaxSkip) : 0;

    private JsonObject Describe(Conversation conversation)
    {
        var json = new JsonObject
        {
            ["conversation_id"] = conversation.Id, ["title"] = conversation.Title,
            ["participants"] = new JsonArray([.. conversation.Participants.Select(uuid => (JsonNode)uuid)]),
        };
        if (ReadLast(conversation) is { } last)
            json["recent_message"] = last.ToJson();
        return json;
    }

    /// <summary>
    /// Sends the player's private conversations, those with the newest messages first. Those with residents whom the content no longer has are
    /// left out, because they would have no name.
    /// </summary>
    [LinkRequest(ServerLink.Chat, "users.conversations")]
    public void List(LinkSession session, JsonObject request)
    {
        int size = PageSize(request), skip = Cursor(request);
        var ids = store.List("""
            SELECT c.id FROM conversations c JOIN participants p ON p.conversation = c.id AND p.uuid = ?
            WHERE c.type = 'private' AND EXISTS (SELECT 1 FROM messages WHERE conversation = c.id)
            ORDER BY (SELECT max(number) FROM messages WHERE conversation = c.id) DESC LIMIT ? OFFSET ?
            """, row => row.GetString(0), session.Uuid, size + 1, skip);
        var answer = new JsonObject
        {
            ["conversations"] = new JsonArray([.. ids.Take(size).Select(id => Find(id, session.Uuid)!)
                .Where(known => known.Participants.TrueForAll(uuid => people.NameOf(uuid) is not null)).Select(Describe)]),
        };
        if (ids.Count > size)
            answer["cursor"] = $"{skip + size}";
        session.Send("users.conversations", answer);
    }

    [LinkRequest(ServerLink.Chat, "conversations.get")]
    public void Get(LinkSession session, JsonObject request) =>
        session.Send("conversations.get", Find(request.Text("conversationId"), session.Uuid) is { } conversation
            ? new JsonObject { ["success"] = true, ["conversation"] = Describe(conversation) }
            : Refuse("not_found"));

    private static JsonObject Refuse(string error) => new() { ["success"] = false, ["error"] = error };

    /// <summary>
    /// Adds a player to a conversation. Players in a room take part in its conversation already, and a private one stays between two.
    /// </summary>
    [LinkRequest(ServerLink.Chat, "conversations.addParticipant")]
    public void AddParticipant(LinkSession session, JsonObject request)
    {
        string id = request.Text("conversationId"), uuid = request.Text("participant");
        var answer = new JsonObject { ["conversationId"] = id, ["participant"] = uuid };
        var conversation = Find(id, session.Uuid);
        if (conversation is null)
            answer["error"] = "not_found";
        else if (!conversation.Participants.Contains(uuid))
        {
            if (conversation.Type != ConversationTypes.Transient || conversation.Participants.Count >= MaxParticipants)
                answer["error"] = "not_allowed";
            else if (FindObstacle(session.Uuid, [uuid]) is { } error)
                answer["error"] = error;
            else
                conversation.Participants.Add(uuid);
        }
        session.Send("conversations.addParticipant", answer);
    }

    [LinkRequest(ServerLink.Chat, "conversations.openPrivate")]
    public void OpenPrivate(LinkSession session, JsonObject request) => session.Send("conversations.openPrivate",
        FindPrivate(session.Uuid, request.Text("participant")) is { } id
            ? new JsonObject { ["success"] = true, ["conversationId"] = id } : Refuse("not_found"));

    [LinkRequest(ServerLink.Chat, "conversations.create")]
    public void Create(LinkSession session, JsonObject request)
    {
        string title = PlayerText.Clean(request.Text("title")), type = request.Text("conversationType");
        bool isPrivate = type == ConversationTypes.Private;
        List<string> others =
            [.. (request["participants"] as JsonArray ?? []).Select(uuid => (string?)uuid ?? "").Distinct().Where(uuid => uuid != session.Uuid)];
        bool isValid = (isPrivate ? others.Count == 1 : others.Count is > 0 and < MaxParticipants) && title.Length <= MaxTitle
            && (isPrivate || type == ConversationTypes.Transient);
        if ((isValid ? FindObstacle(session.Uuid, others) : "wrong_request") is { } error)
        {
            session.Send("conversations.create", Refuse(error));
            return;
        }
        string id = isPrivate ? FindPrivate(session.Uuid, others[0]) ?? MakePrivate(session.Uuid, others[0])
            : MakeTransient(title, [session.Uuid, .. others]);
        session.Send("conversations.create", new JsonObject { ["success"] = true, ["conversationId"] = id, ["conversationType"] = type });
    }

    private string MakePrivate(string uuid, string other)
    {
        string id = Guid.NewGuid().ToString();
        store.Run("INSERT INTO conversations (id, title, type) VALUES (?, '', 'private')", id);
        store.Run("INSERT INTO participants (conversation, uuid) VALUES (?, ?), (?, ?)", id, uuid, id, other);
        return id;
    }

    /// <param name="participants">The maker first.</param>
    private string MakeTransient(string title, List<string> participants)
    {
        var own = _transient.FindAll(conversation => conversation.Participants[0] == participants[0]);
        if (own.Count >= MaxTransient)
            _transient.Remove(own[0]);
        var made = new Conversation(Guid.NewGuid().ToString(), title, ConversationTypes.Transient, participants, []);
        _transient.Add(made);
        return made.Id;
    }

    /// <summary>Clients send this now and then to keep the link open.</summary>
    [LinkRequest(ServerLink.Chat, "ping")]
    public void Ping(LinkSession session, JsonObject request) { }
}
