using Kx.Debug;
using Services.Chat;

/// <summary>Sends and receives chat messages, and keeps the conversations of the player.</summary>
public partial class ChatManager : SingletonManagerBase<ChatManager>
{
    private const int CONVERSATION_CACHE_SIZE = 20;
    private const int PingPause = 60_000;

    /// <summary>How often the game asks once more for the chat of a room.</summary>
    private const int MostRepeats = 5;

    /// <summary>A message whose sender's name takes longer is handled after those that follow it.</summary>
    private const float LongestWaitForName = 1;

    /// <summary>For so many seconds, a lost line waits for the player's return.</summary>
    private const float LongestAbsence = 60;

    private const string NotAllowed = "not_allowed";

    private ChatConversationData? _roomConversation;

    /// <summary>
    /// What was said in this room, as far as it has loaded. After a lost connection, the room can get a new, empty conversation. These messages
    /// are then added to it once it has loaded.
    /// </summary>
    private ChatConversationData? _loadedRoomConversation;

    /// <summary>The last room that the player has joined. Null without a connection to the game server.</summary>
    private RoomJoinSuccessMessage? _lastRoom;

    /// <summary>Counts the rooms that the player has entered. After a lost connection, the player is still in the same one.</summary>
    private int _visit;

    /// <summary>The private conversation that was requested last.</summary>
    private ChatConversationData? _openConversation;

    /// <summary>Null until the conversations have loaded.</summary>
    private List<ChatConversationData>? _cachedConversations;
    private ChatThrottler? _chatThrottler;

    /// <summary>For each conversation, the handling of its last message. The next one waits for it.</summary>
    private readonly Dictionary<string, Task> _arrivals = [];

    /// <summary>The last request for messages that were missed without a connection. Later messages wait for it.</summary>
    private Task _catchUp = Task.CompletedTask;

    public ChatConversationData? RoomConversation => _roomConversation;

    /// <summary>The latest private conversations of the player.</summary>
    public List<ChatConversationData>? Conversations => _cachedConversations;

    private static bool IsConnected => NetworkManager.ChatServiceConnection is { IsConnected: true };

    public override void Init()
    {
        base.Init();
        this.ListenForBlocks((uuid, _) => RefreshEntriesOf(uuid));
        this.Listen<ChatFilterSettingChangedMessage>(OnChatFilterSettingChanged);
        this.Listen<LoginCompleteMessage>(OnLoginComplete);
        this.Listen<RoomJoinSuccessMessage>(OnRoomJoin);
        this.Listen<Server.ServerConnectionLostMessage>(_ => _lastRoom = null);
        // When the chat shows again, the player sees what has come meanwhile.
        this.Listen<HideHUDCommand>(_ => MarkConversationAsOpen(ConversationBeingRead, isOpen: true));
        this.Listen<ChatConversationServiceMessage>(OnChatConversationMessage);
        this.Listen<ChatSessionStartMessage>(OnSessionStart);
        int sampleSize = GlobalChartData.GetIntWithDefID(GlobalDefDefines.CHAT_THROTTLE_SAMPLESIZE, 6);
        float chatsPerSecond = GlobalChartData.GetFloatWithDefID(GlobalDefDefines.CHAT_THROTTLE_MAXCHATSPERSECOND, 3);
        _chatThrottler = new ChatThrottler(sampleSize, chatsPerSecond);
        LoadEmojis();
        DebugConsole.AddDebugButtons(this);
    }

    public override void Deinit()
    {
        base.Deinit();
        DebugConsole.RemoveDebugButtons(this);
    }

    /// <returns>False if the manager was destroyed in the meantime.</returns>
    private async Task<bool> UntilConnected()
    {
        await Pause.Until(() => !this.Exists() || IsConnected);
        return this.Exists();
    }

    public void OnLoginComplete(LoginCompleteMessage message)
    {
        KeepAlive().FireAndForget();
        (_conversationsLoad = LoadConversations()).FireAndForget();
    }

    private async Task KeepAlive()
    {
        await UntilConnected();
        while (this.Exists())
        {
            if (IsConnected && Inited)
                ChatSrvHandler.Ping();
            await Pause.Milliseconds(PingPause);
        }
    }

    public void OnRoomJoin(RoomJoinSuccessMessage message)
    {
        _lastRoom = message;
        if (!message.IsReturn)
            (_loadedRoomConversation, _visit) = (null, _visit + 1);
        JoinRoomConversation(message).FireAndForget();
    }

