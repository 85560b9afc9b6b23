namespace Tamsel.Engine;

public enum GraphStart
{
    /// <summary>With its object.</summary>
    Enabled,

    /// <summary>Only when somebody starts it.</summary>
    Asked,
}

/// <summary>Runs a behaviour graph on its object.</summary>
public class GraphOwner : Behaviour
{
    /// <summary>It may be set later: an owner without a graph waits for one.</summary>
    public Graph? Graph;

    /// <summary>Steps of this object alone; they can name objects of the same file.</summary>
    public GraphNode? Steps;

    public GraphStart StartsWhen;

    /// <summary>Begins anew after its end.</summary>
    public bool Repeats;

    private Graph? _ownGraph;
    private GraphNode? _root;
    private Blackboard? _board;
    private Action<bool>? _finished;
    private bool _wantsStart;

    public bool IsRunning { get; private set; }
    public bool IsPaused { get; private set; }

    public Blackboard Board => _board.Exists() ? _board : _board = SceneObject.GetOrAdd<Blackboard>();

    public bool HasGraph => Steps is not null || Graph.Exists();

    // --- Starting and stopping ----------------------------------------------------------------------------------

    protected override void OnEnable()
    {
        _wantsStart |= StartsWhen == GraphStart.Enabled && !IsRunning;
    }

    protected override void OnDisable() => Stop(false);

    /// <summary>Runs it from the root, also while another run is under way. The first step happens at once.</summary>
    /// <param name="finished">Gets whether it succeeded; also when it is stopped.</param>
    public void StartGraph(Action<bool>? finished = null)
    {
        Stop(false);
        _finished = finished;
        if (Prepare() is null)
        {
            _wantsStart = true;
            return;
        }
        (_wantsStart, IsRunning, IsPaused) = (false, true, false);
        Step();
    }

    [Callable]
    public void StartGraph() => StartGraph(null);

    [Callable]
    public void Stop(bool success)
    {
        _wantsStart = false;
        if (!IsRunning)
            return;
        IsRunning = IsPaused = false;
        _root?.Stop();
        Finished(success);
    }

    [Callable]
    public void Pause() => IsPaused = IsRunning;

    [Callable]
    public void Resume() => IsPaused = false;

    private void Finished(bool success)
    {
        var finished = _finished;
        _finished = null;
        finished?.Invoke(success);
    }

    // --- Running ------------------------------------------------------------------------------------------------

    protected internal override void OnUpdate()
    {
        if (_wantsStart && HasGraph)
            StartGraph(_finished);
        else if (IsRunning && !IsPaused)
            Step();
    }

    private void Step()
    {
        var root = _root!;
        var status = root.Tick();
        // A step may have stopped or restarted the graph.
        if (!IsRunning || !ReferenceEquals(root, _root) || status == GraphStatus.Running)
            return;
        IsRunning = false;
        root.Stop();
        _wantsStart = Repeats;
        Finished(status == GraphStatus.Success);
    }

    /// <summary>The graph's own copy for this object; made at the first need, also before the object was ever switched on.</summary>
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

    // --- Single steps -------------------------------------------------------------------------------------------

    public GraphNode? FindNode(string tag) => tag.Length == 0 ? null : Prepare()?.Find(tag);

    /// <summary>Runs the step of that name once, out of its turn and beside the graph.</summary>
    public bool RunNode(string tag, Action<bool>? finished = null)
    {
        if (FindNode(tag) is not { } node)
            return false;
        var own = new GraphBody();
        Copies.CopyFields(new GraphBody { Root = node }, own);
        own.Root!.Attach(this, Board);
        StartRoutine(RunBeside(own.Root, finished));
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
