/// <summary>Buys things in shops. Whoever wants to know how a purchase has ended listens for <see cref="BuyItemResponse"/>.</summary>
public class ShopManager
{
    public static ShopManager Instance { get; } = new();

    /// <summary>When the player has last seen the star shop.</summary>
    public ContentVisitRecord AstralShopWindowVisitRecord { get; } = new(nameof(UI_Window_AstralShop_v2));

    /// <param name="inDef">What to buy. Its definition has a price.</param>
    /// <param name="inShopDefId">The shop that offers it.</param>
    /// <param name="inQuantity">How many.</param>
    /// <returns>Null if there is no answer.</returns>
    public Task<BuyItemResponse?> BuyItem(BaseDef inDef, string inShopDefId, int inQuantity)
    {
        if (inDef.GetComponent<PurchaseableDefComponent>() is { } price)
            return BuyItem(price, inShopDefId, inQuantity);
        Dbg.LogError($"PurchaseableDefComponent not found! def={inDef.defName}");
        return Task.FromResult<BuyItemResponse?>(null);
    }

    [NotYetUsed("Use the overload with the shop's id.")]
    public Task<BuyItemResponse?> BuyItem(PurchaseableDefComponent inPurchasable, ShopContentDefComponent inShop, int inQuantity) =>
        BuyItem(inPurchasable.defID, inShop.defID, inQuantity);

    [NotYetUsed("Use the overload with the shop's id.")]
    public Task<BuyItemResponse?> BuyItem(string inPurchasableDefId, ShopContentDefComponent inShop, int inQuantity) =>
        BuyItem(inPurchasableDefId, inShop.defID, inQuantity);

    public Task<BuyItemResponse?> BuyItem(PurchaseableDefComponent inPurchasable, string inShopDefId, int inQuantity) =>
        BuyItem(inPurchasable.defID, inShopDefId, inQuantity);

    public Task<BuyItemResponse?> BuyItem(string inPurchasableDefId, string inShopDefId, int inQuantity) =>
        ShopXtHandler.RequestBuyItem(inPurchasableDefId, inShopDefId, inQuantity);

    /// <summary>Buys one piece for a developer. Without a shop, the one that sells furniture to developers is asked.</summary>
    public void BuyItem_DEBUG(string inDefId, string inShopDefId)
    {
        if (CraftableItemChartData.GetDefWithDefID(inDefId, true) is null)
        {
            Dbg.LogError($"CraftableItem def not found! defId={inDefId}");
            return;
        }
        string shop = string.IsNullOrEmpty(inShopDefId) ? ShopDefDefines.DEBUGSANCTUARY : inShopDefId;
        if (ShopChartData.GetDefWithDefID(shop, true) is null)
            Dbg.LogError($"Shop def not found! shopDef={shop}");
        else
            BuyItem(inDefId, shop, 1).FireAndForget();
    }

    /// <summary>When the newest offer of a shop became available, or will become so. Null if this is not known.</summary>
    public async Task<DateTime?> GetNewestItemStartTimeInShop(string inShopDefID) =>
        (await ShopXtHandler.RequestShopList(inShopDefID))?.ShopItemIds
            .Select(id => BaseDef.GetDef(id)?.GetComponent<AvailabilityDefComponent>()?.Dates.LatestTurn.Start).Max();
}
