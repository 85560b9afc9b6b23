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
    public void Feedback(Player player, XtReader fields) =>
        Add("feedback", player.Uuid, $"{XtText.FromField(fields.ReadString())}: {XtText.FromField(fields.ReadString())}");

    [Command(XtCmd.AnalyticsSelfie)]
    public void Selfie(Player player, XtReader fields) =>
        Add("photo", player.Uuid, new JsonObject { ["place"] = fields.ReadDefId(), ["shows"] = new JsonArray([.. fields.ReadStringArray().Select(id => JsonValue.Create(id))]) }.ToJsonString());

    /// <summary>Somebody spoils the game for others.</summary>
    [Command(XtCmd.FacilitatorReport)]
    public void ReportPlayer(Player player, XtReader fields)
    {
        string uuid = fields.ReadString(), category = fields.ReadString(), text = XtText.FromField(fields.ReadString());
        bool isProper = text.Length > 0 && uuid != player.Uuid && people.NameOf(uuid) is not null;
        if (isProper)
            Add("player", player.Uuid, new JsonObject { ["about"] = uuid, ["category"] = category, ["text"] = text }.ToJsonString());
        player.Send(new XtWriter(XtCmd.FacilitatorReport).WriteBool(isProper));
    }

    [Command(XtCmd.FacilitatorSetBusy)]
    public void SetBusy(Player player, XtReader fields)
    {
        player.Busy = fields.ReadInt();
        player.Send(new XtWriter(XtCmd.FacilitatorSetBusy).WriteBool(true));
    }

    private void Add(string kind, string? account, string text)
    {
        store.Run("INSERT INTO reports (kind, account, text, made) VALUES (?, ?, ?, ?)", kind.Length <= 64 ? kind : kind[..64], account,
            text.Length <= LongestText ? text : text[..LongestText], time.GetUtcNow().ToUnixTimeSeconds());
        store.Run("DELETE FROM reports WHERE number <= (SELECT MAX(number) FROM reports) - ?", MostKept);
    }
}
