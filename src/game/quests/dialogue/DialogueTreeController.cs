/// <summary>
/// Runs a dialogue: a graph in which <see cref="LineNode"/> and <see cref="ChoiceNode"/> talk to the player. It starts when somebody
/// begins the talk.
/// </summary>
public class DialogueTreeController : GraphOwner
{
    private static readonly DialogueActor _nobody = new();

    public List<DialogueActor> actors = [];

    public DialogueTreeController() => StartsWhen = GraphStart.Asked;

    /// <summary>Raised for each line. If nobody listens, the line is lost and the dialogue waits.</summary>
    public static event Action<MultipleChoiceRequestInfo>? MultipleChoiceRequested;

    /// <summary>A talk that breaks off never gets to its last step. An open window would keep the player from walking.</summary>
    protected override void OnBroken() => UI_Window_Dialog.CloseWindow();

    internal static void Request(MultipleChoiceRequestInfo request) => MultipleChoiceRequested?.Invoke(request);

    /// <summary>Finds a speaker of the dialogue by name. Dialogues without such a speaker get a nameless one.</summary>
    internal static DialogueActor FindActor(GraphOwner dialogue, string name) =>
        (dialogue as DialogueTreeController).OrNull()?.actors.Find(actor => actor.name == name) ?? _nobody;
}
