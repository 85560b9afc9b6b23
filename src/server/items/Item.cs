using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>Something that a player owns. Its components hold what differs between items with the same definition.</summary>
internal sealed record Item(string Id, string Owner, ItemType Type, string DefId, JsonObject Components)
{
    internal const string Columns = "id, owner, type, def, components";

    internal static Item Read(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), (ItemType)row.GetInt32(2), row.GetString(3), (JsonObject)JsonNode.Parse(row.GetString(4))!);

    public int Quantity
    {
        get => ItemComponents.GetQuantity(Components);
        set => ItemComponents.SetQuantity(Components, value);
    }

    /// <summary>The item as clients read it.</summary>
    public JsonObject ToJson()
    {
        var json = new JsonObject { ["id"] = Id, ["type"] = (int)Type };
        if (Components.Count > 0)
            json["components"] = Components.DeepClone();
        json["defId"] = DefId.Length > 0 ? DefId : null;
        return json;
    }
}

/// <summary>Components that many items have.</summary>
internal static class ItemComponents
{
    internal const string Tradable = "Tradable";

    /// <summary>Keeps the value of <see cref="Tradable"/> while the thing has no price. Only the server knows this component.</summary>
    internal const string FormerTradable = "FormerTradable";

    /// <summary>Homes have had the thing from the start, so its owner can't sell it. Only the server knows this component.</summary>
    internal const string OfHome = "OfHome";

    private const string QuantityKey = "Quantity", Count = "quantity";

    /// <summary>The components of an item that is counted.</summary>
    public static JsonObject Counted(int quantity) => new() { [QuantityKey] = new JsonObject { [Count] = quantity } };

    /// <summary>The components of a new thing that players can trade.</summary>
    /// <param name="quantity">0 for things that are not counted.</param>
    public static JsonObject NewThing(TimeProvider time, int quantity = 0)
    {
        var components = quantity > 0 ? Counted(quantity) : [];
        components["Timestamp"] = new JsonObject { ["ts"] = time.GetUtcNow().ToUnixTimeMilliseconds() };
        components[Tradable] = new JsonObject { ["isInTradeList"] = false };
        return components;
    }

    public static int GetQuantity(JsonObject components) => (int?)components[QuantityKey]?[Count] ?? 1;

    public static void SetQuantity(JsonObject components, int quantity) => components[QuantityKey] = new JsonObject { [Count] = quantity };
}
