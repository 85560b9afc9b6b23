/// <summary>A line for the window with subtitles. The dialogue goes on when <see cref="Continue"/> is called.</summary>
public class SubtitlesRequestInfo(DialogueActor actor, Statement statement, Action callback)
{
    public DialogueActor actor = actor;
    public Statement statement = statement;
    public Action Continue = callback;
}

/// <summary>Says a line while the player goes on walking. Open the window before with <see cref="OpenSubtitles"/>.</summary>
public sealed class SubtitleNode : GraphNode
{
    public Statement statement = new();

    /// <summary>Who speaks, in the player's language.</summary>
    [ChartDef("Localization")] public string nameDefId = "";
    public Sprite? portrait;

    /// <summary>The dialogue that speaks now. There is one window for all of them, so each new one takes it from the last.</summary>
    internal static GraphOwner? Speaker { get; set; }

    private bool _isOver;
    private int _run;

    protected override void OnBegin()
    {
        int run = ++_run;
        (Speaker, _isOver) = (Owner, false);
        var speaker = new DialogueActor { name = LocalizationChartData.GetString(nameDefId), portrait = portrait };
        DialogueTreeController.Request(new SubtitlesRequestInfo(speaker, statement.BlackboardReplace(Board), () => _isOver |= run == _run));
    }

    /// <summary>Fails if somebody else has begun to speak. A dialogue that went on would close the window over the new line.</summary>
    protected override GraphStatus OnTick() =>
        _isOver ? GraphStatus.Success : ReferenceEquals(Speaker, Owner) ? GraphStatus.Running : GraphStatus.Failure;

    protected override void OnEnd()
    {
        _run++;
        if (_isOver || !ReferenceEquals(Speaker, Owner))
            return;
        Speaker = null;
        DialogueTreeController.EndSubtitles();
        // The dialogue breaks off, so it won't close the window itself.
        UI_Window_DialogNode.Close(true);
    }
}

/// <summary>Opens the window with subtitles, or closes it.</summary>
public sealed class OpenSubtitles : ActionTask
{
    private const float Timeout = 10;

    public bool isOpen = true;

    private float _left;
    private bool _isReady;

    protected override void OnExecute()
    {
        (_left, _isReady) = (Timeout, false);
        if (isOpen)
        {
            SubtitleNode.Speaker = Owner;
            UI_Window_DialogNode.Open(false, false, null, _ => _isReady = true);
            return;
        }
        // The window may already show the words of somebody else, who has begun to speak just now.
        if (ReferenceEquals(SubtitleNode.Speaker, Owner))
            UI_Window_DialogNode.Close(true);
        EndAction();
    }

    protected override void OnUpdate()
    {
        _left -= Clock.DeltaTime;
        if (_isReady || _left <= 0)
            EndAction(_isReady);
    }
}
