using System.Text.Json.Nodes;
using Kx.Waiters;

namespace Services.Chat;

/// <summary>
/// A conversation and a part of its messages, which changes as the player scrolls. Messages are numbered from the newest, which
/// is 0.
/// </summary>
public class ChatConversationData
{
    /// <summary>The number of messages in a page of the history.</summary>
    public const int PAGE_SIZE = 50;
    public const int MAX_PAGES = 6;

    public string id;
    public string title;
    public List<string> participants;

    /// <summary>The loaded messages, the oldest first.</summary>
    public List<ChatEntry> messages;

    /// <summary>The number of the newest loaded message. Above 0 if the player has scrolled far back.</summary>
    private int _cacheStartIndex;
    private readonly float _cacheCooldown = 1;
    private bool _canUpdateCache = true;
    private bool _hasOldestMessages;

    public event Action<ChatEntry>? OnCachedMessageAdded;
    public event Action<ChatEntry>? OnCachedMessageRemoved;

    /// <summary>The server's cursor for each page; null for a page that doesn't exist.</summary>
    private readonly List<string?> _cursors = [];
    private ChatEntry? _mostRecentMessage;

    public ChatConversationData(JsonObject data)
    {
        (id, title) = (data.Text("conversation_id"), data.Text("title"));
        participants = [.. (data["participants"] as JsonArray ?? []).Select(static uuid => (string?)uuid ?? "")];
        messages = [.. data.Objects("messages").Select(static entry => new ChatEntry(entry))];
        if (data["recent_message"] is JsonObject recent)
            messages.Add(new ChatEntry(recent, id));
        _mostRecentMessage = messages.LastOrDefault();
    }

    public bool IsRoomChat => id.StartsWith("room", StringComparison.Ordinal);
    public bool HasAllMessages => _hasOldestMessages && _cacheStartIndex == 0;

    /// <summary>False if the newest messages were dropped, because the player has scrolled very far back.</summary>
    public bool HasNewest => _cacheStartIndex == 0;

    /// <summary>Whether messages before or after the loaded ones can be requested now.</summary>
    public bool CanRequest(bool older) => _canUpdateCache && (older ? !_hasOldestMessages : _cacheStartIndex > 0);
    public ChatEntry? MostRecentMessage => _mostRecentMessage ??= messages.LastOrDefault();

    /// <summary>The other player of a private conversation.</summary>
    public string OtherParticipant => participants.Find(static uuid => uuid != UserManager.Me?.UUID) ?? "";

    public Task InitializeChatEntries() => Task.WhenAll(messages.ToArray().Select(static entry => entry.RefreshDisplayData()));

    /// <summary>Loads the next older or newer messages.</summary>
    /// <returns>Whether there were any.</returns>
    public async Task<bool> RequestAdditionalChats(bool getOlder)
    {
        if (!CanRequest(getOlder))
            return false;
        _canUpdateCache = false;
        int session = ChatSrvHandler.Session;
        // The page with the next missing message. Some of its messages may be loaded already.
        int page = (getOlder ? _cacheStartIndex + messages.Count : _cacheStartIndex - 1) / PAGE_SIZE;
        if (await GetCursor(page) is not { } cursor)
        {
            _canUpdateCache = true;
            // Without an answer, nobody knows whether there are older messages.
            _hasOldestMessages |= getOlder && _cursors is [.., null];
            return false;
        }
        if (await ChatSrvHandler.RequestConversationHistory(id, cursor, PAGE_SIZE, true) is not { } answer)
        {
            ChatSrvHandler.ReportSilence(session, "Conversation History Request Failed");
            _canUpdateCache = true;
            return false;
        }
        List<ChatEntry> found = [.. answer.Messages];
        if (getOlder)
            _hasOldestMessages = found.Count < PAGE_SIZE;
        Merge(found);
        if (!getOlder)
            _cacheStartIndex = Math.Max(_cacheStartIndex - found.Count, 0);
        ConstrainCachedChats(getOlder, true);
        await Task.WhenAll(found.Select(static entry => entry.RefreshDisplayData()));
        WaitController.DoAfterWait(_cacheCooldown, () => _canUpdateCache = true);
        return true;
    }

