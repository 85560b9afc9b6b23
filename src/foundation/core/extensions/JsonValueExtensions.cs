using System.Text.Json;
using System.Text.Json.Nodes;

public static class JsonValueExtensions
{
    private static readonly JsonSerializerOptions _pretty = new() { WriteIndented = true };

    public static string ToPrettyJSON(this JsonNode value) => value.ToJsonString(_pretty);

    /// <summary>An empty text for a missing value.</summary>
    public static string ToStringSafe(this JsonNode? value) => value?.ToString() ?? "";
}