    private async Task JoinRoomConversation(RoomJoinSuccessMessage message, int repeatsLeft = MostRepeats)
    {
        if (!await UntilConnected() || _lastRoom != message)
            return;
        string? id = message.RoomConversationId;
        if (_roomConversation is not null && _roomConversation.id != id)
        {
            _roomConversation = null;
            CoreMessageManager.SendMessage(new RoomConversationChangedMessage(null));
        }
        if (message.OriginalMessage.RoomType == RoomType.TUTORIAL)
            return;
        if (id is null or "" or "null")
        {
            LogError("Room Chat Error: No conversation id provided in RoomJoinSuccessMessage");
            return;
        }
        var joined = await ChatSrvHandler.RequestConversationAdd(id, UserManager.Me?.UUID ?? "");
        // The player has left the room meanwhile.
        if (!this.Exists() || _lastRoom != message)
            return;
        if (joined?.Error is not null || joined is null)
        {
            await HandleMissingChat(message, repeatsLeft, joined?.Error ?? "Failed to add User to room conversation due to uknown error");
            return;
        }
        var conversation = (await ChatSrvHandler.RequestConversation(joined.ConversationId))?.Conversation;
        if (!this.Exists() || _lastRoom != message)
            return;
        if (conversation is null)
        {
            await HandleMissingChat(message, repeatsLeft, "Failed to get room conversation. Id - " + joined.ConversationId);
            return;
        }
        await conversation.InitializeChatEntries();
        if (!this.Exists() || _lastRoom != message)
            return;
        _roomConversation = conversation;
        var history = conversation.RequestAdditionalChats(getOlder: true);
        // Another program may run the server now, which doesn't know what was said before.
        if (_loadedRoomConversation is { } former)
            conversation.Merge([.. former.messages]);
        // Players can read this and write already while the history loads.
        CoreMessageManager.SendMessage(new RoomConversationChangedMessage(conversation));
        await history;
        // The player may be in another room by now, whose conversation waits for the chat's connection. It must not get these messages.
        if (!this.Exists() || _roomConversation != conversation || _lastRoom is { } last && last.RoomConversationId != id)
            return;
        _loadedRoomConversation = conversation;
        CoreMessageManager.SendMessage(new RoomConversationChangedMessage(conversation));
    }

    /// <summary>
    /// Requests a room's chat again, since its link may have been lost or stood still. Finally reports that the room has none. A room ends when
    /// its last player leaves, so first waits for the answer of the next room: this player may be on the way there.
    /// </summary>
    private async Task HandleMissingChat(RoomJoinSuccessMessage room, int repeatsLeft, string problem)
    {
        await Pause.Seconds(2);
        if (!this.Exists() || _lastRoom != room)
            return;
        if (repeatsLeft > 0)
            await JoinRoomConversation(room, repeatsLeft - 1);
        else
            LogError("Room Chat Error: " + problem);
    }

    public void OnChatConversationMessage(ChatConversationServiceMessage message)
    {
        if (!string.IsNullOrEmpty(message.ConversationId) && message.ChatEntry is { } entry)
            _arrivals[message.ConversationId] = Take(BeforeNext(message.ConversationId), message.ConversationId, entry);
    }

    private Task BeforeNext(string id) =>
        _arrivals.GetValueOrDefault(id) is { IsCompleted: false } last ? Task.WhenAll(last, _catchUp) : _catchUp;

    /// <summary>
    /// Handles the messages of a conversation in the order of their arrival, even if the name of a sender has to be requested first. But one
    /// slow answer must not hold up what others say.
    /// </summary>
    private async Task Take(Task before, string id, ChatEntry entry)
    {
        var refresh = entry.RefreshDisplayData();
        var limit = Pause.Seconds(LongestWaitForName);
        await before;
        if (await Task.WhenAny(refresh, limit) == refresh)
            await Deliver(refresh, id, entry);
        else
            Deliver(refresh, id, entry).FireAndForget();
    }

    private async Task Deliver(Task refresh, string id, ChatEntry entry)
    {
        try
        {
            await refresh;
            if (this.Exists())
                await Deliver(id, entry);
        }
        catch (Exception problem)
        {
            Dbg.LogException(problem, this);
        }
    }

    private async Task Deliver(string id, ChatEntry entry)
    {
        CoreMessageManager.SendMessage(new ChatConversationMessage(id, entry));
        if (entry.ConversationType == ConversationTypes.Private)
            await TakePrivate(id, entry);
        else if (entry.ConversationType == ConversationTypes.Room && id == _roomConversation?.id)
        {
            _roomConversation.OnChatMessage(entry);
            CoreMessageManager.SendTaggedMessage(new RoomConversationMessage(entry));
        }
    }

