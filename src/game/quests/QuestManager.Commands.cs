// Commands of the game server. Those about unknown quests, objectives or objects change nothing.
public partial class QuestManager
{
    /// <summary>States of objects that haven't been switched on yet, by their ids.</summary>
    private readonly Dictionary<string, (int State, float Age)> _laterStates = [];

    public void HandleCommand(RecievedQuestCommandMessage message)
    {
        switch (message.Command)
        {
            case EQuestCMD.SET_STATE:
                FormerRoom.Mention(XtCmd.QuestCommand, message.ObjectId);
                _laterStates.Remove(message.ObjectId);
                if (GetWorldObject(message.ObjectId).OrNull() is { } changed)
                    SetState(changed, message.Value, message.Age);
                else
                    _laterStates[message.ObjectId] = (message.Value, message.Age);
                break;
            case EQuestCMD.ASK:
                Ask(message.ObjectId, message.Value);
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

    /// <summary>After a return, the server tells only of objects that have left the state 0.</summary>
    private void RememberStates()
    {
        foreach (var changed in Objects.All<NetworkedObjectInfo>(inactive: true))
        {
            // The state of a daily quest is what the player has done for it. Once the quest is finished, the server no longer tells of it.
            if (changed.State != 0 && changed.actorType != NetworkedObjectInfo.EActorType.dailyQuest)
                FormerRoom.Add(XtCmd.QuestCommand, changed.uuid, () => SetState(changed, 0));
        }
    }

    private void SetState(NetworkedObjectInfo changed, int state, float age = 0)
    {
        if (!changed.Exists() || changed.State == state)
            return;
        changed.StateAge = age;
        // What players had done for a daily quest before they came is no news.
        if (changed.actorType == NetworkedObjectInfo.EActorType.dailyQuest && age > 0)
            changed.State = state;
        else
            changed.UpdateState(state);
        LookForFullGroup(changed);
    }

    /// <summary>Called when an object is switched on for the first time. The server may have told its state before that.</summary>
    public void CatchUp(NetworkedObjectInfo inObject)
    {
        if (_laterStates.Remove(inObject.uuid, out var later))
            SetState(inObject, later.State, later.Age);
    }

    /// <summary>Begins the dialogue of an object. The server waits for an answer, so a talk that ends without one counts as "no".</summary>
    private void Ask(string uuid, int dialogue)
    {
        _questions.Add(uuid);
        if (GetWorldObject(uuid).OrNull()?.FindDialogue(dialogue).OrNull() is { } talk)
            talk.StartGraph(_ => AnswerNo());
        else
            AnswerNo();

        void AnswerNo()
        {
            if (_questions.Contains(uuid))
                NetworkObjectAskResponse(uuid, "0");
        }
    }

    private Quest? Find(int key) => key == RecievedQuestCommandMessage.PrimaryKey ? PrimaryQuest : _secondaryQuests.GetValueOrDefault(key);

    private void GiveObjective(RecievedQuestCommandMessage message)
    {
        if (PrimaryQuest is not { } primary || ObjectivesOf(primary, message.Key) is not { } objectives
            || (uint)message.Index >= (uint)objectives.Count)
            return;
        var objective = objectives[message.Index];
        var taskStates = message.Value == 0 ? message.Tasks : null;
        if (Find(message.Key) is { } known)
        {
            // After a lost connection, the server repeats how far the player is. The end of a quest is news only once.
            if (!known.IsCompleted || known.CurrentObjective.ObjectiveInfo != objective)
                known.SetCurrentObjective(objective, taskStates);
            return;
        }
        var side = new Quest(objective, false, taskStates, primary.QuestDef);
        _secondaryQuests.Add(message.Key, side);
        CoreMessageManager.SendMessage(new SecondaryQuestAddedMessage(side, isNews: taskStates is null));
    }

    private static List<QuestDefObjective>? ObjectivesOf(Quest primary, int key)
    {
        if (primary.QuestDef is not { } quest)
            return primary.PrimaryObjectives;
        if (key == RecievedQuestCommandMessage.PrimaryKey)
            return quest.primaryObjectives;
        return (uint)key < (uint)quest.secondaryObjectiveLists.Count ? quest.secondaryObjectiveLists[key].objectives : null;
    }
}
