/// <summary>Begins a quest as soon as its trackers listen, and opens the window at its end.</summary>
public sealed class GalleryQuest : Behaviour
{
    [Authored] private QuestDefObjective? _objective;

    /// <summary>How often each task has been done.</summary>
    [Authored] private List<int> _progress = [];

    /// <summary>The side quests of the sample.</summary>
    [Authored] private List<QuestDefObjective> _sides = [];

    /// <summary>A completed quest. The sample opens the windows that players see at a quest's end.</summary>
    [Authored, ChartDef("Quest")] private string _ended = "";
    /// <summary>
    /// The position in this list is the index of the tally, and the number is its value.
    /// </summary>
    [Authored] private List<int> _finds = [];
    [Authored] private QuestDefComponent.ChallengeAffiliation _side;

    protected override void OnUpdate()
    {
        // The trackers matter only if there is an objective to begin. Without one, the manager
        // alone is enough to show the end of a quest.
        if (QuestManager.instance.OrNull() is not { } manager || _objective is not null && !IsListening)
            return;
        // Switched off before the work, so that the quest begins only once, even if a call below
        // throws.
        Enabled = false;
        if (_objective is not null)
            BeginQuest(manager, _objective);
        else
            EndQuest(manager);
    }

    /// <summary>
    /// Inactive trackers count too. A tracker that is missing or hasn't started yet makes this
    /// false, and OnUpdate tries again in the next frame.
    /// </summary>
    private bool IsListening => GetInChildren<UI_QuestStepTrackerMain>(inactive: true) is { managedStarted: true }
        && GetInChildren<UI_QuestStepTrackerSecondary>(inactive: true) is { managedStarted: true };

    private void BeginQuest(QuestManager manager, QuestDefObjective objective)
    {
        // Each side quest gets a list of its own with one objective, so that the loop below can
        // give them out one by one.
        manager.PrimaryQuestAdd(new QuestDefComponent
        {
            primaryObjectives = [objective],
            secondaryObjectiveLists = [.. _sides.Select(static side => new QuestDefComponent.ObjectiveList { objectives = [side] })],
        });
        // Needs the quest added above, because PrimaryQuest is read here. Progress of 2 and 0 sets
        // task 0 to 2 and task 1 to 0.
        for (int i = 0; i < _progress.Count; i++)
            manager.PrimaryQuest!.UpdateTask(i, _progress[i]);
        // The key is the position in secondaryObjectiveLists, which has the same order as _sides.
        for (int i = 0; i < _sides.Count; i++)
            manager.HandleCommand(new RecievedQuestCommandMessage(EQuestCMD.GIVE_OBJECTIVE) { Key = i });
    }

    private void EndQuest(QuestManager manager)
    {
        var quest = QuestChartData.GetDefComponentWithDefID<QuestDefComponent>(_ended, true)!;
        // Set before the quest is added, so that the manager receives it with the side that also
        // chooses the window below.
        quest.challengeAffiliation = _side;
        manager.PrimaryQuestAdd(quest);
        for (int i = 0; i < _finds.Count; i++)
            manager.HandleCommand(new RecievedQuestCommandMessage(EQuestCMD.SUMMARY_TALLY) { Index = i, Value = _finds[i] });
        // Jumps to the last primary objective, index 2 of three, after the tallies have been sent.
        // Primary objectives go by Index here, side quests in BeginQuest by Key.
        manager.HandleCommand(new RecievedQuestCommandMessage(EQuestCMD.GIVE_OBJECTIVE) { Index = quest.primaryObjectives.Count - 1 });
        if (_side == QuestDefComponent.ChallengeAffiliation.None)
            UI_Window_QuestCompleteSummary.OpenWindow(static _ => { });
        else
            UI_Window_ChallengeComplete.OpenWindow(static _ => { });
    }
}
