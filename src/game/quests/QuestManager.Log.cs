// The quest log.
public partial class QuestManager
{
    private const string LogList = ListDefDefines.QUESTLOG;

    private ILinearQuestListData? _linearQuestListData;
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
        // Only for samples of the quest log.
        set => (_linearQuestListData, _logOwner) = (value, UserManager.Me);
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

    /// <summary>The level in which the quests of an area are played. Empty for an unknown area.</summary>
    public static string SocialExpanseAreaToLevelDefId(SocialExpanseArea area)
    {
        switch (area)
        {
            case SocialExpanseArea.SWAMP: return "2147";
            case SocialExpanseArea.FOREST: return LevelDefDefines.FERNHOLLOW;
            case SocialExpanseArea.REDTUNDRA or SocialExpanseArea.VELDT: return LevelDefDefines.EMBERCOAST;
            default:
                Dbg.LogError($"Tried to convert invalid SocialExpanseArea:{area}");
                return "";
        }
    }

    /// <summary>The quest of the log that the player can do now, if it belongs to one land.</summary>
    public static SocialExpanseDefComponent? GetActiveSocialExpanseQuest() =>
        instance.OrNull() is { } manager && UserManager.Me is not null && manager.LinearQuestListData.CurrentAvailableQuest is { } quest
            ? QuestChartData.GetDefWithDefID(quest.QuestDefId, true)?.GetComponent<SocialExpanseDefComponent>() : null;

    public void ClearLinearQuestAlerts() => LinearQuestAlerts = 0;

    private void CongratulateAfterReward(WindowClosedMessage message)
    {
        CoreMessageManager.RemoveListener<WindowClosedMessage>(CongratulateAfterReward, nameof(UI_Window_ItemPopup));
        UI_Window_OkPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.QUESTLOG_ALLTITLE),
            LocalizationChartData.GetString(LocalizationDefDefines.QUESTLOG_ALLTEXT));
    }

    /// <summary>The server says that the player has finished a quest of the log.</summary>
    public void HandleQuestGenericLinearQuestCompleteResponse(RecievedQuestGenericLinearQuestCompleteMessage message)
    {
        if (LinearQuestListData.Quests.Find(quest => quest.QuestDefId == $"{message.QuestDefId}") is not { } done)
            LogError($"Linear Quest not found in QuestListData!!! {message.QuestDefId}");
        else if (done.IsCompleted)
            LogWarning($"Receiving Quest Complete response for a quest that is already completed! {message.QuestDefId}");
        else
            CompleteInLog(done);
    }

    /// <summary>The message about the end of a quest may have been lost with a connection.</summary>
    private void CompleteMissed()
    {
        foreach (var quest in LinearQuestListData.Quests)
        {
            if (!quest.IsCompleted && GetQuestCompleted(quest.QuestDefId))
                CompleteInLog(quest);
        }
    }

    private void CompleteInLog(ILinearQuestData done)
    {
        done.MarkAsComplete = true;
        CoreMessageManager.SendMessage(new LinearQuestCompleteMessage(done));
        CoreMessageManager.SendMessage(new SocialExpanseGenericQuestCompletedMessage(
            UserManager.Me?.Inventory.GetItemByDefId(LogList)?.GetComponent<SocialExpanseLinearGenericQuestsCompletionItemComponent>()));
        LinearQuestAlerts++;
        if (done == LinearQuestListData.Quests[^1])
            CoreMessageManager.AddListener<WindowClosedMessage>(CongratulateAfterReward, nameof(UI_Window_ItemPopup));
    }
}
