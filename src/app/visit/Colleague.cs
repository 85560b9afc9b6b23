/*
 * Signs in to the server as the friend account and rewrites the text of one definition through the
 * server's own commands. The constructor must get the token first, because Ask relies on the
 * Authorization header set there. Change then makes two round trips: it reads the definition's
 * records, replaces the text locally, and sends the whole new text back.
 */
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json.Nodes;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.App;

/// <summary>Another developer, who changes definitions on the same service at the same time.</summary>
internal sealed class Colleague : IDisposable
{
    private readonly HttpClient _web = new() { BaseAddress = new Uri(ServerAddress.Current!.WebURL) };

    internal Colleague(string serverFolder)
    {
        var login = new JsonArray(SeedAccounts.Friend, SeedAccounts.PasswordOf(SeedAccounts.Friend, serverFolder), "1430", "1.4.0");
        // The login travels as a percent-escaped JSON array, while Ask sends plain JSON.
        var answer = Post("gateway/Lathwork.getAuthToken", Uri.EscapeDataString(login.ToJsonString()));
        _web.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", (string)answer["token"]!);
    }

    private JsonNode Post(string path, string body)
    {
        using var content = new StringContent(body, Encoding.UTF8, "application/json");
        // Task.Run starts the request without the caller's synchronization context, so blocking
        // here can't deadlock on a continuation that waits for this thread.
        using var answer = Task.Run(() => _web.PostAsync(path, content)).GetAwaiter().GetResult();
        return JsonNode.Parse(Task.Run(() => answer.Content.ReadAsStringAsync()).GetAwaiter().GetResult())!;
    }

    private JsonNode Ask(string command, JsonObject body)
    {
        body["projId"] = 1;
        return Post($"kxdata/{command}", body.ToJsonString())["reply"]!;
    }

    /// <summary>Replaces a part of a definition's text.</summary>
    internal void Change(string chart, string id, string from, string to)
    {
        var sheet = Ask("GAX", new JsonObject { ["defs"] = new JsonArray(new JsonObject { ["defName"] = chart }) })["records"]![0]!["defRecords"]!;
        // Interpolation turns the id into text, so "42" matches a JSON number as well as a string.
        string data = (string)sheet.AsArray().First(record => $"{record!["_id"]}" == id)!["DataJSON"]!;
        if (!data.Contains(from))
            throw new InvalidOperationException($"Definition {id} has no {from}.");
        var record = new JsonObject { ["_id"] = int.Parse(id), ["DataJSON"] = data.Replace(from, to) };
        var mod = new JsonArray(new JsonObject { ["defName"] = chart, ["records"] = new JsonArray(record) });
        // A reply without a status gives null, which counts as a refusal too.
        if ((bool?)Ask("CCG", new JsonObject { ["comment"] = "Rarer", ["mod"] = mod })["status"] != true)
            throw new InvalidOperationException($"The service refused the change of {id}.");
    }

    public void Dispose() => _web.Dispose();
}
