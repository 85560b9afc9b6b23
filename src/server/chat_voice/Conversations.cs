/*
 * Answers the chat requests of clients and passes messages on to the sessions of those who take
 * part. A room's conversation is put together at each lookup from the players now in the room, and
 * its messages stay in the room's own list; private and transient conversations live in the store.
 * Requests that name a conversation first look it up for the asking player, which is also the
 * check of access: an outsider gets the same answer as for an unknown id. Players' messages and
 * residents' answers then take one path, which filters, stamps, keeps and sends them.
 */
using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>What players say to each other: in the room they are in, and among themselves.</summary>
[ServerPart]
internal sealed class Conversations(Store store, ChatLink link, Players players, People people, Relations relations, ChatFilter filter, ResidentTalk residents, TimeProvider time)
{
    /// <summary>
    /// A text of 1000 characters passes, one of 1001 doesn't. LongestText also bounds titles, and
    /// MostParticipants counts the creator too.
    /// </summary>
    private const int LongestText = 1000, MostParticipants = 20, LargestPage = 100, MostOfARoom = 500;
    /// <summary>
    /// Clients and the store use these words. The queries spell 'private' out, so a new value must
    /// be changed there too. OfRoom is never stored.
    /// </summary>
    private const string Private = "private", OfRoom = "room", Transient = "transient";

    /// <summary>Rooms have the conversations of this prefix and their number: they end with the room.</summary>
    internal const string RoomPrefix = "room";

    /// <summary>
    /// Milliseconds, shared by all conversations. Three messages within millisecond 5000 get 5000,
    /// 5001 and 5002, and a clock that is set back doesn't turn the order round.
    /// </summary>
    private long _lastSent;

    private sealed record Conversation(string Id, string Title, string Type, List<string> Participants);

    // --- Who talks where ----------------------------------------------------------------------------------------

    /// <returns>None for a conversation that the player has no part in.</returns>
    private Conversation? Find(string id, string uuid)
    {
        // The id "room12" works only while the asking player is in room 12. Nothing is read from
        // the store for it.
        if (players.Find(uuid)?.Room is { } room && id == RoomPrefix + room.Number)
            return new Conversation(id, "", OfRoom, [.. room.Players.Select(player => player.Uuid)]);
        // An unknown id yields an empty list, so it ends in null just like a conversation of
        // others.
        var participants = store.List("SELECT uuid FROM participants WHERE conversation = ? ORDER BY rowid", row => row.GetString(0), id);
        return participants.Contains(uuid)
            ? store.First("SELECT title, type FROM conversations WHERE id = ?", row => new Conversation(id, row.GetString(0), row.GetString(1), participants), id)
            : null;
    }

    /// <summary>
    /// Checks nothing: Create has done so before. A GUID starts with a hexadecimal digit, so it
    /// can't be mistaken for an id with RoomPrefix.
    /// </summary>
    private Conversation Make(string title, string type, List<string> participants)
    {
        var made = new Conversation(Guid.NewGuid().ToString(), title, type, participants);
        store.Run("INSERT INTO conversations (id, title, type) VALUES (?, ?, ?)", made.Id, title, type);
        foreach (string uuid in participants)
            store.Run("INSERT INTO participants (conversation, uuid) VALUES (?, ?)", made.Id, uuid);
        return made;
    }

    /// <summary>
    /// Joins the participants twice, so that both players need a row, whoever began the
    /// conversation.
    /// </summary>
    private string? FindPrivate(string uuid, string other) => store.First("""
        SELECT c.id FROM conversations c
        JOIN participants a ON a.conversation = c.id AND a.uuid = ? JOIN participants b ON b.conversation = c.id AND b.uuid = ?
        WHERE c.type = 'private'
        """, row => row.GetString(0), uuid, other);

    /// <returns>Why these players cannot talk; none if they can.</returns>
    private string? Obstacle(string uuid, IEnumerable<string> others)
    {
        foreach (string other in others)
        {
            if (other == uuid || people.NameOf(other) is null)
                return "not_found";
            // The order of the arguments matters: a block in the other direction is no obstacle
            // here.
            if (relations.HasBlocked(other, uuid))
                return "not_allowed";
        }
        return null;
    }

    // --- Saying something ---------------------------------------------------------------------------------------

    [LinkRequest(ServerLink.Chat, "chat.postMessage")]
    public void Post(LinkSession session, JsonObject request)
    {
        string id = request.Text("conversationId"), text = request.Text("message");
        var conversation = Find(id, session.Uuid);
        // Null is ruled out first, since the later cases use the conversation. Private talks are
        // checked for blocks at each message, because a block can come after the talk was opened;
        // rooms and transient talks aren't.
        string? error = conversation is null ? "not_found"
            : text.Length is 0 or > LongestText ? "wrong_length"
            : conversation.Type == Private ? Obstacle(session.Uuid, conversation.Participants.Where(uuid => uuid != session.Uuid))
            : null;
        if (error is not null)
        {
            session.Send("chat.postMessage", new JsonObject { ["success"] = false, ["conversationId"] = id, ["error"] = error });
            return;
        }
        // The sender gets no separate answer: as a participant, they receive the same message as
        // the others, with "success" set to true.
        Say(conversation!, session.Uuid, text);
        if (players.Find(session.Uuid) is not { } player)
            return;
        // An answer in a room looks the conversation up again. Elsewhere it goes to the
        // participants as they were when the player wrote.
        if (conversation!.Type == OfRoom)
            residents.Hear(player, text, (resident, answer) => SayInRoom(player, id, resident, answer));
        else if (conversation.Participants.Find(uuid => uuid != session.Uuid && people.IsResident(uuid)) is { } resident)
            residents.Answer(player, text, resident, answer => Say(conversation, resident, answer));
    }

