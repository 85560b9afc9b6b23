using Reason = TradeRequestEndedMessage.Reason;

// What the server says about the trade.
public partial class TradeManager
{
    private void ListenToServer()
    {
        this.Listen<TradeFailResponse>(OnTradeFailed);
        this.Listen<TradeInitiateResponse>(response => OnTradeRequestInitiated(response).FireAndForget());
        this.Listen<TradeInitiateAcceptResponse>(OnTradeRequestAccepted);
        this.Listen<TradeInitiateRejectResponse>(OnTradeRequestRejected);
        this.Listen<TradeInitiateCancelResponse>(OnTradeRequestCancelled);
        this.Listen<TradeAddRemoveItemResponse>(OnTradeAddRemoveItem);
        this.Listen<TradeReadyResponse>(OnTradeReady);
        this.Listen<TradeReadyAcceptResponse>(OnTradeReadyAccept);
        this.Listen<TradeReadyRejectResponse>(OnTradeReadyReject);
        this.Listen<TradeExitResponse>(OnTradeExited);
        this.Listen<ChatConversationCreateResponse>(OnChatConversationJoined);
        this.Listen<ChatConversationServiceMessage>(OnChatMessage);
        this.Listen<Server.ServerConnectionLostMessage>(_ => OnConnectionLost().FireAndForget());
    }

    /// <summary>The server has ended the trade, too.</summary>
    private async Task OnConnectionLost()
    {
        _openChanges.Clear();
        var trade = _currentTrade;
        End(Reason.Cancelled);
        if (trade is not { isStarted: true })
            return;
        // The popup below may have to be downloaded first. That takes a connection, so wait until it is back.
        await Pause.Until(static () => !NetworkManager.IsLoggedIn);
        await Pause.Until(() => !this.Exists() || NetworkManager.IsLoggedIn);
        // If both had just agreed, the swap may have happened before the connection broke.
        if (this.Exists())
            Tell(trade, LocalizationDefDefines.TRADE_TRADE, LocalizationDefDefines.TRADE_CONNECTIONLOST);
    }

    /// <summary>Ends the trade or request, and closes its windows.</summary>
    private void End(Reason reason)
    {
        if (_currentTrade is not { } trade)
            return;
        _currentTrade = null;
        if (trade.isStarted)
            Send(new TradeEndedMessage(trade));
        else
            Send(new TradeRequestEndedMessage(trade, reason));
    }

    private void End(Reason reason, string titleId, string textId)
    {
        if (_currentTrade is not { } trade)
            return;
        End(reason);
        // Nobody understands the end of a request that they haven't seen.
        if (trade.isStarted || trade.isAsked || trade.IsInitiatedByMe)
            Tell(trade, titleId, textId);
    }

    private static void Tell(Trade trade, string titleId, string textId) => CoreWindowManager.QueueOkWindow(
        TradeText.Of(titleId, trade.targetUser), TradeText.Of(textId, trade.targetUser), CoreWindowManager.QueuePriority.Medium);

    /// <summary>Another player wants to trade. Requests during a trade are ignored.</summary>
    private async Task OnTradeRequestInitiated(TradeInitiateResponse response)
    {
        if (response.userId == Me)
        {
            OnOwnRequestSent();
            return;
        }
        var before = _currentTrade;
        var user = await UserManager.GetUserInfoAsync(response.userId);
        if (user is null)
            Dbg.LogError("Error getting user info of user who wants to trade with you!");
        // If the player has asked somebody else meanwhile, the server has declined this request.
        if (user is null || !this.Exists() || _currentTrade is { } now && (now.isStarted || now.isSent || now != before))
            return;
        _currentTrade = new Trade { targetUser = user, initiatedByUser = user };
        Send(new TradeRequestReceivedMessage(_currentTrade));
    }

    /// <summary>Somebody else may have asked in the same moment. The server has declined that, so their question closes again.</summary>
    private void OnOwnRequestSent()
    {
        if (_ownRequest is not { } own)
            return;
        own.isSent = true;
        if (_currentTrade is { isStarted: false } other && other.targetUser.UUID != own.targetUser.UUID)
            Send(new TradeRequestSentMessage(_currentTrade = own));
    }

