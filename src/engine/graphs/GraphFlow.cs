namespace Tamsel.Engine;

/// <summary>Base of the nodes that run several steps.</summary>
public abstract class GraphList : GraphNode
{
    public List<GraphNode> Steps = [];

    public override IReadOnlyList<GraphNode> Children => Steps;
}

/// <summary>Runs its steps one after another. Fails as soon as one of them fails.</summary>
public sealed class SequenceNode : GraphList
{
    private int _at;

    protected override void OnBegin() => _at = 0;
    protected override void OnBeginAt(GraphNode child) => _at = Steps.IndexOf(child);

    protected override GraphStatus OnTick()
    {
        for (; _at < Steps.Count; _at++)
        {
            if (Steps[_at].Tick() is not GraphStatus.Success and var status)
                return status;
        }
        return GraphStatus.Success;
    }
}

/// <summary>Runs its steps one after another until one succeeds. Fails if none does.</summary>
public sealed class SelectorNode : GraphList
{
    private int _at;

    protected override void OnBegin() => _at = 0;
    protected override void OnBeginAt(GraphNode child) => _at = Steps.IndexOf(child);

    protected override GraphStatus OnTick()
    {
        for (; _at < Steps.Count; _at++)
        {
            if (Steps[_at].Tick() is not GraphStatus.Failure and var status)
                return status;
        }
        return GraphStatus.Failure;
    }
}

public enum ParallelEnd { All, FirstSuccess, FirstEnd }

/// <summary>Runs all steps at the same time.</summary>
public sealed class ParallelNode : GraphList
{
    public ParallelEnd EndsWith;
    private readonly List<GraphNode> _running = [];

    protected override void OnBegin()
    {
        _running.Clear();
        _running.AddRange(Steps);
    }

    protected override GraphStatus OnTick()
    {
        for (int i = 0; i < _running.Count; i++)
        {
            var status = _running[i].Tick();
            if (status == GraphStatus.Running)
                continue;
            if (EndsWith == ParallelEnd.FirstEnd
                || EndsWith == ParallelEnd.FirstSuccess && status == GraphStatus.Success
                || EndsWith == ParallelEnd.All && status == GraphStatus.Failure)
                return status;
            _running.RemoveAt(i--);
        }
        if (_running.Count > 0)
            return GraphStatus.Running;
        return EndsWith == ParallelEnd.FirstSuccess ? GraphStatus.Failure : GraphStatus.Success;
    }

    protected override void OnEnd()
    {
        foreach (var step in _running)
            step.Stop();
    }
}

/// <summary>Repeats one step, at most once per frame.</summary>
public sealed class RepeatNode : GraphNode
{
    public GraphNode Step;

    /// <summary>How often to run the step. 0 repeats it forever.</summary>
    public GraphValue<int> Times = new();

    /// <summary>Stops repeating as soon as the step ends with this result. By default any result is fine.</summary>
    public GraphStatus Until = GraphStatus.Resting;

    private int _count;

    public override IReadOnlyList<GraphNode> Children => [Step];

    protected override void OnBegin() => _count = 0;

    protected override GraphStatus OnTick()
    {
        var status = Step.Tick();
        if (status == GraphStatus.Running)
            return status;
        if (status == Until || Times.Value > 0 && ++_count >= Times.Value)
            return Until == GraphStatus.Resting ? status : GraphStatus.Success;
        return GraphStatus.Running;
    }
}

/// <summary>Succeeds if its step fails, and fails if it succeeds.</summary>
public sealed class NotNode : GraphNode
{
    public GraphNode Step;

    public override IReadOnlyList<GraphNode> Children => [Step];

    protected override GraphStatus OnTick() => Step.Tick() switch
    {
        GraphStatus.Success => GraphStatus.Failure,
        GraphStatus.Failure => GraphStatus.Success,
        var status => status,
    };
}

/// <summary>Runs the step whose index is in a value.</summary>
public sealed class SwitchNode : GraphList
{
    /// <summary>The index, starting at 0. There is nothing to run if it is out of range.</summary>
    public GraphValue<int> Number = new();

    /// <summary>If true, a new number stops the current step and starts the other one. Otherwise the first choice stays.</summary>
    public bool IsLive;

    private int _chosen;

    protected override void OnBegin() => _chosen = Number.Value;
    protected override void OnBeginAt(GraphNode child) => _chosen = Steps.IndexOf(child);

    protected override GraphStatus OnTick()
    {
        if (IsLive && Number.Value != _chosen)
        {
            if ((uint)_chosen < (uint)Steps.Count)
                Steps[_chosen].Stop();
            _chosen = Number.Value;
        }
        return (uint)_chosen < (uint)Steps.Count ? Steps[_chosen].Tick() : IsLive ? GraphStatus.Running : GraphStatus.Failure;
    }
}

/// <summary>Runs one of its steps, chosen at random.</summary>
public sealed class ChanceNode : GraphList
{
    /// <summary>How likely each step is, compared to the others. Steps without a weight count as 1.</summary>
    public List<float> Weights = [];

    private int _chosen;

    protected override void OnBegin()
    {
        float left = 0;
        for (int i = 0; i < Steps.Count; i++)
            left += WeightOf(i);
        left *= Rng.Value;
        _chosen = 0;
        while (_chosen < Steps.Count - 1 && (left -= WeightOf(_chosen)) > 0)
            _chosen++;
    }

    protected override void OnBeginAt(GraphNode child) => _chosen = Steps.IndexOf(child);

    private float WeightOf(int step) => step < Weights.Count ? MathF.Max(Weights[step], 0) : 1;

    protected override GraphStatus OnTick() => _chosen < Steps.Count ? Steps[_chosen].Tick() : GraphStatus.Failure;
}

/// <summary>Runs another graph with the blackboard of this one.</summary>
public sealed class SubGraphNode : GraphNode
{
    public Graph Graph;
    private GraphNode? _root;

    protected override void OnBegin()
    {
        if (_root is not null)
            return;
        var body = GraphBody.Of(Graph);
        foreach (var variable in body.Variables)
        {
            if (!Board.Has(variable.Name))
                Board.Variables.Add(variable);
        }
        _root = body.Root;
        _root!.Attach(Owner, Board, OwnObject);
    }

    protected override GraphStatus OnTick() => _root!.Tick();

    protected override void OnEnd() => _root?.Stop();
}

/// <summary>Waits for some seconds of game time.</summary>
public sealed class WaitNode : GraphNode
{
    public GraphValue<float> Seconds = 1;
    private float _left;

    protected override void OnBegin() => _left = Seconds.Value;

    protected override GraphStatus OnTick()
    {
        if (_left <= 0)
            return GraphStatus.Success;
        _left -= Clock.DeltaTime;
        return GraphStatus.Running;
    }
}
