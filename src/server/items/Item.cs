using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>Something that a player owns. Its components say what is special about this one; the definition says the rest.</summary>
internal sealed record Item(string Id, string Owner, ItemType Type, string DefId, JsonObject Components)
{
    internal const string Columns = "id, owner, type, def, components";

    internal static Item Read(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), (ItemType)row.GetInt32(2), row.GetString(3), (JsonObject)JsonNode.Parse(row.GetString(4))!);

    public int Quantity => (int?)Components["Quantity"]?["quantity"] ?? 1;

    /// <summary>As the client reads it.</summary>
    public JsonObject ToJson()
    {
        var json = new JsonObject { ["id"] = Id, ["type"] = (int)Type };
        if (Components.Count > 0)
            json["components"] = Components.DeepClone();
        json["defId"] = DefId.Length > 0 ? DefId : null;
        return json;
    }
}
