namespace Tamsel.Engine;

/// <summary>Asks a condition once, then runs one of two steps.</summary>
public sealed class IfNode : GraphNode
{
    public ConditionTask Condition;
    public GraphNode Yes;

    /// <summary>If empty, the node succeeds when the condition doesn't hold.</summary>
    public GraphNode? No;

    private GraphNode? _chosen;

    public override IReadOnlyList<GraphNode> Children => No is null ? [Condition, Yes] : [Condition, Yes, No];

    protected override void OnBegin() => _chosen = Condition.Check() ? Yes : No;

    protected override void OnBeginAt(GraphNode child) => _chosen = child;

    protected override GraphStatus OnTick() => _chosen?.Tick() ?? GraphStatus.Success;
}

/// <summary>Runs a step as long as a condition holds. Asks each frame. Once the answer is no, stops the step and fails.</summary>
public sealed class WhileNode : GraphNode
{
    public ConditionTask Condition;
    public GraphNode Step;

    public override IReadOnlyList<GraphNode> Children => [Condition, Step];

    protected override GraphStatus OnTick()
    {
        if (Condition.Check())
            return Step.Tick();
        Step.Stop();
        return GraphStatus.Failure;
    }
}

/// <summary>Several conditions in the place of one.</summary>
public sealed class ConditionList : ConditionTask
{
    public List<ConditionTask> Conditions = [];

    /// <summary>If true, one condition that holds is enough. Otherwise all must hold.</summary>
    public bool Any;

    public override IReadOnlyList<GraphNode> Children => Conditions;

    protected override bool OnCheck() =>
        Any ? Conditions.Exists(static condition => condition.Check()) : Conditions.TrueForAll(static condition => condition.Check());
}
