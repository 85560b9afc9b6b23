/// <summary>What the game server keeps for those who improve the game. It answers nothing.</summary>
public static class AnalyticsXtHandler
{
    [MessageSender(XtCmd.AnalyticsFeedback)]
    public static void RequestAnalyticsFeedbackSend(string category, string feedback) =>
        NetworkManager.SendServerMessage(XtCmd.AnalyticsFeedback, new FeedbackRequest(category, feedback));

    /// <summary>What a photo shows, and where it was taken.</summary>
    [MessageSender(XtCmd.AnalyticsSelfie)]
    public static void RequestAnalyticsSelfieCreate(string volumeDef, List<string> defIds) =>
        NetworkManager.SendServerMessage(XtCmd.AnalyticsSelfie, new SelfieRequest(volumeDef, [.. defIds]));
}
