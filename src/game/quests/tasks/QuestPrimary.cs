/// <summary>Makes a quest the player's main quest. The server then says how far the player is.</summary>
public sealed class QuestPrimary : NetworkActionTask
{
    public string questName = "";
    [ChartDef("Quest")] public string questDefID = "";

    public override string Info => questDefID.Length == 0
        ? "!!MISSING questName!! Server/Client script - Adds a primary quest to the GUI objectives"
        : $"Server/Client script - Adds the primary quest {questName} to the GUI objectives";

    protected override void OnExecute()
    {
        EndAction();
        if (questName.Length == 0)
        {
            Dbg.LogError("QuestPrimary = missing questName", OwnObject);
            return;
        }
        if (QuestManager.instance.OrNull() is not { } manager || QuestChartData.GetDefWithDefID(questDefID, true) is not { } def)
            return;
        if (def.GetComponent<QuestDefComponent>() is { } quest)
            manager.PrimaryQuestAdd(quest);
        else if (def.GetComponent<SocialExpanseDefComponent>() is { } expanse)
            manager.PrimarySocialExpanseQuestAdd(expanse);
        else if (def.GetComponent<TutorialQuestDefComponent>() is { } tutorial)
            manager.PrimaryTutorialQuestAdd(tutorial);
        else
            return;
        QuestXtHandler.RequestQuestOpen(questDefID).FireAndForget();
    }
}

/// <summary>Marks the steps that the server runs once, when it opens the level. They belong into state 0 of the object.</summary>
public sealed class QuestStartup : NetworkActionTask
{
    public override string Info => """
        Server script - QuestStartup
        Automatically called from server upon start.
        All startup actions should be on the state 0 branch on the state switch setup.
        There should be no other actions on this node.
        """;
}

/// <summary>Shows a quest that the server is about to give. Belongs beside <see cref="Quest_QA"/>.</summary>
public sealed class QuestInventoryAdd : ActionTask
{
    public string questName = "";
    [ChartDef("Quest")] public string questID = "";

    public override string Info => $"Adds {(questName.Length > 0 ? questName : "!!QUEST NEEDED!!")} to the clients quest log.";

    protected override void OnExecute()
    {
        if (UserManager.Me?.Inventory is { } inventory && questID.Length > 0)
        {
            inventory.AddTestQuest(questID);
            RemoveIfRefused(inventory, questID).FireAndForget();
        }
        EndAction();
    }

    /// <summary>If the server hasn't given the quest when it has answered everything, it has refused to give it.</summary>
    private static async Task RemoveIfRefused(Inventory inventory, string quest)
    {
        await ServerAnswers.UntilSettled(static () => false);
        inventory.RemoveEarlyQuest(quest);
    }
}

/// <summary>Whether the player has a quest, is on it, or has finished it.</summary>
public sealed class QuestInventoryCheck : ConditionTask
{
    public enum EQuestStatus { Owned = 0, Active = 1, Complete = 2 }

    public EQuestStatus questStatus;
    public string questName = "";
    [ChartDef("Quest")] public string questID = "";

    public override string Info => questName.Length == 0 ? "!!missing questDefId!!" : $"{questName} is " + questStatus switch
    {
        EQuestStatus.Owned => "owned (active or inactive)",
        EQuestStatus.Active => "active",
        _ => "complete",
    };

    protected override bool OnCheck() => questName.Length > 0
        && UserManager.Me?.Inventory.GetItemByDefId(questID)?.GetComponent<QuestItemComponent>() is { } quest
        && questStatus switch
        {
            EQuestStatus.Owned => true,
            EQuestStatus.Active => quest.IsOpen,
            _ => !quest.IsOpen,
        };
}

/// <summary>Whether the player has reached an objective and still has to do this task of it. Works on the client and on the server.</summary>
public sealed class QuestTaskOpen : NetworkConditionTask
{
    [ChartDef("Quest")] public string questID = "";

    /// <summary>-1 for the main objectives, else the list of a side quest.</summary>
    public int questObjectiveListIndex = RecievedQuestCommandMessage.PrimaryKey;
    public int objectiveIndex;
    public GraphValue<int> taskIndex = 0;

    public override string[]? ToServer(ServerValues values) =>
    [
        QuestScriptCommands.CheckObjective, questID, $"{questObjectiveListIndex}", $"{objectiveIndex}", $"{(int)Comparison.EqualTo}",
        values.Text(taskIndex),
    ];

    protected override bool OnCheck() => QuestManager.instance.OrNull() is { } manager
        && manager.ObjectiveOf(questID, questObjectiveListIndex) == objectiveIndex
        && !manager.IsTaskDone(questID, questObjectiveListIndex, taskIndex.Value);
}

/// <summary>Whether the player has reached an objective of a quest. Works on the client and on the server.</summary>
public sealed class QuestObjectiveCheck : NetworkConditionTask
{
    [ChartDef("Quest")] public string questID = "";

    /// <summary>-1 for the main objectives, else the list of a side quest.</summary>
    public int questObjectiveListIndex = RecievedQuestCommandMessage.PrimaryKey;
    public int objectiveIndex;
    public Comparison compareMethod = Comparison.EqualTo;

    public override string Info => $"Objective of {questID} is {compareMethod} {objectiveIndex}";

    public override string[]? ToServer(ServerValues values) =>
        compareMethod is Comparison.EqualTo or Comparison.GreaterOrEqualTo or Comparison.LessOrEqualTo
            ? [QuestScriptCommands.CheckObjective, questID, $"{questObjectiveListIndex}", $"{objectiveIndex}", $"{(int)compareMethod}"]
            : values.Refuse(compareMethod);

    protected override bool OnCheck() => QuestManager.instance.OrNull()?.ObjectiveOf(questID, questObjectiveListIndex) is >= 0 and var now
        && compareMethod.Holds(now, objectiveIndex);
}
