/// <summary>
/// Runs a dialogue: a graph in which <see cref="LineNode"/> and <see cref="ChoiceNode"/> talk to the player. It starts when somebody
/// begins the talk.
/// </summary>
public class DialogueTreeController : GraphOwner
{
    /// <summary>After this many seconds without its window, a talk may hang, so players can begin it anew.</summary>
    private const float LongestPause = 8;

    private static readonly DialogueActor _nobody = new();

    /// <summary>The dialogue that has opened the window and not closed it yet.</summary>
    private static DialogueTreeController? _speaking;

    /// <summary>The dialogue that was the last to open the window.</summary>
    private static DialogueTreeController? _latest;

    public List<DialogueActor> actors = [];

    private double _pausedAt = double.NegativeInfinity;

    /// <summary>Whether the dialogue has to close the window at its end. In shops, the shop does that.</summary>
    private bool _mustCloseWindow;

    public DialogueTreeController() => StartsWhen = GraphStart.Asked;

    /// <summary>
    /// True while the talk has closed its window and goes on in a moment, for example after a film. Players who press the key once too often
    /// would lose the rest of it.
    /// </summary>
    public bool IsPausing => IsRunning && Clock.Time - _pausedAt < LongestPause;

    /// <summary>
    /// Prolongs the pause while the player reads a message, such as one about a reward. When the talk is over, the pause is over too: players
    /// can begin the talk again at once, for example by knocking at a small door.
    /// </summary>
    protected override void OnUpdate()
    {
        if (!IsRunning)
        {
            _pausedAt = double.NegativeInfinity;
            // Its next run may open only a shop.
            if (ReferenceEquals(_latest, this))
                _latest = null;
            CloseForgottenWindow();
        }
        else if (IsPausing && CoreWindowManager.IsPopupInFront)
            _pausedAt = Clock.Time;
        base.OnUpdate();
    }

    /// <summary>Authors can forget the last step of a talk. Players could neither walk nor close the window then.</summary>
    private void CloseForgottenWindow()
    {
        if (!ReferenceEquals(_speaking, this))
            return;
        _speaking = null;
        if (!_mustCloseWindow || !UI_Window_Dialog.IsInstantiatedAndOpen)
            return;
        Dbg.LogError($"The talk of {Path} ends without <CloseDialogWindow />.");
        UI_Window_Dialog.CloseWindow();
    }

    /// <summary>True from the first line to the end of a talk, also while its window is closed for a film or a reward.</summary>
    public static bool IsPlayerInTalk => _latest.OrNull() is { IsRunning: true };

    /// <summary>Raised for each line. If nobody listens, the line is lost and the dialogue waits.</summary>
    public static event Action<MultipleChoiceRequestInfo>? MultipleChoiceRequested;

    /// <summary>A talk that breaks off never gets to its last step. An open window would keep the player from walking.</summary>
    protected override void OnBroken()
    {
        // If the player is talking to somebody else by now, that talk needs the window.
        if (_speaking.OrNull() is not { IsRunning: true } other || ReferenceEquals(other, this))
            UI_Window_Dialog.CloseWindow();
        if (ReferenceEquals(_speaking, this))
            _speaking = null;
        TakenFromPlayer.GiveBack(SceneObject);
    }

    /// <summary>There is one window for all dialogues. One that loses it would wait for an answer for ever, so it ends.</summary>
    /// <param name="next">The dialogue that speaks now.</param>
    /// <param name="mustClose">Whether it also has to close the window.</param>
    internal static void PassWindowTo(DialogueTreeController? next, bool mustClose = true)
    {
        var last = _speaking;
        _speaking = _latest = next;
        next.OrNull()?._mustCloseWindow = mustClose;
        if (!last.Exists() || !last.IsRunning || ReferenceEquals(last, next))
            return;
        last.Stop(false);
        TakenFromPlayer.GiveBack(last.SceneObject);
    }

    internal static void LeaveWindow(GraphOwner dialogue)
    {
        if (ReferenceEquals(_speaking, dialogue))
            _speaking = null;
        if (dialogue is DialogueTreeController talk)
            talk._pausedAt = Clock.Time;
    }

    /// <summary>Raised for each subtitle.</summary>
    public static event Action<SubtitlesRequestInfo>? SubtitlesRequested;

    /// <summary>Raised when a subtitle ends early, because its graph has stopped.</summary>
    public static event Action? SubtitlesFinished;

    internal static void Request(SubtitlesRequestInfo request) => SubtitlesRequested?.Invoke(request);

    internal static void EndSubtitles() => SubtitlesFinished?.Invoke();

    internal static void Request(MultipleChoiceRequestInfo request) => MultipleChoiceRequested?.Invoke(request);

    /// <summary>Finds a speaker of the dialogue by name. Dialogues without such a speaker get a nameless one.</summary>
    internal static DialogueActor FindActor(GraphOwner dialogue, string name) =>
        (dialogue as DialogueTreeController).OrNull()?.actors.Find(actor => actor.name == name) ?? _nobody;
}