    private void OnTradeRequestAccepted(TradeInitiateAcceptResponse response)
    {
        // The request has ended here with a lost connection. The other player would wait in front of the offers.
        if (_currentTrade is null)
            TradeXtHandler.TradeExitRequest();
        if (_currentTrade is not { isStarted: false } trade)
            return;
        trade.isStarted = true;
        Send(new TradeStartedMessage(trade));
    }

    private void OnTradeRequestRejected(TradeInitiateRejectResponse response) =>
        End(Reason.Rejected, LocalizationDefDefines.TRADE_DECLINEDTITLE, LocalizationDefDefines.TRADE_DECLINED);

    private void OnTradeRequestCancelled(TradeInitiateCancelResponse response) =>
        End(Reason.Cancelled, LocalizationDefDefines.TRADE_WITHDRAWNTITLE, LocalizationDefDefines.TRADE_WITHDRAWN);

    private void OnTradeExited(TradeExitResponse response) => TellOfExit();

    private void TellOfExit() => End(Reason.UserNotAvailable, LocalizationDefDefines.TRADE_ENDED, LocalizationDefDefines.TRADE_PARTNERLEFT);

    private void OnTradeFailed(TradeFailResponse response)
    {
        if (_currentTrade is not { } trade || response.OtherUserUUID != trade.targetUser.UUID)
        {
            Dbg.Log("Looks like we're getting a trade failed response for a trade that is not current");
            return;
        }
        switch (response.tradeValidationType)
        {
            case TradeValidationType.TIMEOUT:
                End(Reason.Timeout, LocalizationDefDefines.TRADE_ENDED,
                    !trade.isStarted && trade.IsInitiatedByMe ? LocalizationDefDefines.TRADE_NOANSWER : LocalizationDefDefines.TRADE_TIMEOUT);
                break;
            case TradeValidationType.USER_NOT_AVAIL when trade.isStarted:
                TellOfExit();
                break;
            case TradeValidationType.USER_NOT_AVAIL:
                End(Reason.UserNotAvailable, LocalizationDefDefines.TRADE_BUSYTITLE, LocalizationDefDefines.TRADE_BUSY);
                break;
            default:
                End(Reason.Cancelled);
                UI_Window_OkErrorPopup.OpenWindow(
                    LocalizationChartData.GetString(LocalizationDefDefines.TRADE_ERROR), Explain(response.tradeValidationType));
                break;
        }
    }

    /// <summary>Says what went wrong. The name of the error helps those whom players ask for help.</summary>
    private static string Explain(TradeValidationType error)
    {
        string reason = LocalizationChartData.GetString(error switch
        {
            TradeValidationType.ITEM_NOT_AVAIL => LocalizationDefDefines.TRADE_THINGGONE,
            TradeValidationType.INVENTORY_FULL => LocalizationDefDefines.TRADE_BAGFULL,
            _ => LocalizationDefDefines.TRADE_FAILED,
        });
        return $"{reason} ({error})";
    }

    private void OnTradeAddRemoveItem(TradeAddRemoveItemResponse response)
    {
        bool isAnswer = !response.Success || response.UserId == Me;
        if (isAnswer && _openChanges.TryDequeue(out var change) && !response.Success && change.Trade == _currentTrade)
            TakeBack(change.Trade, change.Item, change.IsAdding);
        if (!response.Success || _currentTrade is not { isStarted: true } trade)
            return;
        // Nobody may agree to offers that have changed meanwhile.
        if (trade.isConfirming)
            ReturnToOffers(trade);
        SetReady(trade, false, Me);
        SetReady(trade, false, trade.targetUser.UUID);
        if (response.UpdatedItem is not { } item)
            return;
        var known = trade.itemsToReceive.Find(offered => offered.Id == item.Id);
        if (response.IsAdding && known is null)
        {
            trade.itemsToReceive.Add(item);
            Send(new ItemAddedToTradeMessage(trade, item, response.UserId));
        }
        else if (!response.IsAdding && known is not null)
        {
            trade.itemsToReceive.Remove(known);
            Send(new ItemRemovedFromTradeMessage(trade, known, response.UserId));
        }
    }

