/// <summary>Passes the game server's commands about quests on to the <see cref="QuestManager"/>.</summary>
[MessageRouteHandler]
public static class QuestXtHandler
{
    [MessageRoute(XtCmd.QuestCommand)]
    public static void HandleQuestCommand(QuestCommandMessage message) => QuestManager.instance.OrNull()?.HandleCommand(message);

    [MessageRoute(XtCmd.QuestCommandVT)]
    public static void HandleQuestCommandVT(QuestCommandMessage message) => QuestManager.instance.OrNull()?.HandleCommand(message);
}
