/*
 * Handles two client commands and answers each: a report goes through checks to the store and the
 * log, while a busy status stays on the player, where parties read it.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Takes complaints about players who spoil the game for others, and notes which players don't want to be disturbed.</summary>
[ServerPart]
internal sealed class Moderation(People people, Reports reports, ILogger<Moderation> log)
{
    [Command(XtCmd.FacilitatorReport, MaxLength = 2 * Reports.MaxText)]
    public void ReportPlayer(Player player, ReportPlayerRequest request)
    {
        // An empty reason or a report about oneself leaves the name null, so AddOf isn't called
        // and the client gets false.
        string? name = request.Reason.Length > 0 && request.ReportedUserId != player.Uuid ? people.NameOf(request.ReportedUserId) : null;
        bool isKept = name is not null && reports.AddOf(player, "player", () => new JsonObject
        {
            ["about"] = request.ReportedUserId, ["category"] = request.Category, ["text"] = request.Reason,
        }.ToJsonString());
        if (isKept)
        {
            log.LogInformation("{Player} has reported {Name} ({Uuid}); the text is in the store's table \"reports\". "
                + "Whoever is added to \"Suspended\" in settings.json can't play any more", player.Name, name, request.ReportedUserId);
        }
        player.Send(XtCmd.FacilitatorReport, new FacilitatorReportUserMessage(isKept));
    }

    [Command(XtCmd.FacilitatorSetBusy)]
    public void SetBusy(Player player, SetBusyRequest request)
    {
        // With any status but None, Parties neither begins a leader's quest for this member nor
        // takes the member to another room.
        player.Busy = request.Status;
        player.Send(XtCmd.FacilitatorSetBusy, new FacilitatorSetBusyMessage(true));
    }
}
