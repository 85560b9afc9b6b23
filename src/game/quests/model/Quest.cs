/// <summary>A quest that the player is on. The game server runs it; this is what the client knows about it.</summary>
public class Quest
{
    /// <summary>
    /// Decides in TellUpdate which kind of message reports a change.
    /// </summary>
    private readonly bool _isPrimary;

    public Quest(QuestDefObjective objective, bool isPrimary, List<(int Task, int Progress)>? taskStates = null)
    {
        _isPrimary = isPrimary;
        // Uses Begin rather than SetCurrentObjective, so creating a quest sends no update message.
        CurrentObjective = Begin(objective, taskStates);
    }

    /// <summary>
    /// This overload and the three below differ in the kind of definition and set just the matching
    /// property. The type of the last argument picks one.
    /// </summary>
    public Quest(QuestDefObjective objective, bool isPrimary, List<(int Task, int Progress)>? taskStates, QuestDefComponent? questDef)
        : this(objective, isPrimary, taskStates) => QuestDef = questDef;

    public Quest(QuestDefObjective objective, bool isPrimary, List<(int Task, int Progress)>? taskStates, SocialExpanseDefComponent? expanseDef)
        : this(objective, isPrimary, taskStates) => SocialExpanseDef = expanseDef;

    public Quest(QuestDefObjective objective, bool isPrimary, List<(int Task, int Progress)>? taskStates, TutorialQuestDefComponent? tutorialDef)
        : this(objective, isPrimary, taskStates) => TutorialQuestDef = tutorialDef;

    public Quest(QuestDefObjective objective, bool isPrimary, List<(int Task, int Progress)>? taskStates, QueensQuestEventDefComponent? eventDef)
        : this(objective, isPrimary, taskStates) => QueensQuestEventDef = eventDef;

    /// <summary>
    /// At most one of these four is set, and none by the shortest constructor. The members below
    /// rely on this when they take the first that isn't null, so a new kind of quest must be added
    /// to their chains too.
    /// </summary>
    public QuestDefComponent? QuestDef { get; }
    public SocialExpanseDefComponent? SocialExpanseDef { get; }
    public TutorialQuestDefComponent? TutorialQuestDef { get; }
    public QueensQuestEventDefComponent? QueensQuestEventDef { get; }
    /// <summary>
    /// Each new objective replaces the whole object along with its tasks. Code that keeps the old
    /// one no longer sees progress.
    /// </summary>
    public QuestObjective CurrentObjective { get; private set; }

    /// <summary>The definition of the quest, whatever kind of quest it is.</summary>
    public string DefId => ((DefComponent?)QuestDef ?? SocialExpanseDef ?? (DefComponent?)TutorialQuestDef ?? QueensQuestEventDef)
        is { def: { } known } ? known.defID : "";

    /// <summary>The main objectives of the quest, from the first to the last.</summary>
    public List<QuestDefObjective> PrimaryObjectives =>
        QuestDef?.primaryObjectives ?? SocialExpanseDef?.primaryObjectives ?? TutorialQuestDef?.primaryObjectives
        ?? QueensQuestEventDef?.primaryObjectives ?? [];

    /// <summary>
    /// Depends on which objective is current, not on its tasks: a quest is completed as soon as it
    /// reaches the final objective, even with tasks at zero.
    /// </summary>
    public bool IsCompleted => CurrentObjective.IsFinalObjective;

    /// <summary>Whether the player has done anything for it.</summary>
    public bool HasBegun => CurrentObjective.ObjectiveInfo != PrimaryObjectives.FirstOrDefault()
        || CurrentObjective.Tasks.Exists(static task => task.CurrentProgress > 0);

    /// <summary>
    /// Empty for land and tutorial quests, whose definitions aren't asked here.
    /// </summary>
    public string Title => (QuestDef?.LocTitle ?? QueensQuestEventDef?.LocTitle)?.localizedString ?? "";
    public string Description => (QuestDef?.LocDescription ?? QueensQuestEventDef?.LocDescription)?.localizedString ?? "";
    public string GiverName => QuestDef?.LocGiverName?.localizedString ?? "";
    public string Location => QuestDef?.LocLocation?.localizedString ?? "";
    public ImageDefComponent? ImageDef => QuestDef?.IconImage ?? QueensQuestEventDef?.GameImage;
    public bool IsChallenge => QuestDef is { challengeAffiliation: not QuestDefComponent.ChallengeAffiliation.None };

    private static QuestObjective Begin(QuestDefObjective definition, List<(int Task, int Progress)>? taskStates)
    {
        var objective = new QuestObjective(definition);
        // Null leaves each task at zero. The pairs may come in any order and may leave tasks out,
        // since each one names its task by index.
        foreach (var (task, progress) in taskStates ?? [])
        {
            // The cast turns a negative index into a huge number, so one comparison refuses both
            // ends: with two tasks, 0 and 1 pass, while 2 and -1 are skipped without a log entry.
            if ((uint)task < (uint)objective.Tasks.Count)
                objective.Tasks[task].CurrentProgress = progress;
        }
        return objective;
    }

    /// <param name="objective">What the player has to do now.</param>
    /// <param name="taskStates">How far they are with it. Null if it begins now.</param>
    public void SetCurrentObjective(QuestDefObjective objective, List<(int Task, int Progress)>? taskStates = null)
    {
        // The objective is replaced before the message goes out, because listeners read it from
        // this quest.
        CurrentObjective = Begin(objective, taskStates);
        // Only null counts as news. An empty list means that known progress is being restored,
        // even though it sets nothing.
        TellUpdate(isNews: taskStates is null);
    }

    /// <summary>
    /// The progress is the new total, not an amount to add. A message goes out even if the total is
    /// the same as before.
    /// </summary>
    public void UpdateTask(int taskIndex, int progress)
    {
        if ((uint)taskIndex >= (uint)CurrentObjective.Tasks.Count)
        {
            Dbg.LogError($"Task with taskIndex {taskIndex} not found in obgjective {CurrentObjective.Title}");
            return;
        }
        CurrentObjective.Tasks[taskIndex].CurrentProgress = progress;
        TellUpdate(isNews: true);
    }

    /// <summary>
    /// Only the message for the primary quest carries the news flag; for other quests it has no
    /// effect.
    /// </summary>
    private void TellUpdate(bool isNews)
    {
        if (_isPrimary)
            CoreMessageManager.SendMessage(new PrimaryQuestUpdatedMessage(this, isNews));
        else
            CoreMessageManager.SendMessage(new SecondaryQuestUpdatedMessage(this));
    }
}
