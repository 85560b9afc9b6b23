using Services.Chat;

/// <summary>What the two say to each other during a trade, and what they add and take back. It begins empty in each trade.</summary>
public class UI_ChatPanel_Trade : UI_ChatPanel
{
    private const string Grey = "#A9B0D6", Red = "#FF9C7E";
    private const float SecondsBetweenTries = 2;

    /// <summary>Always sent in English. The clients recognise it and show it in the player's language.</summary>
    private const string FirstLine = "Initiating Trade Chat...";

    /// <summary>Lines that wait until the conversation is known.</summary>
    private readonly List<string> _unsent = [];

    /// <summary>Lines that came before the list was ready. Null once it is.</summary>
    private List<ChatEntry>? _early = [];
    private Task _creation = Task.CompletedTask;

    private static Trade? CurrentTrade => TradeManager.instance.OrNull()?.CurrentTrade;

    protected override void OnCreate()
    {
        base.OnCreate();
        // The same limit as in the chat. The server refuses very long lines, and players would lose what they have written.
        _chatInput.Limit = GlobalChartData.GetIntWithDefID(GlobalDefDefines.MAXLENGTHCHATTEXT, 150);
        this.Listen<ChatConversationServiceMessage>(message => OnChatMessage(message).FireAndForget());
        this.Listen<TradeChatConversationJoinedMessage>(_ => SendWaitingLines());
        // The link to the chat may have been lost meanwhile.
        this.Listen<ChatSessionStartMessage>(_ => SendWaitingLines());
        this.Listen<ItemAddedToTradeMessage>(message => Tell(message, LocalizationDefDefines.TRADE_ADDED));
        this.Listen<ItemRemovedFromTradeMessage>(message => Tell(message, LocalizationDefDefines.TRADE_REMOVED));
        this.Listen<TradeConfirmationUpdatedMessage>(OnTradeConfirmationUpdated);
        if (CurrentTrade is { chatConversationId.Length: 0, IsInitiatedByMe: true })
            CreateChatConversation();
    }

    /// <summary>Shows what was said while the window was still opening.</summary>
    public override async Task SpawnInitialChatItems()
    {
        ChatEntry[] said = [.. CurrentTrade?.said ?? []];
        await Pause.Frames(1);
        await Task.WhenAll(said.Select(static entry => entry.RefreshDisplayData()));
        if (!this.Exists())
            return;
        _itemList.Setup([.. said.Select(InOwnLanguage), .. _early ?? []]);
        _early = null;
        // In its first frames, the list may have no width. Lines measured then would be far too high.
        await Pause.Frames(2);
        if (this.Exists())
            RecalculateLayout();
    }

    public override void SpawnChatItem(ChatEntry entry, bool inFromSetup)
    {
        if (_early is not null)
            _early.Add(entry);
        else
            base.SpawnChatItem(entry, inFromSetup);
    }

    /// <summary>Creates the conversation, and writes its first line, by which the other player's client finds it.</summary>
    public override void CreateChatConversation() => DoChatSubmission(FirstLine);

    /// <summary>Players often write several messages in a row, so the field stays active. Letters would otherwise be lost.</summary>
    public override void SubmitChat(string text)
    {
        base.SubmitChat(text);
        if (!CorePlatformManager.IsMobilePlatform())
            SelectInputField();
    }

    public override bool DoChatSubmission(string text)
    {
        _unsent.Add(text);
        SendWaitingLines();
        if (_unsent.Count > 0 && _creation.IsCompleted)
            (_creation = Create()).FireAndForget();
        return true;
    }

    private void SendWaitingLines()
    {
        if (CurrentTrade is not { chatConversationId: { Length: > 0 } id })
            return;
        while (_unsent is [var line, ..] && ChatManager.SendMessage(line, id))
            _unsent.RemoveAt(0);
    }

    /// <summary>
    /// Requests a conversation if there is none, and tries again until all waiting lines are sent or the trade is over. Lines also wait if the
    /// player has written too fast.
    /// </summary>
    private async Task Create()
    {
        var trade = CurrentTrade;
        while (this.Exists() && _unsent.Count > 0 && trade is not null && trade == CurrentTrade && UserManager.Me is { } me)
        {
            if (trade.chatConversationId.Length == 0)
                await ChatManager.CreateConversation("Trade Chat", ConversationTypes.Transient, [me.UUID, trade.targetUser.UUID]);
            else
                SendWaitingLines();
            if (_unsent.Count > 0)
                await Pause.Seconds(SecondsBetweenTries);
        }
    }

    private async Task OnChatMessage(ChatConversationServiceMessage message)
    {
        if (CurrentTrade?.IsPartOf(message) != true || message.ChatEntry is not { } entry)
            return;
        await entry.RefreshDisplayData();
        if (this.Exists())
            SpawnChatItem(InOwnLanguage(entry), false);
    }

    /// <summary>Translates the first line, which the players' clients write themselves.</summary>
    private static ChatEntry InOwnLanguage(ChatEntry entry)
    {
        if (entry.DisplayData.DisplayMessage != Markup.Literal(FirstLine))
            return entry;
        return ChatEntry.OfNotice(entry.IsMe ? UserManager.Me : CurrentTrade?.targetUser,
            LocalizationChartData.GetString(LocalizationDefDefines.TRADE_BEGINS), color: null);
    }

    private void Tell(TradeItemMessage message, string textId)
    {
        string thing = message.Item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
        var owner = message.ItemOwnerIsMe ? UserManager.Me : message.trade.targetUser;
        SpawnChatItem(ChatEntry.OfNotice(owner, TradeText.Of(textId, thing), Grey), false);
    }

    private void OnTradeConfirmationUpdated(TradeConfirmationUpdatedMessage message)
    {
        if (message.IsRejected)
            SpawnChatItem(ChatEntry.OfNotice(null, LocalizationChartData.GetString(LocalizationDefDefines.TRADE_REJECTED), Red), false);
    }
}
