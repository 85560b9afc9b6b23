/// <summary>Whether the player's creature swims or wades. Its height doesn't tell, because it always stands on the surface.</summary>
public sealed class LocalPlayerIsInWater : ConditionTask
{
    protected override bool OnCheck() => Avatar_Local.instance.OrNull() is { MoverSwimming: true } or { MoverWading: true };
}
