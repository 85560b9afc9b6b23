using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>
/// Answers the authoring tools of developers: one command for each request, and a "reply" in each answer. A request that is refused gets the
/// status "false" and the reason.
/// </summary>
[ServerPart]
internal sealed class AuthoringService(Turns turns, Authors authors, Definitions definitions, DefinitionChanges changes, DefinitionLocks locks,
    Delivery delivery, Accounts accounts, Players players, ListedValues lists) : IWebPart
{
    private const int ProjectId = 1, MostNewIds = 1000;

    /// <summary>Developers import whole charts at once.</summary>
    private const int MaxBodyBytes = 32 << 20;

    /// <summary>Both texts tell tools that the login has ended: each kind of tool looks for one of them.</summary>
    private static JsonObject Stranger => new() { ["error"] = "FAIL_AUTH", ["reply"] = Refuse("INVALID_TOKEN") };

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/kxdata/{command}", Answer);

    private async Task Answer(HttpContext request)
    {
        string command = request.Path("command"), token = request.Token();
        var author = await turns.TakeForWeb(() => authors.Find(token));
        // Some tools send the token in the body. Strangers can't make the server read a long one.
        var body = WebRequests.Parse((await request.BodyBytes(author is null ? WebRequests.MaxBodyBytes : MaxBodyBytes)).Span) as JsonObject ?? [];
        author ??= await turns.TakeForWeb(() => authors.Find(body.Text("_token")));
        await request.Answer(author is null ? Stranger
            : new JsonObject { ["cmd"] = command, ["reply"] = await Answer(command, body, author, StampIn(request)) });
    }

    private static JsonObject Refuse(params IEnumerable<string> reasons) => new()
    {
        ["status"] = false, ["reason"] = new JsonArray([.. reasons.Select(static reason => new JsonObject { ["message"] = reason })]),
    };

    /// <summary>The stamp of the chart that the tool knows, in quotes, as the header demands.</summary>
    private static long? StampIn(HttpContext request) =>
        long.TryParse(request.Request.Headers.IfMatch.ToString().Trim('"'), CultureInfo.InvariantCulture, out long stamp) ? stamp : null;

    private async Task<JsonObject> Answer(string command, JsonObject body, Author author, long? known)
    {
        if (command != "GTS" && !(body["projId"] is JsonValue project && project.TryGetValue(out int id) && id == ProjectId))
            return Refuse("There is no such project.");
        // Reading the built definitions takes a moment, which no player should notice.
        if (await Task.Run(() => definitions.Charts.Count) == 0)
            return Refuse("This server has no definitions that can be changed.");
        if (command is "PTG" or "BMF")
        {
            if (await delivery.Deliver(isNew: command == "PTG") is { Count: > 0 } problems)
                return Refuse(problems);
            await turns.TakeForWeb(() => ShowTo(author));
            return Done();
        }
        try
        {
            return await turns.TakeForWeb(() => Handle(command, body, author, known));
        }
        catch (DefinitionChanges.Refusal refusal)
        {
            return Refuse(refusal.Message);
        }
    }

    /// <summary>The author's own game loads the new definitions at once. All others do so when they start anew.</summary>
    private void ShowTo(Author author)
    {
        if (players.Find(accounts.ByEmail(author.Name)?.Uuid ?? "") is { } player)
            lists.Renew(player);
    }

    private JsonObject Handle(string command, JsonObject body, Author author, long? known)
    {
        locks.Renew(author);
        if (command == "CCG")
        {
            changes.Save(body, author, known);
            return Done();
        }
        return command switch
        {
            "GTS" => ListCharts(isShort: body.ContainsKey("summary")),
            "GAX" => Done("records", ChartsIn(body).Select(Describe)),
            "PLL" => Done("defs", ChartsIn(body).Select(chart => new JsonObject { ["defName"] = chart, ["dtstamp"] = definitions.StampOf(chart) })),
            "GID" => NewIds(body),
            "GLH" => History(body),
            _ => Refuse($"There is no command \"{command}\"."),
        };
    }

    private static JsonObject Done() => new() { ["status"] = true };

    private static JsonObject Done(string member, IEnumerable<JsonObject> list)
    {
        var answer = Done();
        answer[member] = new JsonArray([.. list]);
        return answer;
    }

    private JsonObject ListCharts(bool isShort)
    {
        var project = new JsonObject { ["id"] = ProjectId, ["name"] = "Tamsel_Dev", ["label"] = "Tamsel" };
        if (!isShort)
        {
            project["defs"] = new JsonArray([.. definitions.Charts.Values
                .Select(static chart => new JsonObject { ["name"] = chart.Name, ["label"] = chart.Label })]);
        }
        return Done("projects", [project]);
    }

    /// <summary>The known ones of the charts that a request names, as texts or as objects.</summary>
    private IEnumerable<string> ChartsIn(JsonObject body) => (body["defs"] as JsonArray ?? [])
        .Select(static chart => chart is JsonObject named ? named.Text("defName")
            : chart is JsonValue value && value.TryGetValue(out string? name) ? name : "")
        .Where(definitions.Charts.ContainsKey);

    private JsonObject Describe(string chart) => new()
    {
        ["defName"] = chart,
        ["defRecords"] = new JsonArray([.. definitions.In(chart).Select(static definition =>
        {
            var record = new JsonObject { ["_id"] = int.Parse(definition.Id), ["DefName"] = definition.Name, ["DataJSON"] = definition.Data };
            foreach (var (column, value) in definition.Columns)
                record[column] = value?.DeepClone();
            return record;
        })]),
    };

    private JsonObject NewIds(JsonObject body)
    {
        int count = body["count"] is JsonValue value && value.TryGetValue(out int number) ? number : 0;
        if (count is < 1 or > MostNewIds || definitions.TakeIds(count) is not { } first)
            return Refuse("There are not so many free ids.");
        var answer = Done();
        answer["startId"] = first;
        return answer;
    }

    private JsonObject History(JsonObject body)
    {
        long since = body["start"] is JsonValue value && value.TryGetValue(out long start) ? start : 0;
        var ids = (body["IDs"] as JsonArray)?.Select(static id => $"{id}").ToHashSet();
        return Done("records", definitions.History(body.Text("defType") is { Length: > 0 } chart ? chart : null, ids, since));
    }
}
