// Steps about the event that is on now.

/// <summary>Makes the quest of the event the player's main quest.</summary>
public sealed class QueensQuestEventSetIntroActive : ActionTask
{
    public override string Info => "Queens Quest Event Set Intro Active";

    protected override void OnExecute()
    {
        QuestManager.instance.OrFail().QueensQuestEventAdd();
        EndAction();
    }
}

/// <summary>Remembers that the player has seen the introduction of the event.</summary>
public sealed class QueensQuestEventSetIntroComplete : ActionTask
{
    public override string Info => "Queens Quest Event Set Intro Complete";

    protected override void OnExecute()
    {
        QuestManager.instance.OrFail().SetQueensQuestEventIntroAvailable(1);
        EndAction();
    }
}

public sealed class QueensQuestEventIsIntroAvailable : ConditionTask
{
    public override string Info => "Is Queens Quest Event intro available";

    /// <summary>An event can begin and end while the player is in the level.</summary>
    protected override bool OnCheck()
    {
        var quests = QuestManager.instance.OrFail();
        quests.SetupQueensQuestEvent();
        return quests.IsQueensQuestEventIntroAvailable;
    }
}
