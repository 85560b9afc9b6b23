namespace Tamsel.Engine;

public enum GraphStart
{
    /// <summary>Starts when the object is switched on.</summary>
    Enabled,

    /// <summary>Starts only when code calls <see cref="GraphOwner.StartGraph()"/>.</summary>
    Asked,
}

public enum GraphPace
{
    EachFrame,

    /// <summary>Code moves the graph on with <see cref="GraphOwner.Tick"/>.</summary>
    ByHand,
}

/// <summary>Runs a behaviour graph on its object.</summary>
public class GraphOwner : Behaviour
{
    /// <summary>The graph to run. If it is set later, the start waits for it.</summary>
    public Graph? Graph;

    /// <summary>Steps for this object alone, instead of a graph. They can refer to objects in the same file.</summary>
    public GraphNode? Steps;

    public GraphStart StartsWhen;
    public GraphPace Pace;

    /// <summary>Starts the graph again each time it ends.</summary>
    public bool Repeats;

    private Graph? _ownGraph;
    private GraphNode? _root;
    private Blackboard? _board;
    private Action<bool>? _finished;
    private string _from = "";
    private bool _startPending;

    public bool IsRunning { get; private set; }
    public bool IsPaused { get; private set; }

    public Blackboard Board => _board.Exists() ? _board : _board = SceneObject.GetOrAdd<Blackboard>();

    public bool HasGraph => Steps is not null || Graph.Exists();

    protected override void OnEnable() => _startPending |= StartsWhen == GraphStart.Enabled && !IsRunning;

    protected override void OnDisable()
    {
        bool wasRunning = IsRunning;
        Stop(false);
        if (wasRunning)
            OnBroken();
    }

    /// <summary>
    /// Called when a run has failed, or ended because the object was switched off. Not called if code stops or restarts the graph.
    /// </summary>
    protected virtual void OnBroken() { }

    /// <summary>Runs the graph from its root. Stops the current run first. The first step runs at once.</summary>
    /// <param name="finished">Called at the end, also if the run is stopped. Gets true if the graph succeeded.</param>
    /// <param name="from">The tag of a step to begin at, as if the steps before it had ended. Empty for the root.</param>
    public void StartGraph(Action<bool>? finished = null, string from = "")
    {
        Stop(false);
        (_finished, _from) = (finished, from);
        if (Prepare() is null)
        {
            _startPending = true;
            return;
        }
        (_startPending, IsRunning, IsPaused) = (false, true, false);
        if (from.Length > 0 && !_root!.BeginAt(from))
        {
            Log.Error($"{Path}: The graph has no step with the tag \"{from}\" to begin at.", this);
            Stop(false);
            return;
        }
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
        if (Pace == GraphPace.EachFrame)
            Tick();
    }

    /// <summary>Moves the graph on by one step in time. Called each frame unless <see cref="Pace"/> says otherwise.</summary>
    public void Tick()
    {
        if (_startPending && HasGraph)
            StartGraph(_finished, _from);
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
        if (status == GraphStatus.Failure)
            OnBroken();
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
    /// <param name="tag">The tag of the step.</param>
    /// <param name="finished">Gets true if the step succeeded.</param>
    /// <param name="on">The object that the step works on. By default that of the graph.</param>
    /// <param name="board">The variables that the step uses. By default those of the graph.</param>
    public bool RunNode(string tag, Action<bool>? finished = null, SceneObject? on = null, Blackboard? board = null)
    {
        if (FindNode(tag) is not { } node)
            return false;
        var copy = new GraphBody();
        Copies.CopyFields(new GraphBody { Root = node }, copy);
        copy.Root!.Attach(this, board.OrNull() ?? Board, on);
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
