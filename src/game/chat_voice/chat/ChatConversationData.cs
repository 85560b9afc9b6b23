using System.Text.Json.Nodes;
using Kx.Waiters;

namespace Services.Chat;

/// <summary>
/// A conversation, with a stretch of what was said in it. Messages are counted from the newest, which is 0; the stretch
/// moves along that count as the player scrolls.
/// </summary>
public class ChatConversationData
{
    /// <summary>Entries a page of the history.</summary>
    public const int PAGE_SIZE = 50;
    public const int MAX_PAGES = 6;

    public string id;
    public string title;
    public List<string> participants;

    /// <summary>The oldest first.</summary>
    public List<ChatEntry> messages;

    /// <summary>The number of the newest one that is held; above 0 once the player has scrolled far back.</summary>
    private int _cacheStartIndex;
    private readonly float _cacheCooldown = 1;
    private bool _canUpdateCache = true;
    private bool _hasOldestMessages;

    public event Action<ChatEntry>? OnCachedMessageAdded;
    public event Action<ChatEntry>? OnCachedMessageRemoved;

    /// <summary>Of each page that was asked for; none stands for a page that does not exist.</summary>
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
    public ChatEntry? MostRecentMessage => _mostRecentMessage ??= messages.LastOrDefault();

    /// <summary>The other one of a talk between two.</summary>
    public string OtherParticipant => participants.Find(static uuid => uuid != UserManager.Me?.UUID) ?? "";

    public Task InitializeChatEntries() => Task.WhenAll(messages.ToArray().Select(static entry => entry.RefreshDisplayData()));

    // --- History ------------------------------------------------------------------------------------------------

    /// <summary>Gets a page of what was said before, or after, the messages that are held.</summary>
    /// <returns>Whether there was one.</returns>
    public async Task<bool> RequestAdditionalChats(bool getOlder)
    {
        if (!_canUpdateCache || (getOlder ? _hasOldestMessages : _cacheStartIndex == 0))
            return false;
        _canUpdateCache = false;
        int page = Math.Max(getOlder ? (_cacheStartIndex + messages.Count) / PAGE_SIZE : (_cacheStartIndex - PAGE_SIZE) / PAGE_SIZE, 0);
        if (await GetCursor(page) is not { } cursor)
        {
            _canUpdateCache = _hasOldestMessages = true;
            return false;
        }
        if (await ChatSrvHandler.RequestConversationHistory(id, cursor, PAGE_SIZE, true) is not { } answer)
        {
            Dbg.LogError("Conversation History Request Failed");
            _canUpdateCache = true;
            return false;
        }
        List<ChatEntry> found = [.. answer.Messages];
        if (getOlder)
            _hasOldestMessages = found.Count < PAGE_SIZE;
        Merge(found);
        ConstrainCachedChats(getOlder, true);
        await Task.WhenAll(found.Select(static entry => entry.RefreshDisplayData()));
        WaitController.DoAfterWait(_cacheCooldown, () => _canUpdateCache = true);
        return true;
    }

    /// <summary>Adds what is not held yet: pages overlap, and something may have been said while this one was on its way.</summary>
    private void Merge(List<ChatEntry> page)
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
            if (await ChatSrvHandler.RequestConversationHistory(id, last, PAGE_SIZE, false) is not { } answer)
            {
                Dbg.LogError("Error Getting Cursor");
                return null;
            }
            // Something new was said meanwhile: the pages have shifted.
            if (_cursors.Count == 0)
                return await GetCursor(pageIndex);
            _cursors.Add(string.IsNullOrEmpty(answer.nextCursor) ? null : answer.nextCursor);
        }
        return _cursors[pageIndex];
    }

    /// <summary>Lets go of messages at the other end once there are too many.</summary>
    /// <param name="reportRemovals">They are always told of.</param>
    public void ConstrainCachedChats(bool getOlder, bool reportRemovals)
    {
        while (messages.Count > PAGE_SIZE * MAX_PAGES)
        {
            int at = getOlder ? messages.Count - 1 : 0;
            var removed = messages[at];
            messages.RemoveAt(at);
            _cacheStartIndex += getOlder ? 1 : -1;
            if (!getOlder)
                _hasOldestMessages = false;
            OnCachedMessageRemoved?.Invoke(removed);
        }
    }

    // --- News ---------------------------------------------------------------------------------------------------

    public void OnChatMessage(ChatEntry entry)
    {
        if (entry.conversationId != id)
            return;
        // All older messages have another number from now on.
        _cursors.Clear();
        _mostRecentMessage = entry;
        if (_cacheStartIndex > 0)
        {
            _cacheStartIndex++;
            return;
        }
        // A page of the history has been quicker.
        if (messages.Exists(known => known.Identity == entry.Identity))
            return;
        messages.Add(entry);
        OnCachedMessageAdded?.Invoke(entry);
        ConstrainCachedChats(false, true);
        _cacheStartIndex = 0;
    }
}
