/// <summary>Base of the steps that say something and wait for the player.</summary>
public abstract class TalkNode : GraphNode
{
    public Statement statement = new();

    /// <summary>The name of one of the dialogue's speakers.</summary>
    public string actor = "";
    public bool allowNextButton = true;

    private int _question;

    /// <summary>The player's answer, or -1 as long as there is none.</summary>
    protected int Answer { get; private set; } = -1;

    protected void Ask(Dictionary<Statement, int> options, float availableTime = 0)
    {
        int question = ++_question;
        Answer = -1;
        var speaker = DialogueTreeController.FindActor(Owner, actor);
        DialogueTreeController.Request(new MultipleChoiceRequestInfo(speaker, statement.BlackboardReplace(Board), options, availableTime,
            false, index => Take(question, index), allowNextButton));
    }

    /// <summary>Only the first answer to the latest question counts: a window may answer after the dialogue has gone on.</summary>
    private void Take(int question, int index)
    {
        if (question == _question && Answer < 0)
            Answer = Math.Max(index, 0);
    }

    protected void Begin(int answer) => (Answer, _question) = (answer, _question + 1);

    protected override void OnEnd() => _question++;
}

/// <summary>Says a line, then waits until the player goes on.</summary>
public sealed class LineNode : TalkNode
{
    protected override void OnBegin() => Ask([]);

    protected override GraphStatus OnTick() => Answer < 0 ? GraphStatus.Running : GraphStatus.Success;
}

/// <summary>Asks the player to choose, and runs the step of the choice. Fails if there is nothing to choose from.</summary>
public sealed class ChoiceNode : TalkNode
{
    public List<Choice> choices = [];

    /// <summary>The time for an answer in seconds. 0 for any time.</summary>
    public float availableTime;

    private bool _hasOptions;

    public override IReadOnlyList<GraphNode> Children =>
        [.. choices.SelectMany(static choice => new[] { choice.condition, choice.step }).OfType<GraphNode>()];

    protected override void OnBegin()
    {
        var options = new Dictionary<Statement, int>();
        for (int i = 0; i < choices.Count; i++)
        {
            if (choices[i].condition?.Check() != false)
                options.Add(choices[i].statement.BlackboardReplace(Board), i);
        }
        _hasOptions = options.Count > 0;
        if (_hasOptions)
            Ask(options, availableTime);
    }

    protected override void OnBeginAt(GraphNode child)
    {
        _hasOptions = true;
        Begin(choices.FindIndex(choice => ReferenceEquals(choice.step, child)));
    }

    protected override GraphStatus OnTick()
    {
        if (!_hasOptions || Answer >= choices.Count)
            return GraphStatus.Failure;
        return Answer < 0 ? GraphStatus.Running : choices[Answer].step?.Tick() ?? GraphStatus.Success;
    }
}

/// <summary>An answer that the player can give.</summary>
[Authored]
public sealed class Choice
{
    public Statement statement = new();

    /// <summary>Offers the answer only if this holds.</summary>
    public ConditionTask? condition;

    /// <summary>What follows the answer. If empty, the dialogue goes on after the question.</summary>
    public GraphNode? step;
}
