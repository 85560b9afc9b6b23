/// <summary>Whether the player's creature swims or wades. Its height can't tell that, because in deep water it stays at the surface.</summary>
public sealed class LocalPlayerIsInWater : ConditionTask
{
    protected override bool OnCheck() => Avatar_Local.instance.OrNull() is { MoverSwimming: true } or { MoverWading: true };
}
