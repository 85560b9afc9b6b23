using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;

namespace Tamsel.Server;

/// <summary>Something that was said.</summary>
/// <param name="Mask">Stretches that not everybody wants to read, as "start:length" with blanks between them.</param>
/// <param name="Allowed">False for what nobody gets to read.</param>
internal sealed record ChatMessage(string Source, string Text, string Mask, bool Allowed, DateTimeOffset Sent)
{
    internal static ChatMessage Read(SqliteDataReader row) =>
        new(row.GetString(0), row.GetString(1), row.GetString(2), row.GetBoolean(3), DateTimeOffset.FromUnixTimeMilliseconds(row.GetInt64(4)));

    internal JsonObject Describe()
    {
        var about = new JsonObject
        {
            ["source"] = Source, ["message"] = Text, ["allowed"] = Allowed,
            ["sent_at"] = Sent.UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture),
        };
        if (Mask.Length > 0)
            about["mask"] = new JsonArray([.. Mask.Split(' ').Select(stretch => (JsonNode)stretch)]);
        return about;
    }
}
