using System.Text.Json;

namespace Tamsel.Server;

/// <summary>Something that the store page offers. Its price is only a text. "products.json" lists them.</summary>
/// <param name="Id">Never changes: the store keeps it with each payment.</param>
/// <param name="Gives">The definition of the thing, or of a pack of things. "products.json" has the name of its constant.</param>
/// <param name="CanBeRepeated">False if each player can have it only once.</param>
/// <param name="Picture">The name of a picture beside "products.json".</param>
internal sealed record StoreProduct(string Id, string Gives, bool CanBeRepeated, string Picture,
    Dictionary<string, string> Title, Dictionary<string, string> About, Dictionary<string, string> Price, List<StoreProduct.Line> Holds)
{
    /// <summary>One line in the description of the product's contents.</summary>
    internal sealed record Line(Dictionary<string, string> Text);

    public static List<StoreProduct> ReadAll()
    {
        using var file = typeof(StoreProduct).Assembly.GetManifestResourceStream("products.json")!;
        return JsonSerializer.Deserialize<List<StoreProduct>>(file, JsonSerializerOptions.Web)!
            .ConvertAll(static product => product with { Gives = IdOf(product.Gives) });
    }

    /// <summary>The content's build refuses constants without a definition, so no product can lose its thing unnoticed.</summary>
    private static string IdOf(string constant) =>
        (string?)(typeof(CraftableItemDefDefines).GetField(constant) ?? typeof(BundlePackDefDefines).GetField(constant))?.GetRawConstantValue()
        ?? throw new InvalidDataException($"products.json: there is no constant {constant} for an item or a pack.");
}
