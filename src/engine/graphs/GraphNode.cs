namespace Tamsel.Engine;

public enum GraphStatus { Resting, Running, Success, Failure }

/// <summary>
/// A step of a behaviour graph. It is ticked each frame until it succeeds or fails. The next tick starts it again. A step can
/// keep its state in fields, because each object has its own copy of the graph.
/// </summary>
[Authored]
public abstract class GraphNode
{
    /// <summary>A name by which code finds this step; see <see cref="GraphOwner.FindNode"/>.</summary>
    public string Tag = "";

    private GraphOwner? _owner;
    private SceneObject? _agent;
    private GraphNode[] _attached = [];

    public GraphStatus Status { get; private set; }

    protected internal GraphOwner Owner => _owner ?? throw new InvalidOperationException($"{GetType().Name} belongs to no running graph.");

    /// <summary>The object that the steps work on if they name no other one. Usually the object that runs the graph.</summary>
    protected internal SceneObject OwnObject => _agent.OrNull() ?? Owner.SceneObject;

    /// <summary>The variables that the values of this step can refer to.</summary>
    protected internal Blackboard Board { get; private set; } = null!;

    /// <summary>Called at the start of a run, just before the first <see cref="OnTick"/>.</summary>
    protected virtual void OnBegin() { }

    /// <summary>Called each frame while the step runs.</summary>
    protected abstract GraphStatus OnTick();

    /// <summary>Called after the last tick of a run, and when a running step is stopped.</summary>
    protected virtual void OnEnd() { }

    public GraphStatus Tick()
    {
        try
        {
            if (Status != GraphStatus.Running)
            {
                Status = GraphStatus.Running;
                OnBegin();
            }
            // OnBegin may have stopped the graph.
            if (Status == GraphStatus.Running)
                Finish(OnTick());
        }
        catch (Exception exception)
        {
            Log.Exception(exception, _owner);
            Finish(GraphStatus.Failure);
        }
        return Status;
    }

    /// <summary>Begins a run at a step further down, as if the steps before it had ended. The next tick continues there.</summary>
    /// <returns>False if neither this step nor one below it has the tag.</returns>
    internal bool BeginAt(string tag)
    {
        if (Tag.Equals(tag, StringComparison.OrdinalIgnoreCase))
            return true;
        foreach (var child in Children)
        {
            if (!child.BeginAt(tag))
                continue;
            Status = GraphStatus.Running;
            OnBeginAt(child);
            return true;
        }
        return false;
    }

    /// <summary>Called instead of <see cref="OnBegin"/> if a run begins at a certain child.</summary>
    protected virtual void OnBeginAt(GraphNode child) => OnBegin();

    private void Finish(GraphStatus status)
    {
        if (status == GraphStatus.Running || Status != GraphStatus.Running)
            return;
        Status = status;
        OnEnd();
    }

    /// <summary>Stops this step and all steps below it.</summary>
    public void Stop()
    {
        if (Status == GraphStatus.Running)
        {
            Status = GraphStatus.Resting;
            try
            {
                OnEnd();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, _owner);
            }
        }
        Status = GraphStatus.Resting;
        // Many graphs repeat a short step in every frame, so this must not allocate.
        foreach (var child in _attached)
            child.Stop();
    }

    public virtual IReadOnlyList<GraphNode> Children => [];

    /// <summary>This step and all steps below it.</summary>
    public IEnumerable<GraphNode> All() => Children.SelectMany(static child => child.All()).Prepend(this);

    public GraphNode? Find(string tag)
    {
        if (Tag.Equals(tag, StringComparison.OrdinalIgnoreCase))
            return this;
        foreach (var child in Children)
        {
            if (child.Find(tag) is { } found)
                return found;
        }
        return null;
    }

    internal void Attach(GraphOwner owner, Blackboard board, SceneObject? agent = null)
    {
        (_owner, Board, _agent) = (owner, board, agent);
        GraphValues.Bind(this, board);
        _attached = [.. Children];
        foreach (var child in _attached)
            child.Attach(owner, board, agent);
    }
}
