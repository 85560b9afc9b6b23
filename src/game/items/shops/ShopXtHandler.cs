/// <summary>Asks the game server for the offers of shops, and buys things.</summary>
[MessageRouteHandler]
public static class ShopXtHandler
{
    private const int Timeout = 10000;

    /// <summary>Asks for the offers of a shop. Answers for other shops, such as those for the badge of the star shop, don't count.</summary>
    /// <returns>Null if no answer came in time.</returns>
    [MessageSender(XtCmd.ShopList)]
    public static Task<ShopListResponse?> RequestShopList(string inShopDefId)
    {
        NetworkManager.SendServerMessage(XtCmd.ShopList, new ShopListRequest(inShopDefId));
        return CoreMessageManager.AwaitTaggedMessage<ShopListResponse>(inShopDefId, Timeout);
    }

    /// <summary>Buys something. Answers have no number: the request gets the next one.</summary>
    /// <returns>Null if no answer came in time. The server may have sold the thing nevertheless.</returns>
    [MessageSender(XtCmd.ShopBuyItem)]
    public static Task<BuyItemResponse?> RequestBuyItem(string inPurchasableDefId, string inShopDefId, int inQuantity)
    {
        string? price = BaseDef.GetDef(inPurchasableDefId)?.GetComponent<PurchaseableDefComponent>() is { } known
            ? BuyItemRequest.PriceOf(known.Cost.Select(static cost => (cost.itemDefID, cost.count))) : null;
        NetworkManager.SendServerMessage(XtCmd.ShopBuyItem, new BuyItemRequest(inPurchasableDefId, inShopDefId, inQuantity, price));
        return CoreMessageManager.AwaitMessage<BuyItemResponse>(Timeout);
    }
}
