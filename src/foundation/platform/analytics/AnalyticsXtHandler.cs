/// <summary>Sends feedback and data about photos to the game server, for the people who develop the game.</summary>
public static class AnalyticsXtHandler
{
    /// <returns>Null if there is no answer.</returns>
    [MessageSender(XtCmd.AnalyticsFeedback)]
    public static Task<FeedbackResponse?> RequestAnalyticsFeedbackSend(string category, string feedback)
    {
        NetworkManager.SendServerMessage(XtCmd.AnalyticsFeedback, new FeedbackRequest(category, feedback));
        return ServerAnswers.Await<FeedbackResponse>();
    }

    /// <summary>There is no answer.</summary>
    /// <param name="volumeDef">The def of the place where the photo was taken.</param>
    /// <param name="defIds">The ids of the things in the photo.</param>
    [MessageSender(XtCmd.AnalyticsSelfie)]
    public static void RequestAnalyticsSelfieCreate(string volumeDef, List<string> defIds) =>
        NetworkManager.SendServerMessage(XtCmd.AnalyticsSelfie, new SelfieRequest(volumeDef, [.. defIds]));
}
