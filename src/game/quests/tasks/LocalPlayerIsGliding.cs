/// <summary>Whether the player's creature glides on its wings.</summary>
public sealed class LocalPlayerIsGliding : ConditionTask
{
    protected override bool OnCheck() => Avatar_Local.instance.OrNull() is { GlideState: ActorBase.EGlideState.Gliding };
}
