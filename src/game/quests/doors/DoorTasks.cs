// Steps for the small doors that somebody knocks on.

/// <summary>
/// Counts how often the player knocks. Each knock starts the graph again. Ends when nobody has knocked for a while, and succeeds if the number
/// was right.
/// </summary>
public sealed class CountKnocks : ActionTask
{
    public GraphValue<int> right = 1;

    /// <summary>The longest time between two knocks, in seconds.</summary>
    public float patience = 3;

    private int _knocks;
    private double _last = double.MinValue;

    protected override void OnExecute()
    {
        if (Clock.Time - _last > patience)
            _knocks = 0;
        _knocks++;
        _last = Clock.Time;
    }

    protected override void OnUpdate()
    {
        if (Clock.Time - _last <= patience)
            return;
        EndAction(_knocks == right.Value);
        _knocks = 0;
    }
}

/// <summary>Counts how many of some things the server remembers about the player.</summary>
public sealed class CountCachedUserVars : ActionTask
{
    [ChartDef("CraftableItem", Needs = typeof(UserVarDefComponent))] public List<string> cachedUserVarDefIds = [];
    public GraphValue<int> result = 0;

    protected override void OnExecute()
    {
        result.Value = cachedUserVarDefIds.Count(static id => new CachedUserVar(id).Value == 1);
        EndAction();
    }
}
