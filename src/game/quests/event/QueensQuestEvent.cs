/// <summary>Shows some objects of a level until the player has seen the introduction of the current event, and others from then on.</summary>
public class QueensQuestEvent : ManagedBehaviour
{
    public SceneObject?[] onIfIntroAvailable = [];
    public SceneObject?[] offIfIntroAvailable = [];

    protected override void MStart()
    {
        base.MStart();
        this.Listen<Message>(CoreEventID.LevelLoaded, OnLevelLoaded);
    }

    private void OnLevelLoaded(Message message)
    {
        if (RoomManager.instance.OrNull()?.CurrentLevelDef is null || QuestManager.instance.OrNull() is not { } manager)
            return;
        manager.SetupQueensQuestEvent();
        bool isAvailable = manager.IsQueensQuestEventIntroAvailable;
        foreach (var shown in onIfIntroAvailable)
            shown.OrNull()?.SetActive(isAvailable);
        foreach (var shown in offIfIntroAvailable)
            shown.OrNull()?.SetActive(!isAvailable);
    }
}
