// Commands of the game server. Those about unknown quests, objectives or objects change nothing.
public partial class QuestManager
{
    public void HandleCommand(QuestCommandMessage message)
    {
        switch (message.Command)
        {
            case EQuestCMD.SET_STATE:
                if (GetWorldObject(message.ObjectId).OrNull() is { } changed && changed.State != message.Value)
                    changed.UpdateState(message.Value);
                break;
            case EQuestCMD.ASK:
                GetWorldObject(message.ObjectId).OrNull()?.FindDialogue(message.Value).OrNull()?.StartGraph();
                break;
            case EQuestCMD.TASK_PROGRESS:
                Find(message.Key)?.UpdateTask(message.Index, message.Value);
                break;
            case EQuestCMD.GIVE_OBJECTIVE:
                GiveObjective(message);
                break;
            case EQuestCMD.SUMMARY_TALLY when questSummary is { } summary:
                summary.SetTallyValue((QuestSummary.TallyType)message.Index, message.Value);
                CoreMessageManager.SendMessage(new QuestSummaryUpdatedMessage(summary));
                break;
            case EQuestCMD.SUMMARY_TALLY or EQuestCMD.NOTIFY:
                break;
            default:
                LogError($"QuestManager - HandleCommand -- command not implemented: {message.Command}");
                break;
        }
    }

    private Quest? Find(int key) => key == QuestCommandMessage.PrimaryKey ? PrimaryQuest : _secondaryQuests.GetValueOrDefault(key);

    private void GiveObjective(QuestCommandMessage message)
    {
        if (PrimaryQuest is not { } primary || ObjectivesOf(primary, message.Key) is not { } objectives
            || (uint)message.Index >= (uint)objectives.Count)
            return;
        var objective = objectives[message.Index];
        var taskStates = message.Value == 0 ? message.Tasks : null;
        if (Find(message.Key) is { } known)
        {
            known.SetCurrentObjective(objective, taskStates);
            return;
        }
        var side = new Quest(objective, false, taskStates, primary.QuestDef);
        _secondaryQuests.Add(message.Key, side);
        CoreMessageManager.SendMessage(new SecondaryQuestAddedMessage(side));
    }

    private static List<QuestDefObjective>? ObjectivesOf(Quest primary, int key)
    {
        if (primary.QuestDef is not { } quest)
            return primary.SocialExpanseDef?.primaryObjectives;
        if (key == QuestCommandMessage.PrimaryKey)
            return quest.primaryObjectives;
        return (uint)key < (uint)quest.secondaryObjectiveLists.Count ? quest.secondaryObjectiveLists[key].objectives : null;
    }
}