    private void SayInRoom(Player to, string id, string resident, string answer)
    {
        // If the player has left the room before the answer comes, Find gives null and the answer
        // is dropped.
        if (Find(id, to.Uuid) is { } conversation)
            Say(conversation, resident, answer);
    }

    private void Say(Conversation conversation, string source, string text)
    {
        var (mask, allowed) = filter.Judge(text);
        // Clients put messages in order by their times: no two may have the same.
        _lastSent = Math.Max(time.GetUtcNow().ToUnixTimeMilliseconds(), _lastSent + 1);
        // A forbidden text is emptied before it is kept or sent, so the words reach neither the
        // store, the room nor a listener.
        var message = new ChatMessage(source, allowed ? text : "", mask, allowed, DateTimeOffset.FromUnixTimeMilliseconds(_lastSent));
        if (conversation.Type != OfRoom)
        {
            store.Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, ?, ?, ?, ?)",
                conversation.Id, source, message.Text, mask, allowed, message.Sent.ToUnixTimeMilliseconds());
        }
        else if (RoomOf(conversation) is { } room)
        {
            room.Said.Add(message);
            // Each call adds one message, so removing one is enough to hold the limit.
            if (room.Said.Count > MostOfARoom)
                room.Said.RemoveAt(0);
        }
        // Participants without a session get nothing now, but can find a stored message when they
        // look back.
        foreach (var listener in link.Sessions)
        {
            if (!conversation.Participants.Contains(listener.Uuid))
                continue;
            var news = message.Describe();
            (news["success"], news["conversationId"], news["conversationType"]) = (true, conversation.Id, conversation.Type);
            listener.Send("chat.postMessage", news);
        }
    }

    /// <summary>
    /// A conversation doesn't refer to its room, so this searches for a participant who is still
    /// there. Null if all have left; then the message isn't kept.
    /// </summary>
    private Room? RoomOf(Conversation conversation) =>
        conversation.Participants.Select(uuid => players.Find(uuid)?.Room).FirstOrDefault(room => room is not null && conversation.Id == RoomPrefix + room.Number);

    // --- Looking back -------------------------------------------------------------------------------------------

    /// <summary>The newest messages but for some, the oldest first.</summary>
    private List<ChatMessage> Page(Conversation conversation, int skip, int count)
    {
        // With ten messages, a skip of 3 and a count of 4, SkipLast leaves 1 to 7 and TakeLast
        // gives 4 to 7.
        if (conversation.Type == OfRoom)
            return RoomOf(conversation) is { } room ? [.. room.Said.SkipLast(skip).TakeLast(count)] : [];
        // Newest first, so that LIMIT and OFFSET count from the newest end. Reversing then gives
        // the same order as in rooms.
        var page = store.List("SELECT source, text, mask, allowed, sent FROM messages WHERE conversation = ? ORDER BY number DESC LIMIT ? OFFSET ?",
            ChatMessage.Read, conversation.Id, count, skip);
        page.Reverse();
        return page;
    }

    /// <summary>A cursor tells how many newer messages there are before its page.</summary>
    [LinkRequest(ServerLink.Chat, "conversations.history")]
    public void LookBack(LinkSession session, JsonObject request)
    {
        var answer = new JsonObject { ["messages"] = new JsonArray() };
        if (Find(request.Text("conversationId"), session.Uuid) is { } conversation)
        {
            int size = PageSize(request), skip = Skipped(request);
            // The extra message shows whether there are older ones. With size 20 and cursor "40",
            // 21 messages lead to the cursor "60", and the extra one, the oldest and so the first,
            // is removed.
            var page = Page(conversation, skip, size + 1);
            if (page.Count > size)
            {
                answer["cursor"] = $"{skip + size}";
                page.RemoveAt(0);
            }
            // Only an explicit false leaves the messages out; the cursor is sent all the same.
            if ((bool?)request["include_messages"] != false)
                answer["messages"] = new JsonArray([.. page.Select(message => message.Describe())]);
        }
        session.Send("conversations.history", answer);
    }

    /// <summary>
    /// A missing size becomes 0 and then 1; 500 becomes 100.
    /// </summary>
    private static int PageSize(JsonObject request) => Math.Clamp((int?)request["pageSize"] ?? 0, 1, LargestPage);

    /// <summary>
    /// An unreadable or negative cursor starts at the newest entry.
    /// </summary>
    private static int Skipped(JsonObject request) => int.TryParse(request.Text("cursor"), out int skip) ? Math.Max(skip, 0) : 0;

    private JsonObject Describe(Conversation conversation)
    {
        var about = new JsonObject
        {
            ["conversation_id"] = conversation.Id, ["title"] = conversation.Title,
            ["participants"] = new JsonArray([.. conversation.Participants.Select(uuid => (JsonNode)uuid)]),
        };
        if (Page(conversation, 0, 1) is [var last])
            about["recent_message"] = last.Describe();
        return about;
    }

    /// <summary>Those among players, the liveliest first.</summary>
    [LinkRequest(ServerLink.Chat, "users.conversations")]
    public void List(LinkSession session, JsonObject request)
    {
        int size = PageSize(request), skip = Skipped(request);
        // The join with the messages drops conversations in which nothing was said yet.
        var ids = store.List("""
            SELECT c.id FROM conversations c JOIN participants p ON p.conversation = c.id AND p.uuid = ?
            JOIN (SELECT conversation, max(number) AS last FROM messages GROUP BY conversation) m ON m.conversation = c.id
            WHERE c.type = 'private' ORDER BY m.last DESC LIMIT ? OFFSET ?
            """, row => row.GetString(0), session.Uuid, size + 1, skip);
        // The extra id is the last here, so Take drops it. Find can't give null, because the query
        // returns only conversations with this player.
        var answer = new JsonObject { ["conversations"] = new JsonArray([.. ids.Take(size).Select(id => Describe(Find(id, session.Uuid)!))]) };
        if (ids.Count > size)
            answer["cursor"] = $"{skip + size}";
        session.Send("users.conversations", answer);
    }

    [LinkRequest(ServerLink.Chat, "conversations.get")]
    public void Get(LinkSession session, JsonObject request) => session.Send("conversations.get", Find(request.Text("conversationId"), session.Uuid) is { } conversation
        ? new JsonObject { ["success"] = true, ["conversation"] = Describe(conversation) }
        : Refusal("not_found"));

    private static JsonObject Refusal(string error) => new() { ["success"] = false, ["error"] = error };

    // --- Coming together ----------------------------------------------------------------------------------------

    /// <summary>Whoever is in a room talks there already; a third player joins only what somebody there asks them into.</summary>
    [LinkRequest(ServerLink.Chat, "conversations.addParticipant")]
    public void Add(LinkSession session, JsonObject request)
    {
        string id = request.Text("conversationId"), uuid = request.Text("participant");
        var answer = new JsonObject { ["conversationId"] = id, ["participant"] = uuid };
        var conversation = Find(id, session.Uuid);
        // For somebody who takes part already, neither branch runs: the answer has no error, and
        // no second row is stored.
        if (conversation is null)
            answer["error"] = "not_found";
        else if (!conversation.Participants.Contains(uuid))
        {
            // A talk between two stays one.
            if (conversation.Type != Transient || conversation.Participants.Count >= MostParticipants)
                answer["error"] = "not_allowed";
            else if (Obstacle(session.Uuid, [uuid]) is { } error)
                answer["error"] = error;
            else
                store.Run("INSERT INTO participants (conversation, uuid) VALUES (?, ?)", id, uuid);
        }
        session.Send("conversations.addParticipant", answer);
    }

    /// <summary>
    /// Only looks for a talk; Create is what makes one.
    /// </summary>
    [LinkRequest(ServerLink.Chat, "conversations.openPrivate")]
    public void OpenPrivate(LinkSession session, JsonObject request) => session.Send("conversations.openPrivate",
        FindPrivate(session.Uuid, request.Text("participant")) is { } id ? new JsonObject { ["success"] = true, ["conversationId"] = id } : Refusal("not_found"));

    [LinkRequest(ServerLink.Chat, "conversations.create")]
    public void Create(LinkSession session, JsonObject request)
    {
        string title = request.Text("title"), type = request.Text("conversationType");
        // Without an array the list is empty, which is refused below. Duplicates and the creator
        // are dropped, so they don't count towards the limits.
        List<string> others = [.. (request["participants"] as JsonArray ?? []).Select(uuid => (string?)uuid ?? "").Distinct().Where(uuid => uuid != session.Uuid)];
        // The && binds tighter than the ||: a private talk needs exactly one other player, a
        // transient one takes 1 to 19, which makes 20 with the creator.
        string? error = type is not (Private or Transient) || title.Length > LongestText || others.Count is 0 or >= MostParticipants || type == Private && others.Count != 1
            ? "wrong_request"
            : Obstacle(session.Uuid, others);
        if (error is not null)
        {
            session.Send("conversations.create", Refusal(error));
            return;
        }
        // Asking again for a private talk with the same player returns the existing id and ignores
        // the title. A transient one is new each time.
        string id = (type == Private ? FindPrivate(session.Uuid, others[0]) : null) ?? Make(title, type, [session.Uuid, .. others]).Id;
        session.Send("conversations.create", new JsonObject { ["success"] = true, ["conversationId"] = id, ["conversationType"] = type });
    }

    /// <summary>Keeps the link alive.</summary>
    [LinkRequest(ServerLink.Chat, "ping")]
    public void Ping(LinkSession session, JsonObject request) { }
}