    /// <param name="otherParticipantUUID">The other player of a private conversation. If they refuse the message, a popup says so.</param>
    /// <returns>False if it isn't sent, because the player writes too fast, or the connection is lost and will soon be back.</returns>
    public static bool SendMessage(string message, string conversationId, string? otherParticipantUUID = null)
    {
        if (!instance.Exists() || !instance.CanReach(conversationId) || !instance._chatThrottler!.RequestChatPermission())
            return false;
        instance.Post(message, conversationId, otherParticipantUUID).FireAndForget();
        return true;
    }

    /// <summary>Without a connection to the game server, the player is in no room and can't write to its conversation.</summary>
    private bool CanReach(string conversationId) => IsConnected && (_lastRoom is not null || conversationId != _roomConversation?.id);

    private async Task Post(string message, string conversationId, string? other)
    {
        var last = Held(conversationId)?.MostRecentMessage?.timeStamp;
        int? visit = conversationId == _roomConversation?.id ? _visit : null;
        var reply = await ChatSrvHandler.SendMessage(message, conversationId);
        // The service refuses lines of blanks. Nobody needs to hear of that.
        if (string.IsNullOrWhiteSpace(message))
            return;
        // The line was probably lost with the link, and that can happen again on the next one.
        for (int session = 0; reply is null && session != ChatSrvHandler.Session && await UntilReturned(conversationId, visit) is { } id;)
        {
            session = ChatSrvHandler.Session;
            if (await ChatSrvHandler.RequestConversationHistory(id, "", ChatConversationData.PAGE_SIZE, true) is not { } history)
                continue;
            // If the service had stored it before, it comes with all that was missed.
            if (history.Messages.Exists(entry => !(entry.timeStamp <= last) && entry.IsMe && entry.Says(message)))
                return;
            reply = await ChatSrvHandler.SendMessage(message, id);
        }
        if (reply is null)
        {
            if (this.Exists())
                TellOfFailure();
        }
        else if (other is not null && reply.Error == NotAllowed)
            await TellOfRefusal(other);
        else if (other is not null && !string.IsNullOrEmpty(reply.Error))
            TellOfFailure();
    }

    /// <summary>Waits until the player can go on in a conversation after a lost connection.</summary>
    /// <param name="visit">If it is that of a room: the value of <see cref="_visit"/> there.</param>
    /// <returns>Its id, since the same room can have another conversation now. Null if the player is elsewhere, or doesn't come back.</returns>
    private async Task<string?> UntilReturned(string conversationId, int? visit)
    {
        bool isBack = await AsyncUtils.WaitFor(() => !this.Exists() || HasSession && (visit is null || _lastRoom is not null), LongestAbsence);
        // Another player may have logged in since.
        if (!isBack || !this.Exists())
            return null;
        return visit is null ? conversationId : visit == _visit ? _lastRoom?.RoomConversationId : null;
    }

    /// <summary>Opens a popup that says that the chat service has refused a request, or hasn't answered.</summary>
    private static void TellOfFailure() => UI_Window_OkErrorPopup.QueueWindow(
        LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILED),
        LocalizationChartData.GetString(LocalizationDefDefines.CHAT_FAILEDMESSAGE));

    private static async Task TellOfRefusal(string uuid)
    {
        var user = await UserManager.GetUserInfoAsync(uuid);
        UI_Window_OkPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_REFUSED),
            LocalizationChartData.GetString(LocalizationDefDefines.CHAT_REFUSEDMESSAGE).Replace("{0}", Markup.Literal(user?.Name)));
    }

    private void RefreshEntriesOf(string uuid) =>
        Refresh(conversation => conversation == _roomConversation || conversation.participants.Contains(uuid), entry => entry.sourceUUID == uuid);

    public void OnChatFilterSettingChanged(ChatFilterSettingChangedMessage message) => Refresh(static _ => true, static entry => entry.IsFiltered);

    private void Refresh(Func<ChatConversationData, bool> isConcerned, Func<ChatEntry, bool> isOther)
    {
        ChatConversationData?[] open = [_roomConversation, _conversationBeingRead];
        foreach (var conversation in open.Concat(_cachedConversations ?? []).OfType<ChatConversationData>().Distinct().Where(isConcerned))
        {
            foreach (var entry in conversation.messages.Where(isOther))
                entry.RefreshDisplayData().FireAndForget();
        }
    }
}