    /// <summary>Loads the newest messages again if they were dropped.</summary>
    public async Task ReturnToNewest()
    {
        if (HasNewest)
            return;
        // A page that is still on its way would leave a gap.
        await Pause.Until(() => _canUpdateCache);
        if (HasNewest)
            return;
        var (shown, start) = (messages.ToList(), _cacheStartIndex);
        messages.Clear();
        (_cacheStartIndex, _hasOldestMessages) = (0, false);
        await RequestAdditionalChats(getOlder: true);
        if (messages.Count > 0)
            return;
        // Without an answer, the player keeps what was there.
        messages.AddRange(shown);
        _cacheStartIndex = start;
    }

    /// <summary>Requests the messages after the last known one. They are not added to the conversation yet.</summary>
    public async Task<List<ChatEntry>> RequestMissedChats()
    {
        var last = MostRecentMessage?.timeStamp;
        List<ChatEntry> missed = [];
        for (string? cursor = ""; cursor is not null;)
        {
            if (await ChatSrvHandler.RequestConversationHistory(id, cursor, PAGE_SIZE, true) is not { } answer)
                return [];
            var page = answer.Messages.FindAll(entry => last is null || entry.timeStamp > last);
            missed.InsertRange(0, page);
            cursor = last is null || page.Count < answer.Messages.Count || string.IsNullOrEmpty(answer.nextCursor) ? null : answer.nextCursor;
        }
        return missed;
    }

    /// <summary>Adds the messages that aren't loaded yet, and removes the others from the page.</summary>
    internal void Merge(List<ChatEntry> page)
    {
        var held = messages.Select(static entry => entry.Identity).ToHashSet();
        page.RemoveAll(entry => held.Contains(entry.Identity));
        List<ChatEntry> all = [.. page.Concat(messages).OrderBy(static entry => entry.timeStamp)];
        messages.Clear();
        messages.AddRange(all);
    }

    public async Task<string?> GetCursor(int pageIndex)
    {
        if (_cursors.Count == 0)
            _cursors.Add("");
        while (pageIndex >= _cursors.Count)
        {
            if (_cursors[^1] is not { } last)
                return null;
            int session = ChatSrvHandler.Session;
            if (await ChatSrvHandler.RequestConversationHistory(id, last, PAGE_SIZE, false) is not { } answer)
            {
                ChatSrvHandler.ReportSilence(session, "Error Getting Cursor");
                return null;
            }
            // A new message has arrived meanwhile, so all pages have shifted.
            if (_cursors.Count == 0)
                return await GetCursor(pageIndex);
            _cursors.Add(string.IsNullOrEmpty(answer.nextCursor) ? null : answer.nextCursor);
        }
        return _cursors[pageIndex];
    }

    /// <summary>Drops messages if there are too many: the newest ones while the player scrolls up, otherwise the oldest ones.</summary>
    /// <param name="getOlder">Whether the player scrolls up.</param>
    /// <param name="reportRemovals">Not used: removals are always reported.</param>
    public void ConstrainCachedChats(bool getOlder, bool reportRemovals)
    {
        while (messages.Count > PAGE_SIZE * MAX_PAGES)
        {
            int at = getOlder ? messages.Count - 1 : 0;
            var removed = messages[at];
            messages.RemoveAt(at);
            if (getOlder)
                _cacheStartIndex++;
            else
                _hasOldestMessages = false;
            OnCachedMessageRemoved?.Invoke(removed);
        }
    }

    public void OnChatMessage(ChatEntry entry)
    {
        if (entry.conversationId != id)
            return;
        // Each cursor leads to a page of the history. The new message has moved all pages.
        _cursors.Clear();
        _mostRecentMessage = entry;
        if (_cacheStartIndex > 0)
        {
            _cacheStartIndex++;
            return;
        }
        // The message may have arrived with a page of the history already.
        if (messages.Exists(known => known.Identity == entry.Identity))
            return;
        messages.Add(entry);
        OnCachedMessageAdded?.Invoke(entry);
        ConstrainCachedChats(false, true);
    }
}
