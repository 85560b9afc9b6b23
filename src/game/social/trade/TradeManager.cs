/// <summary>
/// Keeps the player's trade. The server decides what changes hands; this class asks it, and tells the windows of each change by a message.
/// </summary>
public partial class TradeManager : SingletonManagerBase<TradeManager>
{
    /// <summary>Changes of the player's offer that the server hasn't answered yet.</summary>
    private readonly Queue<(Trade Trade, Item Item, bool IsAdding)> _openChanges = [];

    private Trade? _currentTrade;

    /// <summary>The player's latest own request. Somebody else's may have replaced it on the way to the server.</summary>
    private Trade? _ownRequest;

    /// <summary>The player's trade or request; null if there is none.</summary>
    public Trade? CurrentTrade => _currentTrade;

    private static string Me => UserManager.Me?.UUID ?? "";

    /// <summary>Whether the player offers this item, or some pieces of it.</summary>
    public bool IsOffered(Item item) => _currentTrade?.itemsToGive.Exists(offered => offered.Id == item.Id) == true;

    public override bool HasFinishRoutine() => true;

    public override IEnumerator FinishRoutine()
    {
        ListenToServer();
        yield return base.FinishRoutine();
    }

    private static void Send<T>(T message) where T : class, IMessage => CoreMessageManager.SendMessage(message);

    /// <summary>Asks another player for a trade. Does nothing during a trade.</summary>
    public async Task InviteUserToTrade(string inTargetUserUUID)
    {
        var target = await UserManager.GetUserInfoAsync(inTargetUserUUID);
        if (target is null || !this.Exists() || UserManager.Me is not { } me || _currentTrade is { isStarted: true })
            return;
        var trade = _ownRequest = _currentTrade = new Trade { targetUser = target, initiatedByUser = me };
        await TradeXtHandler.RequestTradeRequest(inTargetUserUUID, _ =>
        {
            if (_currentTrade == trade && !trade.isStarted)
                Send(new TradeRequestSentMessage(trade));
        }, failure => Dbg.Log($"Trade Request Failed: {failure.tradeValidationType}"));
    }

    /// <summary>Withdraws the player's own request. Does nothing if the other player has just accepted: the offers are opening then.</summary>
    public void CancelTradeRequest()
    {
        if (_currentTrade is { isStarted: true })
            return;
        TradeXtHandler.TradeRequestCancelRequest();
        _currentTrade = null;
    }

    public void AcceptTradeRequest()
    {
        if (_currentTrade is not { isStarted: false } trade)
            return;
        trade.isStarted = true;
        Send(new TradeStartedMessage(trade));
        TradeXtHandler.TradeRequestAcceptRequest();
    }

    public void RejectTradeRequest()
    {
        if (_currentTrade is not { isStarted: false })
            return;
        TradeXtHandler.TradeRequestRejectRequest();
        _currentTrade = null;
    }

    /// <summary>Offers an item, or some pieces of it. If the server refuses, the item leaves the offer again.</summary>
    public void AddItemToTrade(Item inItem, int inQuantity)
    {
        if (_currentTrade is not { } trade || IsOffered(inItem))
            return;
        if (trade.itemsToGive.Count >= TradeRules.MostOffers)
        {
            UI_Window_OkPopup.QueueWindow(LocalizationChartData.GetString(LocalizationDefDefines.TRADE_TRADE),
                LocalizationChartData.Format(LocalizationDefDefines.TRADE_FULL, TradeRules.MostOffers));
            return;
        }
        var copy = new Item(inItem.ToJson());
        copy.GetComponent<QuantityItemComponent>()?.value = inQuantity;
        ChangeOffer(trade, copy, isAdding: true);
        AskForChange(trade, copy, isAdding: true);
    }

    /// <summary>Takes an item out of the offer. If the server refuses, it comes back.</summary>
    public void RemoveItemFromTrade(Item inItem)
    {
        if (_currentTrade is not { } trade || trade.itemsToGive.Find(item => item.Id == inItem.Id) is not { } offered)
            return;
        ChangeOffer(trade, offered, isAdding: false);
        AskForChange(trade, offered, isAdding: false);
    }

    private static void ChangeOffer(Trade trade, Item item, bool isAdding)
    {
        if (isAdding)
        {
            trade.itemsToGive.Add(item);
            Send(new ItemAddedToTradeMessage(trade, item, Me));
        }
        else if (trade.itemsToGive.Remove(item))
            Send(new ItemRemovedFromTradeMessage(trade, item, Me));
    }

    private void AskForChange(Trade trade, Item item, bool isAdding)
    {
        _openChanges.Enqueue((trade, item, isAdding));
        TradeXtHandler.TradeAddRemoveItemRequest(item, isAdding);
    }

    /// <summary>Says whether the player is content with both offers.</summary>
    public void SetReadyState(bool inIsReady)
    {
        if (_currentTrade is not { isStarted: true } trade || trade.readyStatusMe == inIsReady)
            return;
        trade.readyStatusMe = inIsReady;
        TradeXtHandler.TradeReadyRequest(inIsReady);
    }

    /// <summary>Agrees to the swap.</summary>
    public void AcceptTrade()
    {
        if (_currentTrade is not { isStarted: true, isConfirming: true, isAcceptedByMe: null } trade)
            return;
        trade.isAcceptedByMe = true;
        TradeXtHandler.TradeReadyAcceptRequest();
    }

    /// <summary>
    /// Doesn't agree to the swap, or takes the agreement back: the other player may never answer. Both can change their offers again.
    /// </summary>
    public void RejectTrade()
    {
        if (_currentTrade is not { isStarted: true, isConfirming: true, isAcceptedByMe: not false } trade)
            return;
        trade.isAcceptedByMe = false;
        TradeXtHandler.TradeReadyRejectRequest();
    }

    public void ExitTrade()
    {
        if (_currentTrade is not { } trade)
            return;
        _currentTrade = null;
        Send(new TradeEndedMessage(trade));
        TradeXtHandler.TradeExitRequest();
    }
}
