using Tamsel.Engine;

/// <summary>Gives the player a quest, so that the tracker has something to show.</summary>
public sealed class GalleryQuest : Behaviour
{
    [Authored] private QuestDefObjective _objective;

    /// <summary>How often each task has been done.</summary>
    [Authored] private List<int> _progress = [];

    protected override void OnUpdate()
    {
        if (GetInChildren<UI_QuestStepTrackerMain>(inactive: true) is not { managedStarted: true })
            return;
        Enabled = false;
        QuestManager.instance!.PrimaryQuestAdd(new QuestDefComponent { primaryObjectives = [_objective] });
        for (int i = 0; i < _progress.Count; i++)
            QuestManager.instance!.PrimaryQuest!.UpdateTask(i, _progress[i]);
    }
}