    /// <summary>
    /// The server has refused a change of the player's offer. Once both are ready, it refuses all of them, and the next window shows the
    /// offers as they are.
    /// </summary>
    private static void TakeBack(Trade trade, Item item, bool wasAdded)
    {
        ChangeOffer(trade, item, !wasAdded);
        if (wasAdded && !trade.isConfirming)
        {
            string thing = item.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
            CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(LocalizationDefDefines.TRADE_TRADE),
                TradeText.Of(LocalizationDefDefines.TRADE_REFUSED, thing), CoreWindowManager.QueuePriority.Medium);
        }
    }

    private void OnTradeReady(TradeReadyResponse response)
    {
        // Once both are ready, the server refuses further changes of that. Such a refusal needs no answer.
        if (_currentTrade is not { isStarted: true, isConfirming: false } trade)
            return;
        // The server refuses a change if both were ready before it came.
        SetReady(trade, response.IsReady || !response.Success, response.Success ? response.UserId : Me, always: true);
        if (!trade.readyStatusMe || !trade.readyStatusThem)
            return;
        trade.isConfirming = true;
        Send(new TradeConfirmationInitiatedMessage(trade));
    }

    /// <param name="always">Whether to tell the windows even if nothing changes.</param>
    private static void SetReady(Trade trade, bool isReady, string user, bool always = false)
    {
        ref bool state = ref user == Me ? ref trade.readyStatusMe : ref trade.readyStatusThem;
        if (state == isReady && !always)
            return;
        state = isReady;
        Send(new UserReadyStateChangedMessage(trade, isReady, user));
    }

    private void OnTradeReadyAccept(TradeReadyAcceptResponse response)
    {
        if (!response.Success || _currentTrade is not { isConfirming: true } trade)
            return;
        (trade.isAcceptedByMe, trade.isAcceptedByThem) = (true, response.WaitingOnOtherPlayer ? null : true);
        Send(new TradeConfirmationUpdatedMessage(trade, trade.isAcceptedByMe, trade.isAcceptedByThem));
        if (response.WaitingOnOtherPlayer)
            return;
        _currentTrade = null;
        Send(new TradeCompletedMessage(trade));
    }

    private void OnTradeReadyReject(TradeReadyRejectResponse response)
    {
        if (_currentTrade is { isConfirming: true } trade)
            ReturnToOffers(trade);
    }

    private static void ReturnToOffers(Trade trade)
    {
        Send(new TradeConfirmationUpdatedMessage(trade, false, false));
        (trade.isConfirming, trade.isAcceptedByMe, trade.isAcceptedByThem) = (false, null, null);
        SetReady(trade, false, Me, always: true);
        SetReady(trade, false, trade.targetUser.UUID, always: true);
    }

    /// <summary>The conversation for the trade has been made. Other conversations may begin at the same time.</summary>
    private void OnChatConversationJoined(ChatConversationCreateResponse response)
    {
        if (_currentTrade is { } trade && response is { ConversationId: { Length: > 0 } id, ConversationType: null or ConversationTypes.Transient })
            SetConversation(trade, id);
    }

    /// <summary>The other player's first line tells which conversation belongs to the trade. It can come before the window is open.</summary>
    private void OnChatMessage(ChatConversationServiceMessage message)
    {
        if (_currentTrade is not { } trade || !trade.IsPartOf(message))
            return;
        trade.said.Add(message.ChatEntry!);
        SetConversation(trade, message.ConversationId!);
    }

    /// <summary>If both have made a conversation, each keeps the one that they heard of first.</summary>
    private static void SetConversation(Trade trade, string id)
    {
        if (trade.chatConversationId.Length > 0)
            return;
        trade.chatConversationId = id;
        Send(new TradeChatConversationJoinedMessage(id));
    }
}
