using Services.Chat;

/// <summary>What the two say to each other during a trade, and what they add and take back. It begins empty in each trade.</summary>
public class UI_ChatPanel_Trade : UI_ChatPanel
{
    private const string Grey = "#A9B0D6", Red = "#FF9C7E";
    private const string Transient = "transient";

    private string _conversationId = "";

    private static Trade? CurrentTrade => TradeManager.instance.OrNull()?.CurrentTrade;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<ChatConversationServiceMessage>(message => OnChatMessage(message).FireAndForget());
        this.Listen<TradeChatConversationJoinedMessage>(message => _conversationId = message.ChatConversationId);
        this.Listen<ItemAddedToTradeMessage>(message => Tell(message, LocalizationDefDefines.TRADE_ADDED));
        this.Listen<ItemRemovedFromTradeMessage>(message => Tell(message, LocalizationDefDefines.TRADE_REMOVED));
        this.Listen<TradeConfirmationUpdatedMessage>(OnTradeConfirmationUpdated);
        if (CurrentTrade is not { } trade)
            return;
        _conversationId = trade.chatConversationId;
        if (_conversationId.Length == 0 && trade.IsInitiatedByMe)
            CreateChatConversation();
    }

    public override async Task SpawnInitialChatItems()
    {
        await Pause.Frames(1);
        if (this.Exists())
            _itemList.Setup([]);
    }

    /// <summary>Creates the conversation, and writes its first line, by which the other player's client finds it.</summary>
    public override void CreateChatConversation() => Begin().FireAndForget();

    private async Task Begin()
    {
        if (CurrentTrade is not { } trade || UserManager.Me is not { } me)
            return;
        string? id = await ChatManager.CreateConversation("Trade Chat", Transient, [me.UUID, trade.targetUser.UUID]);
        if (string.IsNullOrEmpty(id) || !this.Exists())
            return;
        _conversationId = id;
        DoChatSubmission("Initiating Trade Chat...");
    }

    public override void DoChatSubmission(string text)
    {
        if (_conversationId.Length > 0)
            ChatManager.SendMessage(text, _conversationId);
    }

    private async Task OnChatMessage(ChatConversationServiceMessage message)
    {
        if (message.ChatEntry is not { } entry || string.IsNullOrEmpty(message.ConversationId))
            return;
        if (_conversationId.Length == 0 && entry.ConversationType == Transient && entry.sourceUUID == CurrentTrade?.targetUser.UUID)
            _conversationId = message.ConversationId;
        if (message.ConversationId != _conversationId)
            return;
        await entry.RefreshDisplayData();
        if (this.Exists())
            SpawnChatItem(entry, false);
    }

    private void Tell(TradeItemMessage message, string textId)
    {
        string thing = message.Item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedNameUnstyled ?? "";
        string? name = message.ItemOwnerIsMe ? UserManager.Me?.Name : message.trade.targetUser.Name;
        SpawnChatItem(ChatEntry.OfNotice(name ?? "", TradeText.Of(textId, thing), Grey), false);
    }

    private void OnTradeConfirmationUpdated(TradeConfirmationUpdatedMessage message)
    {
        if (message.IsRejected)
            SpawnChatItem(ChatEntry.OfNotice("", LocalizationChartData.GetString(LocalizationDefDefines.TRADE_REJECTED), Red), false);
    }
}
