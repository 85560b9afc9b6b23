/// <summary>The creature of a player.</summary>
public partial class AvatarBase : ActorBase
{
    public override string ActorName => User?.Name ?? base.ActorName;
}
