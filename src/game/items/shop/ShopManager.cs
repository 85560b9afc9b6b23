/// <summary>The shops.</summary>
public class ShopManager
{
    public static ShopManager? instance { get; protected set; }

    public ContentVisitRecord? AstralShopWindowVisitRecord { get; protected set; }

    /// <summary>When the latest item of a shop came, or will come, into it; none if nobody can tell.</summary>
    public Task<DateTime?> GetNewestItemStartTimeInShop(string inShopDefID) => Task.FromResult<DateTime?>(null);
}
