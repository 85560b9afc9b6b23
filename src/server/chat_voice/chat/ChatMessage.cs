using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>One message of a chat.</summary>
/// <param name="Mask">Rude words, as "start:length" with blanks between them. Each player decides whether to see them.</param>
/// <param name="IsAllowed">False for a message that nobody may read.</param>
internal sealed record ChatMessage(string Source, string Text, string Mask, bool IsAllowed, DateTimeOffset Sent)
{
    internal static ChatMessage Read(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetBoolean(3), DateTimeOffset.FromUnixTimeMilliseconds(row.GetInt64(4)));

    /// <summary>The message as clients read it.</summary>
    internal JsonObject ToJson()
    {
        var json = new JsonObject
        {
            ["source"] = Source, ["message"] = Text, ["allowed"] = IsAllowed,
            ["sent_at"] = Sent.UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture),
        };
        if (Mask.Length > 0)
            json["mask"] = new JsonArray([.. Mask.Split(' ').Select(word => (JsonNode)word)]);
        return json;
    }
}
