/// <summary>Whether the player's creature stands lower than a height. The surface of the sea and of all streams is at 0.</summary>
public sealed class LocalPlayerBelow : ConditionTask
{
    public GraphValue<float> height = 0;

    public override string Info => $"Local Player below {height}";

    protected override bool OnCheck() => Avatar_Local.instance.OrNull() is { } player && player.Transform.Position.Y < height.Value;
}
