/// <summary>Passes the game server's commands about quests on to the <see cref="QuestManager"/>.</summary>
[MessageRouteHandler]
public static class QuestXtHandler
{
    /// <summary>Asks the server how far the player is in a quest. It answers with the objectives, as for any change.</summary>
    /// <param name="success">Called with the answer.</param>
    [MessageSender(XtCmd.QuestOpen)]
    public static async Task RequestQuestOpen(string questDefId, Action<RequestQuestOpenSuccessMessage>? success = null)
    {
        NetworkManager.SendServerMessage(XtCmd.QuestOpen, new RecievedQuestOpenMessage(questDefId));
        if (success is not null
            && await ServerAnswers.Await<RequestQuestOpenSuccessMessage>(
                answer => answer.QuestDef is null || answer.QuestDef.defID == questDefId) is { } answer)
            success(answer);
    }

    /// <summary>Begins a quest anew. The server does it only for developers.</summary>
    [MessageSender(XtCmd.QuestResetQuestsDEBUG)]
    public static void RequestQuestReset(string questDefId) =>
        NetworkManager.SendServerMessage(XtCmd.QuestResetQuestsDEBUG, new RecievedQuestOpenMessage(questDefId));

    /// <summary>Tells the server that the player talks to a character.</summary>
    [MessageSender(XtCmd.QuestActorTriggered)]
    public static void ReportTalk(string characterDefId) =>
        NetworkManager.SendServerMessage(XtCmd.QuestActorTriggered, new TalkMessage(characterDefId));

    [MessageRoute(XtCmd.QuestOpen)]
    public static void HandleQuestOpen(RecievedQuestOpenMessage message)
    {
        UserManager.Me?.Inventory.ReopenQuest(message.QuestDefId);
        CoreMessageManager.SendMessage(
            new RequestQuestOpenSuccessMessage(QuestChartData.GetDefComponentWithDefID<QuestDefComponent>(message.QuestDefId)));
    }

    [MessageRoute(XtCmd.QuestStart)]
    public static void HandleQuestStart(RecievedQuestStartMessage message) => QuestManager.instance.OrFail().HandleQuestStart(message);

    [MessageRoute(XtCmd.QuestSetupGroupObjects)]
    public static void HandleGroupObjects(RecievedQuestSetupGroupObjects message) =>
        QuestManager.instance.OrFail().HandleQuestSetupGroupObjects(message);

    [MessageRoute(XtCmd.QuestGenericLinearQuestComplete)]
    public static void HandleLinearQuestComplete(RecievedQuestGenericLinearQuestCompleteMessage message) =>
        QuestManager.instance.OrFail().HandleQuestGenericLinearQuestCompleteResponse(message);

    [MessageRoute(XtCmd.QuestCommand)]
    public static void HandleQuestCommand(RecievedQuestCommandMessage message) => QuestManager.instance.OrFail().HandleCommand(message);

    [MessageRoute(XtCmd.QuestCommandVT)]
    public static void HandleQuestCommandVT(RecievedQuestCommandMessage message) => QuestManager.instance.OrFail().HandleCommand(message);
}
