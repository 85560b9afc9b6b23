/// <summary>
/// Stands in the place of the quest trackers once the player has finished all quests of the log, and leads to the world map with its small
/// jobs for each day.
/// </summary>
public class UI_NoQuestHint : BehaviourBase
{
    [Authored] private SceneObject _hint;

    private static bool HasNothingToDo => QuestManager.instance.OrNull() is { PrimaryQuest: null, SecondaryQuests.Count: 0 } quests
        && UserManager.Me is not null && quests.LinearQuestListData.CurrentAvailableQuest is null;

    protected override void OnUpdate() => _hint.SetActive(HasNothingToDo);

    [Callable] public void BtnClicked_WorldMap() => CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull()?.BtnClicked_WorldMap();
}
