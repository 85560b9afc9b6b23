using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Keeps what players and clients report: opinions, photos, complaints about others, and events of the game. Clients send events without
/// a token, so these are short and few, and never replace the reports of players.
/// </summary>
[ServerPart]
internal sealed class Reports(Store store, Turns turns, People people, TimeProvider time) : IWebPart
{
    private const int MaxEventText = 2000, MaxText = 10_000, MaxStreamName = 40;
    private const int MaxKept = 10_000, ReportsPerHour = 60;
    private const double EventsPerSecond = 5, EventsAtOnce = 200;

    private readonly Allowance _events = new(time, EventsPerSecond, EventsAtOnce);
    private readonly HourlyLimit _reports = new(time, ReportsPerHour);

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/events/{stream}", async request =>
    {
        var record = await request.Body();
        string stream = request.Path("stream"), text = record.ToJsonString();
        if (record.Count == 0 || stream.Length > MaxStreamName || text.Length > MaxEventText)
        {
            await request.Refuse("no_record");
            return;
        }
        turns.Take(() =>
        {
            if (_events.TryTake())
                Add($"event {stream}", null, text);
        });
        request.Response.StatusCode = StatusCodes.Status204NoContent;
    });

    [Command(XtCmd.AnalyticsFeedback)]
    public void KeepFeedback(Player player, FeedbackRequest request) => AddOf(player, "feedback", $"{request.Category}: {request.Feedback}");

    [Command(XtCmd.AnalyticsSelfie)]
    public void KeepPhoto(Player player, SelfieRequest request) => AddOf(player, "photo", new JsonObject
    {
        ["place"] = request.VolumeDefId, ["shows"] = new JsonArray([.. request.ShownDefIds.Select(id => JsonValue.Create(id))]),
    }.ToJsonString());

    /// <summary>Keeps a complaint about a player who spoils the game for others.</summary>
    [Command(XtCmd.FacilitatorReport)]
    public void ReportPlayer(Player player, ReportPlayerRequest request)
    {
        bool isValid = request.Reason.Length > 0 && request.ReportedUserId != player.Uuid && people.NameOf(request.ReportedUserId) is not null;
        player.Send(XtCmd.FacilitatorReport, new FacilitatorReportUserMessage(isValid && AddOf(player, "player", new JsonObject
        {
            ["about"] = request.ReportedUserId, ["category"] = request.Category, ["text"] = request.Reason,
        }.ToJsonString())));
    }

    [Command(XtCmd.FacilitatorSetBusy)]
    public void SetBusy(Player player, SetBusyRequest request)
    {
        player.Busy = request.Status;
        player.Send(XtCmd.FacilitatorSetBusy, new FacilitatorSetBusyMessage(true));
    }

    /// <returns>False if the player has sent too many reports.</returns>
    private bool AddOf(Player player, string kind, string text)
    {
        bool isAllowed = _reports.TryTake(player.Uuid);
        if (isAllowed)
            Add(kind, player.Uuid, text.Length <= MaxText ? text : text[..MaxText]);
        return isAllowed;
    }

    /// <summary>Each kind has its own room, so none can push out another.</summary>
    private void Add(string kind, string? account, string text)
    {
        store.Run("INSERT INTO reports (kind, account, text, made) VALUES (?, ?, ?, ?)", kind, account, text, time.GetUtcNow().ToUnixTimeSeconds());
        string group = account is null ? "event %" : kind;
        store.Run("""
            DELETE FROM reports WHERE kind LIKE ? AND number <=
              (SELECT number FROM reports WHERE kind LIKE ? ORDER BY number DESC LIMIT 1 OFFSET ?)
            """, group, group, MaxKept);
    }
}
