using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>Writes JSON values as text.</summary>
[NotYetUsed("For tools that show JSON.")]
public static class JsonValueExtensions
{
    private static readonly JsonSerializerOptions _pretty = new() { WriteIndented = true };

    public static string ToPrettyJSON(this JsonNode value) => value.ToJsonString(_pretty);

    /// <summary>The value as text. Empty if the value is missing.</summary>
    public static string ToStringSafe(this JsonNode? value) => value?.ToString() ?? "";
}
