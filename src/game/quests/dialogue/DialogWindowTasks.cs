public enum EActorDisplayType
{
    Custom = 0,

    /// <summary>The character to which the dialogue belongs.</summary>
    Parent = 1,
    OtherActor = 2,

    /// <summary>The player thinks.</summary>
    Thought = 3,
}

/// <summary>Opens the dialogue window and says who speaks. Ends when the window is ready for the first line.</summary>
public sealed class OpenDialogWindow : ActionTask
{
    private const string PlaceholderImage = ImageDefDefines.DIALOG_NOPORTRAIT, ThoughtName = LocalizationDefDefines.DIALOG_THOUGHT;
    private const int LongestMissing = 10;

    public bool queueWindow;
    public EActorDisplayType actorDisplayType;
    [ChartDef("Localization")] public GraphValue<string> npcLocalizedNameDefId = "";
    [ChartDef("Image")] public GraphValue<string> npcImageDefId = "";
    public GraphValue<ActorNPCSpawner> actorNPCSpawner = new();

    private string _localizedNameDefId = "", _imageDefId = "";
    private int _run;
    private bool _isRequested;

    /// <summary>Frames in which the window was neither there nor loading. Loading begins some frames after the request.</summary>
    private int _missingFrames;

    public override string Info => $"Open Dialog Window: {actorDisplayType}"
        + (actorDisplayType == EActorDisplayType.OtherActor && actorNPCSpawner.Value.OrNull() is { } other ? $" - {other.Name}" : "");

    protected override void OnExecute()
    {
        DialogueTreeController.PassWindowTo(Owner as DialogueTreeController);
        UI_Window_Dialog.CloseWindow();
        switch (actorDisplayType)
        {
            case EActorDisplayType.Custom: (_localizedNameDefId, _imageDefId) = (npcLocalizedNameDefId.Value ?? "", npcImageDefId.Value ?? ""); break;
            case EActorDisplayType.Parent: GetIDs(FindSpawner()); break;
            case EActorDisplayType.OtherActor: GetIDs(actorNPCSpawner.Value.OrNull()); break;
            case EActorDisplayType.Thought: (_localizedNameDefId, _imageDefId) = (ThoughtName, PlaceholderImage); break;
        }
        _run++;
        (_missingFrames, _isRequested) = (0, false);
        RequestWindow();
    }

    /// <summary>Waits if the window is being loaded for another dialogue, which has ended meanwhile.</summary>
    private void RequestWindow()
    {
        if (_isRequested || CoreLoadingManager.IsLoading || CoreWindowManager.IsLoading(nameof(UI_Window_Dialog)))
            return;
        _isRequested = true;
        int run = _run;
        if (queueWindow)
            CoreWindowManager.QueueWindow<UI_Window_Dialog>(CoreWindowManager.QueuePriority.Lowest, window => SetUp(window, run));
        else
            CoreWindowManager.OpenWindow<UI_Window_Dialog>(window => SetUp(window, run));
    }

    /// <summary>Fails if the window can't be loaded.</summary>
    protected override void OnUpdate()
    {
        RequestWindow();
        if (queueWindow || CoreLoadingManager.IsLoading || CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_Dialog)))
            _missingFrames = 0;
        else if (++_missingFrames > LongestMissing)
            EndAction(false);
    }

    private void SetUp(UI_Window_Dialog window, int run)
    {
        // The dialogue may have been stopped while the window was loading.
        if (run != _run)
        {
            window.Close();
            return;
        }
        var speaker = actorNPCSpawner.Value is var spawner && spawner.Exists() ? spawner.SceneObject : AgentObject;
        window.Setup(_localizedNameDefId, _imageDefId, speaker, false);
        EndAction();
    }

    protected override void OnStop() => _run++;

    /// <summary>The character above the dialogue's object, or else the nearest one beside it.</summary>
    private ActorNPCSpawner? FindSpawner()
    {
        if (AgentObject.GetInParents<ActorNPCSpawner>().OrNull() is { } above)
            return above;
        for (var at = AgentObject.Parent; at.Exists(); at = at.Parent)
        {
            if (at.GetInChildren<ActorNPCSpawner>().OrNull() is { } beside)
                return beside;
        }
        return null;
    }

    private void GetIDs(ActorNPCSpawner? spawner)
    {
        if (!spawner.Exists() || ActorNPCChartData.GetDefWithDefID(spawner.actorNPCDefID) is not { } character)
            return;
        QuestXtHandler.ReportTalk(character.defID);
        if (character.GetComponent<LocalizedNameDefComponent>()?.localizedDefID is { Length: > 0 } name)
            _localizedNameDefId = name;
        _imageDefId = character.GetComponent<Icon2DDefComponent>()?.imageDefID ?? PlaceholderImage;
    }
}

public sealed class CloseDialogWindow : ActionTask
{
    protected override void OnExecute()
    {
        DialogueTreeController.LeaveWindow(Owner);
        UI_Window_Dialog.CloseWindow();
        EndAction();
    }
}
