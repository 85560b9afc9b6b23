using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>
/// Keeps what players and clients report: opinions, photos, complaints about others, and events of the game. Clients send events without
/// a token, so these are short and few, and never replace the reports of players.
/// </summary>
[ServerPart]
internal sealed class Reports(Store store, Turns turns, TimeProvider time) : IWebPart
{
    internal const int MaxText = 10_000;

    /// <summary>The kind of report that holds a crash or an error of a client.</summary>
    internal const string Crash = "crash";

    private const int MaxEventText = 2000, MaxStreamName = 40;
    private const int MaxKept = 10_000, ReportsPerHour = 60;
    private const double EventsPerSecond = 5, EventsAtOnce = 200;
    private const double CrashesPerSecond = 0.2, CrashesAtOnce = 40;

    private readonly Allowance _events = new(time, EventsPerSecond, EventsAtOnce);
    private readonly Allowance _crashes = new(time, CrashesPerSecond, CrashesAtOnce);
    private readonly HourlyLimit _reports = new(time, ReportsPerHour);

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/events/{stream}", request =>
            Keep(request, $"event {request.Path("stream")}", MaxEventText, _events, request.Path("stream").Length <= MaxStreamName));
        routes.MapPost("/crashes", request => Keep(request, Crash, MaxText, _crashes));
    }

    private async Task Keep(HttpContext request, string kind, int maxText, Allowance allowance, bool isKnown = true)
    {
        var record = await request.Body();
        string text = record.ToJsonString();
        if (!isKnown || record.Count == 0 || text.Length > maxText)
        {
            await request.Refuse("no_record");
            return;
        }
        await turns.TakeForWeb(() =>
        {
            if (allowance.TryTake())
                Add(kind, null, text);
        });
        request.Response.StatusCode = StatusCodes.Status204NoContent;
    }

    /// <summary>Keeps a report of a player.</summary>
    /// <param name="write">Makes the text. Not called if the report is refused.</param>
    /// <returns>False if the player has sent too many reports of this kind in this hour.</returns>
    internal bool AddOf(Player player, string kind, Func<string> write)
    {
        if (!_reports.TryTake($"{player.Uuid} {kind}"))
            return false;
        string text = write();
        Add(kind, player.Uuid, text.Length <= MaxText ? text : text[..MaxText]);
        return true;
    }

    /// <summary>Each kind has its own room, so none can push out another.</summary>
    private void Add(string kind, string? account, string text)
    {
        store.Run("INSERT INTO reports (kind, account, text, made) VALUES (?, ?, ?, ?)", kind, account, text, time.GetUtcNow().ToUnixTimeSeconds());
        string group = kind.StartsWith("event ", StringComparison.Ordinal) ? "event %" : kind;
        store.Run("""
            DELETE FROM reports WHERE kind LIKE ? AND number <=
              (SELECT number FROM reports WHERE kind LIKE ? ORDER BY number DESC LIMIT 1 OFFSET ?)
            """, group, group, MaxKept);
    }
}
