/// <summary>A lantern in the kitchen that shows one hint of the last answer.</summary>
public class HintCube : BehaviourBase
{
    /// <summary>Which of the answer's hints it shows.</summary>
    public int codeHintIndex;
    public CodeHintType currentHint;
    public Visual? hintRenderer;

    /// <summary>In the order of the hint types.</summary>
    public List<Material> hintTypeMaterials = [];

    protected override void OnStart()
    {
        base.OnStart();
        hintRenderer = hintRenderer.OrNull() ?? GetInChildren<Visual>(inactive: true);
        SetHintType(currentHint);
        this.Listen<CodeAttemptMessage>(message => SetHintType(message.Attempt.Hint.hints.ElementAtOrDefault(codeHintIndex)));
        this.Listen<CodeNotesClearedMessage>(_ => SetHintType(CodeHintType.None));
    }

    public void SetHintType(CodeHintType type)
    {
        hintRenderer!.Material = hintTypeMaterials[(int)type];
        currentHint = type;
    }
}
