using System.Text.Json.Nodes;

/// <summary>A product of the store page. Its price is a text, because the store page takes the money.</summary>
public class IAPItem
{
    private const string NoDescription = "missing short description";

    public string uuid = "";
    public string? platformProductId;
    public string title = "";
    public string shortDescription = NoDescription;

    /// <summary>If this is set, it is shown instead of <see cref="rewards"/>.</summary>
    public string? longDescription;
    public string imageURL = "";
    public string priceText = "";

    /// <summary>Whether the player can buy it again and again.</summary>
    public bool isConsumable;
    public bool hasBeenPurchased;

    /// <summary>The thing or the pack that the player gets.</summary>
    public string? defId;
    public List<IAPItemReward>? rewards;

    public BaseDef? Def => field ??= string.IsNullOrEmpty(defId) ? null : BaseDef.GetDef(defId);

    public BundlePackDefComponent? BundlePack => Def?.GetComponent<BundlePackDefComponent>();
    public bool IsBundlePack => BundlePack is not null;

    /// <param name="row">An entry of the service's list: the product, and whether the player has bought it.</param>
    /// <exception cref="InvalidOperationException">The entry lacks something that every product has.</exception>
    internal static IAPItem Read(JsonNode? row)
    {
        var product = row?["product"] ?? throw new InvalidOperationException("The entry holds no product.");
        string Need(JsonNode? text, string name) => (string?)text ?? throw new InvalidOperationException($"The product has no {name}.");
        return new IAPItem
        {
            uuid = Need(product["uuid"], "uuid"),
            platformProductId = (string?)product["platform_product_id"],
            title = Need(product["title"], "title"),
            shortDescription = (string?)product["short_description"] ?? NoDescription,
            longDescription = (string?)product["long_description"],
            imageURL = Need(product["image"], "image"),
            priceText = Need(product["prices"]?["USD"]?["humanize"], "price"),
            isConsumable = (bool?)product["consumable"] ?? throw new InvalidOperationException("The product doesn't say if it can be repeated."),
            hasBeenPurchased = (bool?)row["purchased"] ?? false,
            defId = (string?)product["def_id"],
            rewards = product["rewards"]?.AsArray().Select(static reward =>
                new IAPItemReward { imageURL = (string?)reward?["image"], description = (string?)reward?["description"] }).ToList(),
        };
    }
}

/// <summary>One line in the description of a product's contents.</summary>
public class IAPItemReward
{
    public string? imageURL;
    public string? description;
}

/// <summary>The products of the store page, in their order.</summary>
public class ListIAPsResponse
{
    public List<IAPItem> items = [];
}
