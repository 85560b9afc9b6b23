using Kx.Debug;

/// <summary>Messages to and from the game server about trades. <see cref="TradeManager"/> keeps the trade itself.</summary>
[MessageRouteHandler]
public static class TradeXtHandler
{
    private const int Timeout = 10000;

    /// <summary>Asks another player for a trade. If there is no answer in time, neither of the two is called.</summary>
    [MessageSender(XtCmd.TradeInitiate)]
    public static Task RequestTradeRequest(string userToTradeWithId, Action<TradeInitiateResponse> onSuccess, Action<TradeFailResponse> onFailed)
    {
        NetworkManager.SendServerMessage(XtCmd.TradeInitiate, new PlayerRequest(userToTradeWithId));
        return CoreMessageManager.AwaitEitherMessage(onSuccess, onFailed, Timeout);
    }

    [DebugButton("Request Trade", "Trading", inPersistent: true, inCloseOnClick: true)]
    public static void RequestDebugTradeRequest(string player) => TradeManager.instance.OrFail().InviteUserToTrade(player).FireAndForget();

    [MessageSender(XtCmd.TradeInitiateAccept)]
    public static void TradeRequestAcceptRequest() => NetworkManager.SendServerMessage(XtCmd.TradeInitiateAccept);

    [MessageSender(XtCmd.TradeInitiateReject)]
    public static void TradeRequestRejectRequest() => NetworkManager.SendServerMessage(XtCmd.TradeInitiateReject);

    [MessageSender(XtCmd.TradeInitiateCancel)]
    public static void TradeRequestCancelRequest() => NetworkManager.SendServerMessage(XtCmd.TradeInitiateCancel);

    /// <summary>Offers an item with its quantity, or takes it out of the offer. The server answers all these requests in their order.</summary>
    [MessageSender(XtCmd.TradeAddRemoveItem)]
    public static void TradeAddRemoveItemRequest(Item i, bool isAdding) => NetworkManager.SendServerMessage(XtCmd.TradeAddRemoveItem,
        new TradeAddRemoveItemRequest(isAdding, i.Id, i.GetComponent<QuantityItemComponent>()?.value ?? 1));

    [MessageSender(XtCmd.TradeReady)]
    public static void TradeReadyRequest(bool inIsReady) => NetworkManager.SendServerMessage(XtCmd.TradeReady, new TradeReadyRequest(inIsReady));

    [MessageSender(XtCmd.TradeReadyAccept)]
    public static void TradeReadyAcceptRequest() => NetworkManager.SendServerMessage(XtCmd.TradeReadyAccept);

    [MessageSender(XtCmd.TradeReadyReject)]
    public static void TradeReadyRejectRequest() => NetworkManager.SendServerMessage(XtCmd.TradeReadyReject);

    [MessageSender(XtCmd.TradeExit)]
    public static void TradeExitRequest() => NetworkManager.SendServerMessage(XtCmd.TradeExit);

    /// <summary>Asks the server for the list of things that a player offers for trading.</summary>
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.TradeList)]
    public static Task<TradeListResponse?> TradeListRequest(string inUserUUID)
    {
        NetworkManager.SendServerMessage(XtCmd.TradeList, new PlayerRequest(inUserUUID));
        return ServerAnswers.Await<TradeListResponse>();
    }

    /// <summary>Marks an item as one that the player would trade, or removes the mark.</summary>
    [MessageSender(XtCmd.TradeListUpdate)]
    public static void TradeListUpdateRequest(string inItemInvID, bool inIsInTradeList) =>
        NetworkManager.SendServerMessage(XtCmd.TradeListUpdate, new TradeListUpdateResponse(inItemInvID, inIsInTradeList));

    [MessageRoute(XtCmd.TradeListUpdate)]
    public static void HandleTradeListUpdateRequest(TradeListUpdateResponse response)
    {
        if (UserManager.Me?.Inventory.GetItemById(response.ItemId)?.GetComponent<TradableItemComponent>() is not { } tradable)
            return;
        tradable.isInTradeList = response.IsInTradeList;
        CoreMessageManager.SendMessage(new ItemAddedOrRemovedFromTradeList(tradable));
    }
}

/// <summary>The server says that one of the two traders has changed their offer.</summary>
[RoutedMessage(XtCmd.TradeAddRemoveItem)]
public class TradeAddRemoveItemResponse : TradeOfferMessage
{
    public TradeAddRemoveItemResponse(INetMessageReader data) : base(data)
    {
        if (ItemJson is null || UserId == UserManager.Me?.UUID)
            return;
        UpdatedItem = new Item(ItemJson);
        UpdatedItem.GetComponent<QuantityItemComponent>()?.value = Quantity;
    }

    /// <summary>The other player's item. Null if the player has changed the own offer.</summary>
    public Item? UpdatedItem { get; }
}

/// <summary>What a player would trade.</summary>
[RoutedMessage(XtCmd.TradeList)]
public class TradeListResponse(INetMessageReader data) : InventoryListResponse(data);

public class ItemAddedOrRemovedFromTradeList(TradableItemComponent tradeableItemComponent) : Message
{
    public readonly TradableItemComponent TradeableItemComponent = tradeableItemComponent;
}
