/// <summary>Lines of which a character says one by chance.</summary>
[Authored]
public class DialogData
{
    /// <summary>
    /// Ids of texts, not the texts themselves. An empty list means that the character has nothing
    /// to say here, and ChooseObjectiveLine then fails.
    /// </summary>
    [ChartDef("Localization")] public List<string> dialog = [];
}

/// <summary>Everything that a character says about one objective, from the first word about it to its end.</summary>
public class ObjectiveDialogData : Asset
{
    /// <summary>
    /// Each of these fields belongs to one value of EObjectiveTalk, and Of connects the two. They
    /// start as empty lists, so a part without lines needs no null check.
    /// </summary>
    public DialogData objectiveIntroDialog = new();
    public DialogData objectiveStartDialog = new();
    public DialogData objectiveStartAcceptDialogOptions = new();
    public DialogData objectiveStartDenyDialogOptions = new();
    public DialogData objectiveAcceptedDialog = new();
    public DialogData objectiveDeniedDialog = new();
    public DialogData objectiveCompleteDialog = new();
    public DialogData objectiveInProgressDialog = new();
    public DialogData objectiveFailedDialog = new();
    public DialogData objectiveCanCompleteDialog = new();
    public DialogData objectiveCanCompleteAcceptDialogOptions = new();
    public DialogData objectiveCanCompleteDenyDialogOptions = new();
    public DialogData objectiveCanCompleteAcceptedDialog = new();
    public DialogData objectiveCanCompleteDeniedDialog = new();

    /// <summary>
    /// The last case serves CanCompleteDenied and any value without a case. A new part of a talk
    /// must get its own case, or it would silently use the lines for a denied completion.
    /// </summary>
    public DialogData Of(EObjectiveTalk part) => part switch
    {
        EObjectiveTalk.Intro => objectiveIntroDialog,
        EObjectiveTalk.Start => objectiveStartDialog,
        EObjectiveTalk.StartAcceptOptions => objectiveStartAcceptDialogOptions,
        EObjectiveTalk.StartDenyOptions => objectiveStartDenyDialogOptions,
        EObjectiveTalk.Accepted => objectiveAcceptedDialog,
        EObjectiveTalk.Denied => objectiveDeniedDialog,
        EObjectiveTalk.Complete => objectiveCompleteDialog,
        EObjectiveTalk.InProgress => objectiveInProgressDialog,
        EObjectiveTalk.Failed => objectiveFailedDialog,
        EObjectiveTalk.CanComplete => objectiveCanCompleteDialog,
        EObjectiveTalk.CanCompleteAcceptOptions => objectiveCanCompleteAcceptDialogOptions,
        EObjectiveTalk.CanCompleteDenyOptions => objectiveCanCompleteDenyDialogOptions,
        EObjectiveTalk.CanCompleteAccepted => objectiveCanCompleteAcceptedDialog,
        _ => objectiveCanCompleteDeniedDialog,
    };
}

/// <summary>The parts of a talk about an objective.</summary>
public enum EObjectiveTalk
{
    /// <summary>
    /// The first value is the default of ChooseObjectiveLine.part, so a step that names no part
    /// chooses from the intro.
    /// </summary>
    Intro,
    Start,
    StartAcceptOptions,
    StartDenyOptions,
    Accepted,
    Denied,
    Complete,
    InProgress,
    Failed,
    CanComplete,
    CanCompleteAcceptOptions,
    CanCompleteDenyOptions,
    CanCompleteAccepted,
    /// <summary>
    /// Has no case by name in Of, but gets its lines through the last one.
    /// </summary>
    CanCompleteDenied,
}

/// <summary>Chooses what a character says about an objective. Lines show it by the variable's name in square brackets.</summary>
public sealed class ChooseObjectiveLine : ActionTask
{
    public ObjectiveDialogData? data;
    public EObjectiveTalk part;
    /// <summary>
    /// Receives the chosen text, already looked up from its id. Later steps and lines read it from
    /// this variable.
    /// </summary>
    public GraphValue<string> line = new();

    public override string Info => $"Choose a line about the objective: {part}";

    protected override void OnExecute()
    {
        // Missing data is treated like a part without lines.
        var lines = data.OrNull()?.Of(part).dialog ?? [];
        // The index runs from 0 to one below the count: with three lines it is 0, 1 or 2. Without
        // lines the variable is emptied, so that the text of an earlier run doesn't stay in it.
        line.Value = lines.Count > 0 ? LocalizationChartData.GetString(lines[Rng.Range(0, lines.Count)]) : "";
        // Comes after the assignment, so the text is in place when the graph goes on. Ending with
        // false lets the graph tell that there was nothing to say.
        EndAction(lines.Count > 0);
    }
}
