using System.Text.Json.Nodes;

namespace Server;

/// <summary>Reads the members of what a service link says.</summary>
public static class ServiceJson
{
    private static JsonNode Need(JsonObject data, string key) =>
        data[key] ?? throw new FormatException($"A message \"{(string?)data["eventId"]}\" without \"{key}\".");

    public static bool Flag(this JsonObject data, string key) => (bool)Need(data, key);

    public static string Text(this JsonObject data, string key) => (string)Need(data, key)!;

    public static JsonObject Object(this JsonObject data, string key) => Need(data, key).AsObject();

    /// <summary>Any value as text; none for a member that is missing or null.</summary>
    public static string? TextOrNone(this JsonObject data, string key) => data[key]?.ToString();

    /// <summary>The objects of a list; a list that is missing is empty.</summary>
    public static IEnumerable<JsonObject> Objects(this JsonObject data, string key) => (data[key] as JsonArray ?? []).OfType<JsonObject>();
}
