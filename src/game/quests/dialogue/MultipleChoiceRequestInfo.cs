/// <summary>A line of a dialogue, with the player's possible answers. The dialogue waits until <see cref="SelectOption"/> is called.</summary>
public class MultipleChoiceRequestInfo(DialogueActor actor, Statement statement, Dictionary<Statement, int> options, float availableTime,
    bool showLastStatement, Action<int> callback, bool allowNextButton)
{
    public MultipleChoiceRequestInfo(DialogueActor actor, Statement statement, Dictionary<Statement, int> options, Action<int> callback,
        bool allowNextButton)
        : this(actor, statement, options, 0, false, callback, allowNextButton) { }

    public DialogueActor actor = actor;

    /// <summary>The answers, each with its index in the dialogue.</summary>
    public Dictionary<Statement, int> options = options;

    /// <summary>The time for an answer in seconds. 0 for any time.</summary>
    public float availableTime = availableTime;
    public bool showLastStatement = showLastStatement;
    public Action<int> SelectOption = callback;
    public Statement statement = statement;

    /// <summary>Whether the player may go on without an answer.</summary>
    public bool allowNextButton = allowNextButton;
}
