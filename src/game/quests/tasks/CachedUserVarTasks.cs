// Steps about variables that the server keeps for the player, such as an answer that characters remember.

/// <summary>Remembers something about the player.</summary>
public sealed class SetCachedUserVar : ActionTask
{
    public string cachedUserVarName = "";
    [ChartDef("CraftableItem", Needs = typeof(UserVarDefComponent))] public string cachedUserVarDefId = "";
    public bool setTrue;

    protected override void OnExecute()
    {
        if (cachedUserVarDefId.Length > 0)
            new CachedUserVar(cachedUserVarDefId).Value = setTrue ? 1 : 0;
        EndAction();
    }
}

public sealed class CheckCachedUserVar : ConditionTask
{
    public string cachedUserVarName = "";
    [ChartDef("CraftableItem", Needs = typeof(UserVarDefComponent))] public string cachedUserVarDefId = "";

    protected override bool OnCheck() => cachedUserVarDefId.Length > 0 && new CachedUserVar(cachedUserVarDefId).Value == 1;
}
