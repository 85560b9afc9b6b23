// The kinds of definitions for quests. Each field names a component that such a definition has.

[ChartTemplate("Quest", "", "Quest")]
public class QuestTemplate : ChartTemplateBase
{
    public QuestDefComponent? questDefComponent;
}

/// <summary>
/// The taskDefs of its component refer to definitions of the Task kind below.
/// </summary>
[ChartTemplate("Objective", "", "Objective")]
public class ObjectiveTemplate : ChartTemplateBase
{
    public ObjectiveDefComponent? objectiveDefComponent;
}

[ChartTemplate("Task", "", "Task")]
public class TaskTemplate : ChartTemplateBase
{
    public TaskDefComponent? taskDefComponent;
}

[ChartTemplate("Daily Quest", "", "DailyQuest")]
public class DailyQuestTemplate : ChartTemplateBase
{
    public DailyQuestDefComponent? dailyQuestDefComponent;
}

[ChartTemplate("Queens Quest Event", "", "QueensQuestEvent")]
public class QueensQuestEventTemplate : ChartTemplateBase
{
    public QueensQuestEventDefComponent? queensQuestEventDefComponent;
    /// <summary>
    /// The same type of component that DialogUtils.IsDialogAvailable reads from calendar
    /// definitions to learn whether a period is open.
    /// </summary>
    public AvailabilityDefComponent? calendarDefComponent;
}

/// <summary>
/// Belongs to the CraftableItem chart, not to one of its own. The cachedUserVarDefId of a
/// QueensQuestEventDefComponent points into that chart too, but needs a UserVarDefComponent, which
/// this template doesn't name.
/// </summary>
[ChartTemplate("Queens Event", "", "CraftableItem")]
public class QueensEventTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public Icon2DDefComponent? icon2DDefComponent;
    public AvailabilityDefComponent? calendarDefComponent;
}

[ChartTemplate("Tutorial Pop-Up", "", "TutorialPopUp")]
public class TutorialPopUpTemplate : ChartTemplateBase
{
    /// <summary>
    /// The pop-up's own component has only pages, so a name for the whole comes from here.
    /// </summary>
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public TutorialPopUpDefComponent? tutorialPopUpDefComponent;
}

/// <summary>
/// Its component holds nothing but primary objectives: a title or player limits, as in
/// QuestDefComponent, have no place here.
/// </summary>
[ChartTemplate("Tutorial Quest", "", "TutorialQuest")]
public class TutorialQuestTemplate : ChartTemplateBase
{
    public TutorialQuestDefComponent? tutorialQuestDefComponent;
}
