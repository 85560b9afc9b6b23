/// <summary>Whether the player is near the object.</summary>
public sealed class LocalPlayerInRange : ConditionTask
{
    public GraphValue<float> range = new();

    public override string Info => $"Local Player within {range} of {AgentObject.Name}";

    protected override bool OnCheck() => Avatar_Local.instance.OrNull() is { } player
        && Vector3.Distance(player.Transform.Position, AgentObject.Transform.Position) <= range.Value;
}
