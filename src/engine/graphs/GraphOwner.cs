namespace Tamsel.Engine;

public enum GraphStart
{
    /// <summary>Starts when the object is switched on.</summary>
    Enabled,

    /// <summary>Starts only when code calls <see cref="GraphOwner.StartGraph()"/>.</summary>
    Asked,
}

/// <summary>Runs a behaviour graph on its object.</summary>
public class GraphOwner : Behaviour
{
    /// <summary>The graph to run. If it is set later, the start waits for it.</summary>
    public Graph? Graph;

    /// <summary>Steps for this object alone, instead of a graph. They can refer to objects in the same file.</summary>
    public GraphNode? Steps;

    public GraphStart StartsWhen;

    /// <summary>Starts the graph again each time it ends.</summary>
    public bool Repeats;

    private Graph? _ownGraph;
    private GraphNode? _root;
    private Blackboard? _board;
    private Action<bool>? _finished;
    private bool _startPending;

    public bool IsRunning { get; private set; }
    public bool IsPaused { get; private set; }

    public Blackboard Board => _board.Exists() ? _board : _board = SceneObject.GetOrAdd<Blackboard>();

    public bool HasGraph => Steps is not null || Graph.Exists();

    protected override void OnEnable() => _startPending |= StartsWhen == GraphStart.Enabled && !IsRunning;

    protected override void OnDisable() => Stop(false);

    /// <summary>Runs the graph from its root. Stops the current run first. The first step runs at once.</summary>
    /// <param name="finished">Called at the end, also if the run is stopped. Gets true if the graph succeeded.</param>
    public void StartGraph(Action<bool>? finished = null)
    {
        Stop(false);
        _finished = finished;
        if (Prepare() is null)
        {
            _startPending = true;
            return;
        }
        (_startPending, IsRunning, IsPaused) = (false, true, false);
        Step();
    }

    [Callable]
    public void StartGraph() => StartGraph(null);

    [Callable]
    public void Stop(bool success)
    {
        _startPending = false;
        if (!IsRunning)
            return;
        IsRunning = IsPaused = false;
        _root?.Stop();
        ReportEnd(success);
    }

    [Callable]
    public void Pause() => IsPaused = IsRunning;

    [Callable]
    public void Resume() => IsPaused = false;

    private void ReportEnd(bool success)
    {
        var finished = _finished;
        _finished = null;
        finished?.Invoke(success);
    }

    protected internal override void OnUpdate()
    {
        if (_startPending && HasGraph)
            StartGraph(_finished);
        else if (IsRunning && !IsPaused)
            Step();
    }

    private void Step()
    {
        var root = _root!;
        var status = root.Tick();
        // A step may have stopped or restarted the graph meanwhile.
        if (!IsRunning || !ReferenceEquals(root, _root) || status == GraphStatus.Running)
            return;
        IsRunning = false;
        root.Stop();
        _startPending = Repeats;
        ReportEnd(status == GraphStatus.Success);
    }

    /// <summary>Creates this object's copy of the graph on first use. Works even if the object was never switched on.</summary>
    private GraphNode? Prepare()
    {
        if (_root is not null && (Steps is not null || Graph == _ownGraph))
            return _root;
        _root = Steps;
        if (Steps is null && Graph.Exists())
        {
            var body = GraphBody.Of(Graph);
            (_root, _ownGraph) = (body.Root, Graph);
            foreach (var variable in body.Variables)
            {
                if (!Board.Has(variable.Name))
                    Board.Variables.Add(variable);
            }
        }
        _root?.Attach(this, Board);
        return _root;
    }

    public GraphNode? FindNode(string tag) => tag.Length == 0 ? null : Prepare()?.Find(tag);

    /// <summary>Runs the step with this tag once, beside the graph. Returns false if there is no such step.</summary>
    public bool RunNode(string tag, Action<bool>? finished = null)
    {
        if (FindNode(tag) is not { } node)
            return false;
        var copy = new GraphBody();
        Copies.CopyFields(new GraphBody { Root = node }, copy);
        copy.Root!.Attach(this, Board);
        StartRoutine(RunBeside(copy.Root, finished));
        return true;
    }

    private static System.Collections.IEnumerator RunBeside(GraphNode node, Action<bool>? finished)
    {
        try
        {
            while (node.Tick() == GraphStatus.Running)
                yield return null;
        }
        finally
        {
            node.Stop();
        }
        finished?.Invoke(node.Status == GraphStatus.Success);
    }
}
