/// <summary>Whether the player is near the object.</summary>
public sealed class LocalPlayerInRange : ConditionTask
{
    public GraphValue<float> range = new();

    /// <summary>Whether players count only while they see the HUD, and so not in a talk, a game or a shop.</summary>
    public bool isFree;

    public override string Info => $"Local Player within {range} of {AgentObject.Name}";

    protected override bool OnCheck() => !(isFree && HideHUDCommand.Hidden) && Avatar_Local.instance.OrNull() is { } player
        && Vector3.Distance(player.Transform.Position, AgentObject.Transform.Position) <= range.Value;
}
