using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps what players and clients tell us: opinions, photos, counted events.</summary>
[ServerPart]
internal sealed class Reports(Store store, Turns turns, People people, TimeProvider time) : IWebPart
{
    private const int LongestText = 10_000;
    private const int MostKept = 100_000;

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/events/{stream}", async request =>
    {
        var record = await request.Body();
        if (record.Count == 0)
        {
            await request.Refuse("no_record");
            return;
        }
        turns.Take(() => Add($"event {request.Path("stream")}", null, record.ToJsonString()));
        request.Response.StatusCode = StatusCodes.Status204NoContent;
    });

    [Command(XtCmd.AnalyticsFeedback)]
    public void Feedback(Player player, FeedbackRequest request) => Add("feedback", player.Uuid, $"{request.Category}: {request.Feedback}");

    [Command(XtCmd.AnalyticsSelfie)]
    public void Selfie(Player player, SelfieRequest request) =>
        Add("photo", player.Uuid, new JsonObject { ["place"] = request.VolumeDefId, ["shows"] = new JsonArray([.. request.ShownDefIds.Select(id => JsonValue.Create(id))]) }.ToJsonString());

    /// <summary>Keeps a report about a player who spoils the game for others.</summary>
    [Command(XtCmd.FacilitatorReport)]
    public void ReportPlayer(Player player, ReportPlayerRequest request)
    {
        bool isProper = request.Reason.Length > 0 && request.ReportedUserId != player.Uuid && people.NameOf(request.ReportedUserId) is not null;
        if (isProper)
            Add("player", player.Uuid, new JsonObject { ["about"] = request.ReportedUserId, ["category"] = request.Category, ["text"] = request.Reason }.ToJsonString());
        player.Send(XtCmd.FacilitatorReport, new FacilitatorReportUserMessage(isProper));
    }

    [Command(XtCmd.FacilitatorSetBusy)]
    public void SetBusy(Player player, SetBusyRequest request)
    {
        player.Busy = request.Status;
        player.Send(XtCmd.FacilitatorSetBusy, new FacilitatorSetBusyMessage(true));
    }

    private void Add(string kind, string? account, string text)
    {
        store.Run("INSERT INTO reports (kind, account, text, made) VALUES (?, ?, ?, ?)", kind.Length <= 64 ? kind : kind[..64], account,
            text.Length <= LongestText ? text : text[..LongestText], time.GetUtcNow().ToUnixTimeSeconds());
        store.Run("DELETE FROM reports WHERE number <= (SELECT MAX(number) FROM reports) - ?", MostKept);
    }
}
