/// <summary>Not built yet: will manage the offers of the shops.</summary>
public class ShopManager
{
    public static ShopManager? instance { get; protected set; }

    public ContentVisitRecord? AstralShopWindowVisitRecord { get; protected set; }

    /// <summary>When the newest item of a shop became available, or will become so. Null if this is not known.</summary>
    public Task<DateTime?> GetNewestItemStartTimeInShop(string inShopDefID) => Task.FromResult<DateTime?>(null);
}
