namespace Tamsel.Engine;

/// <summary>Steps that hold others.</summary>
public abstract class GraphList : GraphNode
{
    public List<GraphNode> Steps = [];

    protected internal override IReadOnlyList<GraphNode> Children => Steps;
}

/// <summary>One after the other; fails with the first that fails.</summary>
public sealed class SequenceNode : GraphList
{
    private int _at;

    protected override void OnBegin() => _at = 0;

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

/// <summary>One after the other until one succeeds.</summary>
public sealed class SelectorNode : GraphList
{
    private int _at;

    protected override void OnBegin() => _at = 0;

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

/// <summary>All at once.</summary>
public sealed class ParallelNode : GraphList
{
    public ParallelEnd EndsWith;
    private readonly List<GraphNode> _left = [];

    protected override void OnBegin()
    {
        _left.Clear();
        _left.AddRange(Steps);
    }

    protected override GraphStatus OnTick()
    {
        for (int i = 0; i < _left.Count; i++)
        {
            var status = _left[i].Tick();
            if (status == GraphStatus.Running)
                continue;
            if (EndsWith == ParallelEnd.FirstEnd || EndsWith == ParallelEnd.FirstSuccess && status == GraphStatus.Success || EndsWith == ParallelEnd.All && status == GraphStatus.Failure)
                return status;
            _left.RemoveAt(i--);
        }
        return _left.Count > 0 ? GraphStatus.Running : EndsWith == ParallelEnd.FirstSuccess ? GraphStatus.Failure : GraphStatus.Success;
    }

    protected override void OnEnd()
    {
        foreach (var step in _left)
            step.Stop();
    }
}

/// <summary>One step again and again, at most once a frame.</summary>
public sealed class RepeatNode : GraphNode
{
    public GraphNode Step;

    /// <summary>0: without end.</summary>
    public GraphValue<int> Times = new();

    /// <summary>Ends as soon as the step ends so; by default it goes on whatever comes.</summary>
    public GraphStatus Until = GraphStatus.Resting;

    private int _count;

    protected internal override IReadOnlyList<GraphNode> Children => [Step];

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

/// <summary>Succeeds where its step fails, and the other way round.</summary>
public sealed class NotNode : GraphNode
{
    public GraphNode Step;

    protected internal override IReadOnlyList<GraphNode> Children => [Step];

    protected override GraphStatus OnTick() => Step.Tick() switch
    {
        GraphStatus.Success => GraphStatus.Failure,
        GraphStatus.Failure => GraphStatus.Success,
        var status => status,
    };
}

/// <summary>The step whose number a value holds; none beyond the last.</summary>
public sealed class SwitchNode : GraphList
{
    public GraphValue<int> Number = new();

    /// <summary>Follows the value while it runs: the former step is stopped.</summary>
    public bool IsLive;

    private int _chosen;

    protected override void OnBegin() => _chosen = Number.Value;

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

/// <summary>One of its steps, by chance.</summary>
public sealed class ChanceNode : GraphList
{
    /// <summary>How likely each is beside the others; 1 for those without a number.</summary>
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

    private float WeightOf(int step) => step < Weights.Count ? MathF.Max(Weights[step], 0) : 1;

    protected override GraphStatus OnTick() => _chosen < Steps.Count ? Steps[_chosen].Tick() : GraphStatus.Failure;
}

/// <summary>Another graph, with the variables of this one.</summary>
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
        _root!.Attach(Owner, Board);
    }

    protected override GraphStatus OnTick() => _root!.Tick();

    protected override void OnEnd() => _root?.Stop();
}

/// <summary>Waits, by the game's clock.</summary>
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
