using System.Text.Json.Nodes;
using Tamsel.Builder;
using Tamsel.Server;

namespace Tamsel.Authoring.Tests;

/// <summary>Base of tests with the authoring service and the real content.</summary>
public abstract class AuthoringTest : NetTest
{
    protected const string Hat = "42160", HatName = "1042160", Likes = "2327";

    /// <summary>False: only accounts in the server's settings may use the service.</summary>
    protected bool IsForDevelopers { get; set; } = true;

    /// <summary>The server's built content. Null for that of the game.</summary>
    protected string? Content { get; set; }

    protected override ServerOptions Adjust(ServerOptions options) => options with
    {
        DefinitionFiles = static () => new DefinitionFiles(),
        IsForDevelopers = IsForDevelopers,
        ContentFolder = Content ?? options.ContentFolder,
    };

    /// <summary>Logs a developer in to the service, as a tool does.</summary>
    protected string LogInAuthor(string email, string? password = null)
    {
        string form = Uri.EscapeDataString(new JsonArray(email, password ?? PasswordOf(email), "1430", "1.4.0").ToJsonString());
        var answer = Await(WebUtils.PostAsync($"{Web}/gateway/Lathwork.getAuthToken", System.Text.Encoding.UTF8.GetBytes(form)));
        return (string?)JsonNode.Parse(answer.body!)!["token"] ?? "";
    }

    /// <summary>Sends a command to the service.</summary>
    /// <param name="known">The stamp of the chart that the tool knows.</param>
    protected JsonObject Ask(string token, string command, JsonObject body, long? known = null)
    {
        body["projId"] = 1;
        var headers = new List<KeyValuePair<string, string>> { new("Content-Type", "application/json"), new("Authorization", $"Bearer {token}") };
        if (known is not null)
            headers.Add(new("If-Match", $"\"{known}\""));
        var answer = Await(WebUtils.PostAsync($"{Web}/kxdata/{command}", System.Text.Encoding.UTF8.GetBytes(body.ToJsonString()), headers));
        return JsonNode.Parse(answer.body!)!["reply"]!.AsObject();
    }

    protected static string RefusalIn(JsonObject reply) => (bool?)reply["status"] == true ? "" : (string)reply["reason"]![0]!["message"]!;

    protected static JsonObject Change(string chart, JsonObject record) => new()
    {
        ["comment"] = "A test", ["mod"] = new JsonArray(new JsonObject { ["defName"] = chart, ["records"] = new JsonArray(record.DeepClone()) }),
    };

    protected JsonObject Read(string token, string chart, string id)
    {
        var sheet = Ask(token, "GAX", new JsonObject { ["defs"] = new JsonArray(new JsonObject { ["defName"] = chart }) })["records"]![0]!;
        return sheet["defRecords"]!.AsArray().Single(record => $"{record!["_id"]}" == id)!.AsObject();
    }

    protected long StampOf(string token, string chart) =>
        (long)Ask(token, "PLL", new JsonObject { ["defs"] = new JsonArray(chart) })["defs"]![0]!["dtstamp"]!;
}
