namespace Tamsel.Engine;

public enum GraphStatus { Resting, Running, Success, Failure }

/// <summary>
/// A step of a behaviour graph. It is ticked each frame until it has succeeded or failed; ticked again it begins anew.
/// What it keeps while it runs lies in its own fields: each owner has a copy of the graph.
/// </summary>
[Authored]
public abstract class GraphNode
{
    /// <summary>By which others find it; see <see cref="GraphOwner.FindNode"/>.</summary>
    public string Tag = "";

    private GraphOwner? _owner;

    public GraphStatus Status { get; private set; }

    protected internal GraphOwner Owner => _owner ?? throw new InvalidOperationException($"{GetType().Name} belongs to no running graph.");

    /// <summary>The variables that its values can name.</summary>
    protected internal Blackboard Board { get; private set; } = null!;

    // --- Running ------------------------------------------------------------------------------------------------

    /// <summary>The first call of a run; then <see cref="OnTick"/> follows at once.</summary>
    protected virtual void OnBegin() { }

    protected abstract GraphStatus OnTick();

    /// <summary>After the last tick of a run, or when the graph is stopped meanwhile.</summary>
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
            // A callback of its beginning may have stopped the graph.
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

    private void Finish(GraphStatus status)
    {
        if (status == GraphStatus.Running || Status != GraphStatus.Running)
            return;
        Status = status;
        OnEnd();
    }

    /// <summary>Ends it and all below it where they are.</summary>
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
        foreach (var child in Children)
            child.Stop();
    }

    // --- Tree ---------------------------------------------------------------------------------------------------

    protected internal virtual IReadOnlyList<GraphNode> Children => [];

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

    internal void Attach(GraphOwner owner, Blackboard board)
    {
        (_owner, Board) = (owner, board);
        GraphValues.Bind(this, board);
        foreach (var child in Children)
            child.Attach(owner, board);
    }
}
