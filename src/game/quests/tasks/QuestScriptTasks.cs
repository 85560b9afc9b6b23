using EItemType = Interactable.EItemType;

// Steps of the game server about quests and rewards. The client passes them at once.

/// <summary>Begins an objective, or counts a task of the current one.</summary>
public sealed class QuestObjectives : NetworkActionTask
{
    public enum EObjectiveAction { UpdateTask = 0, GiveObjective = 1 }

    public EObjectiveAction objectiveAction;
    [ChartDef("Quest")] public string questChartID = "";

    /// <summary>-1 for the main quest, else the list of a side quest. -2 if nobody has set it yet.</summary>
    public int questObjectiveListIndex = -2;
    public int objectiveIndex = -1;
    public GraphValue<int> taskIndex = -1;
    public QuestManager.EGiveObjectiveResetMode resetMode;

    /// <summary>Each object counts only once for the task, so that players need different ones. Only for the progress of a quest.</summary>
    public bool onlyOnce;

    /// <summary>
    /// Seconds until the same object counts again for a player, for things that come back. Only for the progress of a quest.
    /// </summary>
    public int countsAgainAfter;

    public override string[]? ToServer(ServerValues values)
    {
        bool isSet = questObjectiveListIndex > -2 && objectiveIndex >= 0;
        if (objectiveAction == EObjectiveAction.UpdateTask)
        {
            return isSet && values.Read(taskIndex) >= 0
                ? [QuestScriptCommands.UpdateTask, $"{questObjectiveListIndex}", $"{objectiveIndex}", values.Text(taskIndex), .. Quest,
                    .. onlyOnce ? [values.AgentId] : countsAgainAfter > 0 ? [values.AgentId, $"{countsAgainAfter}"] : Array.Empty<string>()]
                : values.Fail("Set questObjectiveListIndex, objectiveIndex and taskIndex.");
        }
        if (!isSet)
            return values.Fail("Set questObjectiveListIndex and objectiveIndex.");
        return resetMode == QuestManager.EGiveObjectiveResetMode.All && objectiveIndex != 0
            ? values.Fail("Only the first objective can reset all others: set objectiveIndex=\"0\" or another resetMode.")
            : [QuestScriptCommands.GiveObjective, $"{questObjectiveListIndex}", $"{objectiveIndex}", $"{(int)resetMode}", .. Quest];
    }

    /// <summary>With a quest, the server changes the progress of the player. Without one, that of the whole room.</summary>
    private string[] Quest => questChartID.Length > 0 ? [questChartID] : [];

    public override string Info => objectiveAction == EObjectiveAction.UpdateTask
        ? $"Server script - Progress Objective: {objectiveIndex} Task: {taskIndex}"
        : resetMode != QuestManager.EGiveObjectiveResetMode.None
            ? $"Server script - Reset Objective ({resetMode}) {questObjectiveListIndex} Objective: {objectiveIndex}"
            : $"Server script - Objective Add QuestObjectiveListIndex: {questObjectiveListIndex} Objective: {objectiveIndex}";
}

/// <summary>Adds one to a count of the quest's summary.</summary>
public sealed class QuestUpdateResults : NetworkActionTask
{
    public enum EResultVariable { SideQuest = 0, Cinders = 1, Secrets = 2, Treasures = 3, Puzzles = 4 }

    public EResultVariable resultVariable;

    /// <summary>The player's quest to which the find belongs. Without one, it counts for the whole room.</summary>
    [ChartDef("Quest")] public string questChartID = "";

    public override string[]? ToServer(ServerValues values) =>
        [QuestScriptCommands.UpdateTally, $"{(int)resultVariable}", .. questChartID.Length > 0 ? [questChartID] : Array.Empty<string>()];

    public override string Info => $"Server script - updates the {resultVariable} summary tally";
}

/// <summary>Gives likes.</summary>
public sealed class QuestGiveEmbers : NetworkActionTask
{
    public GraphValue<int> emberAmount = new();

    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.GiveLikes, values.Text(emberAmount)];

    public override string Info => $"Give {emberAmount} embers";
}

[NotYetUsed("For quests that end before the player has left their land.")]
public sealed class QuestOnExit : NetworkActionTask
{
    public GraphValue<int> cmdId = 41;

    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.ExitQuest, values.Text(cmdId)];

    public override string Info => "Server script - Triggers a quest exit";
}

/// <summary>Adds a quest to those that the player has begun.</summary>
public sealed class Quest_QA : NetworkActionTask
{
    public string questName = "";
    [ChartDef("Quest")] public string questID = "";

    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.AddQuest, questID];

    public override string Info => $"Server script - Adds {(questName.Length > 0 ? questName : "!!QUEST NEEDED!!")} to players inventory";
}

/// <summary>Gives what is in a locked chest. The loot depends on the land.</summary>
public sealed class SocialExpanseLockedChestGiveLoot : LootTask
{
    public EItemType chestType = EItemType.SocialExpanseBronzeChest;

    public override string[]? ToServer(ServerValues values) => GetListId(values.LandObjectsId) is { Length: > 0 } list
        ? [QuestScriptCommands.GiveLoot, list, $"{(int)chestType}"]
        : values.Fail($"There is no loot for a {chestType} in this land: use QuestGiveLoot.");

    public override string Info => $"Server script - Give Loot for {chestType} chest for the current expanse.";

    /// <summary>The loot of the chest in a land. Empty if the land has no such chests.</summary>
    /// <param name="landObjectsId">The definition of the land's objects.</param>
    public string GetListId(string landObjectsId) => (landObjectsId, chestType) switch
    {
        (NetworkedObjectsDefDefines.FERNHOLLOW_OBJECTS, EItemType.SocialExpanseBronzeChest) => LootDefDefines.FERNHOLLOW_BRONZECHEST,
        (NetworkedObjectsDefDefines.FERNHOLLOW_OBJECTS, EItemType.SocialExpanseSilverChest) => LootDefDefines.FERNHOLLOW_SILVERCHEST,
        (NetworkedObjectsDefDefines.FERNHOLLOW_OBJECTS, EItemType.SocialExpanseGoldChest) => LootDefDefines.FERNHOLLOW_GOLDCHEST,
        (NetworkedObjectsDefDefines.EMBERCOAST_OBJECTS, EItemType.SocialExpanseBronzeChest) => LootDefDefines.EMBERCOAST_BRONZECHEST,
        (NetworkedObjectsDefDefines.EMBERCOAST_OBJECTS, EItemType.SocialExpanseSilverChest) => LootDefDefines.EMBERCOAST_SILVERCHEST,
        (NetworkedObjectsDefDefines.EMBERCOAST_OBJECTS, EItemType.SocialExpanseGoldChest) => LootDefDefines.EMBERCOAST_GOLDCHEST,
        // A land that nobody has built yet.
        ("22975", EItemType.SocialExpanseBronzeChest) => "30591",
        ("22975", EItemType.SocialExpanseSilverChest) => "30590",
        ("22975", EItemType.SocialExpanseGoldChest) => "30589",
        _ => "",
    };
}
