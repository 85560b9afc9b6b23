/*
 * Keeps a moment as a DateTime and exchanges it with JSON as whole milliseconds since 1970,
 * throwing if the JSON has none.
 */
using System.Text.Json.Nodes;

/// <summary>When the item was created.</summary>
public class TimestampItemComponent : ItemComponent
{
    private const string Key = "ts";

    public static DateTime Epoch => DateTime.UnixEpoch;

    public DateTime Timestamp { get; set; }

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        Timestamp = Epoch.AddMilliseconds((long)(jsonData?[Key] ?? throw new FormatException("A timestamp has no time.")));
        return this;
    }

    /// <summary>
    /// The cast drops fractions of a millisecond, so finer ticks don't survive a round trip.
    /// </summary>
    public override JsonNode ToJsonOverride() => new JsonObject { [Key] = (long)(Timestamp - Epoch).TotalMilliseconds };
}
