using Server;

namespace Tamsel.Server;

/// <summary>Keeps what players write to the makers of the game.</summary>
[ServerPart]
internal sealed class Feedback(Reports reports)
{
    [Command(XtCmd.AnalyticsFeedback, MaxLength = 2 * Reports.MaxText)]
    public void Keep(Player player, FeedbackRequest request) => player.Send(XtCmd.AnalyticsFeedback,
        new FeedbackResponse(reports.AddOf(player, "feedback", () => $"{request.Category}: {request.Feedback}")));
}
