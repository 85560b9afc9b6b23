// The quest log.
public partial class QuestManager
{
    private const string LogList = ListDefDefines.QUESTLOG;

    private LinearQuestListData? _linearQuestListData;
    private MyUserInfo? _logOwner;

    /// <summary>The quests of the quest log. Built for each player when somebody first asks for it.</summary>
    public ILinearQuestListData LinearQuestListData
    {
        get
        {
            if (_linearQuestListData is null || _logOwner != UserManager.Me)
                (_linearQuestListData, _logOwner) = (new LinearQuestListData(LogList), UserManager.Me);
            return _linearQuestListData;
        }
    }

    /// <summary>How many finished quests the player hasn't seen in the quest log yet.</summary>
    public int LinearQuestAlerts
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            CoreMessageManager.SendMessage(new LinearQuestAlertsUpdatedMessage(value));
        }
    }

    public void ClearLinearQuestAlerts() => LinearQuestAlerts = 0;

    /// <summary>Marks a quest of the log as finished. Other quests are ignored.</summary>
    private void CompleteInLog(string questDefId)
    {
        if (LinearQuestListData.Quests.Find(quest => quest.QuestDefId == questDefId) is not { IsCompleted: false } done)
            return;
        done.MarkAsComplete = true;
        CoreMessageManager.SendMessage(new LinearQuestCompleteMessage(done));
        LinearQuestAlerts++;
    }
}
