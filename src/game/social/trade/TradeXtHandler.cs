/// <summary>Messages to and from the game server about trades.</summary>
[MessageRouteHandler]
public static class TradeXtHandler
{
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

public class ItemAddedOrRemovedFromTradeList(TradableItemComponent tradeableItemComponent) : Message
{
    public readonly TradableItemComponent TradeableItemComponent = tradeableItemComponent;
}
