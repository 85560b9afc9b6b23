/// <summary>Tells the graphs of a level how many things are hidden there.</summary>
public sealed class GroupCount : Component
{
    public int total;
}

/// <summary>Whether the player has found a number of things of the daily quest to which this object belongs.</summary>
public sealed class FoundOfGroup : ConditionTask
{
    /// <summary>0 for all things.</summary>
    public int least;

    public override string Info => $"Has found {(least > 0 ? least : "all")}";

    protected override bool OnCheck() => AgentObject.GetInParents<GroupCount>().OrNull() is { } count
        && count.Get<NetworkedObjectInfo>().OrNull()?.State >= (least > 0 ? least : count.total);
}
