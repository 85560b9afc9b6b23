/// <summary>Asks the game server for the offers of shops, and buys things.</summary>
[MessageRouteHandler]
public static class ShopXtHandler
{
    /// <summary>Asks for the offers of a shop. Answers for other shops, such as those for the badge of the star shop, don't count.</summary>
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.ShopList)]
    public static Task<ShopListResponse?> RequestShopList(string inShopDefId)
    {
        NetworkManager.SendServerMessage(XtCmd.ShopList, new ShopListRequest(inShopDefId));
        return ServerAnswers.Await<ShopListResponse>(answer => answer.GetTag() == inShopDefId);
    }

    /// <summary>Buys something.</summary>
    /// <returns>Null if there is no answer. If the connection was lost, the server may have sold the thing nevertheless.</returns>
    [MessageSender(XtCmd.ShopBuyItem)]
    public static Task<BuyItemResponse?> RequestBuyItem(string inPurchasableDefId, string inShopDefId, int inQuantity)
    {
        string? price = BaseDef.GetDef(inPurchasableDefId)?.GetComponent<PurchaseableDefComponent>() is { } known
            ? BuyItemRequest.PriceOf(known.Cost.Select(static cost => (cost.itemDefID, cost.count))) : null;
        NetworkManager.SendServerMessage(XtCmd.ShopBuyItem, new BuyItemRequest(inPurchasableDefId, inShopDefId, inQuantity, price));
        return ServerAnswers.Await<BuyItemResponse>();
    }
}
