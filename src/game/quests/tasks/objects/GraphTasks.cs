// Steps that start, stop or repeat graphs.

/// <summary>Starts, stops or pauses the graphs of several objects.</summary>
public sealed class GraphOwnersControl : ActionTask
{
    public enum Control { StartBehaviour = 0, StopBehaviour = 1, PauseBehaviour = 2 }

    public Control control;
    public GraphValue<List<SceneObject>> GraphOwners = new();

    /// <summary>Whether the next step waits until the started graphs have ended.</summary>
    public bool waitActionFinish = true;

    private int _running, _run;
    private bool _success;

    public override string Info => $"{control} of {GraphOwners.Value?.Count ?? 0} graphs";

    protected override void OnExecute()
    {
        GraphOwner[] owners = [.. (GraphOwners.Value ?? []).Select(static one => one.OrNull()?.Get<GraphOwner>()).OfType<GraphOwner>().Reverse()];
        if (owners.Length == 0)
        {
            Dbg.LogError($"GraphOwnersControl null or empty for {AgentObject.Path}");
            EndAction(false);
        }
        else if (control == Control.StartBehaviour)
            StartAll(owners);
        else
            EndAll(owners);
    }

    private void StartAll(GraphOwner[] owners)
    {
        int run = ++_run;
        (_running, _success) = (owners.Length, true);
        foreach (var owner in owners)
            owner.StartGraph(success => OnEnded(run, success));
        if (!waitActionFinish)
            EndAction();
    }

    private void OnEnded(int run, bool success)
    {
        if (run != _run)
            return;
        _success &= success;
        if (--_running == 0)
            EndAction(_success);
    }

    /// <summary>The graph of this very step goes on until the step has ended.</summary>
    private void EndAll(GraphOwner[] owners)
    {
        EndAction();
        foreach (var owner in owners)
        {
            if (ReferenceEquals(owner, Owner))
                Kx.Waiters.WaitController.DoAfterFrames(1, () => End(owner));
            else
                End(owner);
        }
    }

    private void End(GraphOwner owner)
    {
        if (!owner.Exists())
            return;
        if (control == Control.StopBehaviour)
            owner.Stop(true);
        else
            owner.Pause();
    }

    protected override void OnStop() => _run++;
}

/// <summary>Runs a step of the graph that has a certain tag once more.</summary>
public sealed class Jumper : ActionTask
{
    public GraphValue<string> tag = "";

    public override string Info => $"{Owner.FindNode(tag.Value ?? "")?.GetType().Name ?? "NULL"} ({tag})";

    protected override void OnExecute() => EndAction(Owner.RunNode(tag.Value ?? "", null, OwnObject, Board));
}
