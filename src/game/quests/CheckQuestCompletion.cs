/// <summary>Shows or hides its object, depending on whether the player has finished a quest.</summary>
public class CheckQuestCompletion : ManagedBehaviour
{
    [ChartDef("Quest")] public string questId = "";
    public bool activeWhenQuestComplete;
    public bool activeWhenQuestIncomplete;

    protected override void MStart()
    {
        base.MStart();
        this.Listen<PrimaryQuestUpdatedMessage>(_ => Refresh());
        Refresh();
    }

    private void Refresh()
    {
        bool isDone = BaseDef.isValidDefID(questId) && QuestManager.instance.OrNull()?.GetQuestCompleted(questId) == true;
        SceneObject.SetActive(isDone ? activeWhenQuestComplete : activeWhenQuestIncomplete);
    }
}
