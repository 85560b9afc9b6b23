/// <summary>
/// Stands in the place of the quest trackers while no quest goes on here. Names the next quest, which waits in another land, or speaks of the
/// small jobs of each day once all quests of the log are done. Leads to the world map, which shows where they are.
/// </summary>
public class UI_NoQuestHint : BehaviourBase
{
    /// <summary>The hint waits so many seconds, because each land begins the main quest anew a moment after the player arrives.</summary>
    private const float Patience = 5;

    [Authored] private SceneObject _hint;
    [Authored] private List<SceneObject> _forJobs = [], _forQuest = [];
    [Authored] private KxTextLabel _questName;

    private float _freeSeconds;

    protected override void OnUpdate()
    {
        bool isFree = QuestManager.instance.OrNull() is { PrimaryQuest: null or { IsCompleted: true }, SecondaryQuests.Count: 0 }
            && UserManager.Me is not null && RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true };
        _freeSeconds = isFree ? _freeSeconds + Clock.DeltaTime : 0;
        var next = _freeSeconds > Patience ? QuestManager.instance!.LinearQuestListData.CurrentAvailableQuest : null;
        bool isShown = _freeSeconds > Patience && (next is null ? HasJobs() : next.QuestSocialExpanseArea != SocialExpanseArea.NONE);
        _hint.SetActive(isShown);
        if (!isShown)
            return;
        foreach (var part in _forJobs)
            part.SetActive(next is null);
        foreach (var part in _forQuest)
            part.SetActive(next is not null);
        _questName.Text = next?.QuestName ?? "";
    }

    /// <summary>Whether a small job is left today. Otherwise, the map has none to show.</summary>
    private static bool HasJobs()
    {
        foreach (var job in DailyQuestChartData.AllDefs)
        {
            if (job.GetComponent<DailyQuestDefComponent>() is { } quest && !DailyQuestInteractableItemComponent.IsDoneToday(quest.dailyQuestUUID))
                return true;
        }
        return false;
    }

    [Callable] public void BtnClicked_WorldMap() => CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull()?.BtnClicked_WorldMap();
}
