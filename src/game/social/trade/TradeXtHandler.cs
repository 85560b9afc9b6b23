/// <summary>What the client and the game server say about trades.</summary>
[MessageRouteHandler]
public static class TradeXtHandler
{
    /// <summary>Shows others that the player would give an item away, or not any more.</summary>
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

public class ItemAddedOrRemovedFromTradeList(TradableItemComponent tradeableItemComponent) : Message
{
    public readonly TradableItemComponent TradeableItemComponent = tradeableItemComponent;
}
