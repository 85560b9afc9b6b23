using Kx.Debug;

/// <summary>Lets developers play a quest again, with a button of the console.</summary>
public class SimpleQuestReset : BehaviourBase
{
    /// <summary>If empty, the quest that the player is on.</summary>
    [Authored, ChartDef("Quest")] private string _questDefId = "";

    protected override void OnEnable()
    {
        base.OnEnable();
        DebugConsole.AddDebugButtons(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        DebugConsole.RemoveDebugButtons(this);
    }

    [Callable]
    [DebugButton("Begin Quest Anew", "Quests")]
    public void Reset()
    {
        string quest = _questDefId.Length > 0 ? _questDefId : QuestManager.instance.OrNull()?.PrimaryQuest?.DefId ?? "";
        if (quest.Length > 0)
            QuestXtHandler.RequestQuestReset(quest);
    }
}
