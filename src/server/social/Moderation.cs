using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Takes complaints about players who spoil the game for others, and notes which players don't want to be disturbed.</summary>
[ServerPart]
internal sealed class Moderation(People people, Reports reports)
{
    [Command(XtCmd.FacilitatorReport, MaxLength = 2 * Reports.MaxText)]
    public void ReportPlayer(Player player, ReportPlayerRequest request)
    {
        bool isValid = request.Reason.Length > 0 && request.ReportedUserId != player.Uuid && people.NameOf(request.ReportedUserId) is not null;
        player.Send(XtCmd.FacilitatorReport, new FacilitatorReportUserMessage(isValid && reports.AddOf(player, "player", () => new JsonObject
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
}
