using System.Text.Json.Nodes;

namespace Server;

/// <summary>Reads values from the JSON messages of services.</summary>
public static class ServiceJson
{
    private static JsonNode Required(JsonObject data, string key) =>
        data[key] ?? throw new FormatException($"A message \"{(string?)data["eventId"]}\" without \"{key}\".");

    public static bool Flag(this JsonObject data, string key) => (bool)Required(data, key);

    public static string Text(this JsonObject data, string key) => (string)Required(data, key)!;

    public static JsonObject Object(this JsonObject data, string key) => Required(data, key).AsObject();

    /// <summary>Any value as text. Null if it is missing.</summary>
    public static string? TextOrNone(this JsonObject data, string key) => data[key]?.ToString();

    /// <summary>The objects of a list. Empty if the list is missing.</summary>
    public static IEnumerable<JsonObject> Objects(this JsonObject data, string key) => (data[key] as JsonArray ?? []).OfType<JsonObject>();
}
